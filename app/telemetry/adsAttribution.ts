import { addBackgroundTimeout } from '../foundation/asyncHelpers';
import { getVisitorId } from '../foundation/deviceFacts';
import { logError, logRecoverableException } from '../foundation/log';
import { notify } from '../foundation/logUtil';
import { isIos } from '../foundation/platformFacts';
import { adServices } from '../platform/adServices';
import { linkAttribution } from '../platform/linkAttribution';
import type { LinkAttribution } from '../platform/linkAttribution.types';
import { log } from './analytics';
import { keys, types } from './eventNames';
import { withoutPrivateValues } from './privateValues';

/** Where a person came from, as the sign-up tells it to the server. */
export interface RefererParams {
  /** The App Store's record of an advertisement. */
  adservices?: Record<string, unknown>;
  /** What the link carried that led to the app. */
  branch?: Record<string, unknown>;
  jv_mobile_visitor_id?: string;
  /** The next two name the person's visits to the web site. */
  jv_visitor_id?: string;
  ga_visitor_id?: string;
}

export const AdsAttribution = {
  getFirstReferringParams: () => linkAttribution().getFirstReferringParams(),
  setIdentity: (userId: string) => linkAttribution().setIdentity(userId),
  logout: () => linkAttribution().logout(),
  subscribe: (handlers: Parameters<LinkAttribution['subscribe']>[0]) => linkAttribution().subscribe(handlers),
  getAttributionData,
  getRefererParams,
  async logRefererParams(): Promise<void> {
    logRefererParamsForUnauthenticatedUser(await getRefererParams());
  },
};

/** Only the parts that say nothing private: the link may be one that signs somebody in. */
export function logRefererParamsForUnauthenticatedUser(refererParams: RefererParams): void {
  const { adservices, branch, ...visitorIds } = refererParams;
  const shared = {
    adservices: adservices && withoutPrivateValues(adservices),
    branch: branch && withoutPrivateValues(branch),
    ...withoutPrivateValues(visitorIds),
  };
  log(keys.UnauthenticatedRefererParams, { type: types.Event, refererParams: JSON.stringify(shared) });
}

async function getAttributionData(): Promise<Record<string, unknown> | undefined> {
  try {
    return isIos() ? await adServices().getAttributionData() : undefined;
  } catch (error) {
    logRecoverableException(error, 'adsAttribution # getAttributionData failed');
    return undefined;
  }
}

/** A sign-up waits for the answer, and a phone that is offline may have none. */
const LIMIT_MILLIS = 5000;

/** Never rejects: after a failure, a sign-up goes on with what is known. */
async function getRefererParams(): Promise<RefererParams> {
  const refererParams: RefererParams = {};
  try {
    const adservices = await getAttributionData();
    if (adservices?.campaignId) {
      refererParams.adservices = adservices;
    }
    const branch = await addBackgroundTimeout(
      linkAttribution().getFirstReferringParams(),
      LIMIT_MILLIS,
      'getFirstReferringParams',
    );
    refererParams.branch = branch;
    refererParams.jv_mobile_visitor_id = await getVisitorId();
    for (const name of ['jv_visitor_id', 'ga_visitor_id'] as const) {
      const visitorId = branch[name];
      if (typeof visitorId === 'string') {
        refererParams[name] = visitorId;
      }
    }
  } catch (error) {
    logError(error, 'authentication # getRefererParams');
    notify(error);
  }
  return refererParams;
}
