import { createHash } from 'node:crypto';
import { join } from 'node:path';
import { takesSimulatedIdentities } from './accounts/simulatedIdentities';
import { checkNames } from './checkNames';
import { EditedFile, type FileCheck } from './editedFile';
import type { GraphqlPart } from './graphql';
import type { ServerSettings } from './settings';
import { isObject } from './sync/attributeKinds';

/** What people get of the app's newer parts, without a new version of the app. */
interface Rollout {
  /** Features by name: whether they are on. */
  features: Record<string, boolean>;
  /** Experiments by key: their variants, each with its share of the phones. */
  experiments: Record<string, Record<string, number>>;
}

const FEATURES: Rollout['features'] = {
  blue_indicator_action_sheet: true,
  blue_indicator_home_card: true,
  extended_tracking_log: false,
  extended_sync_log: false,
  smartlook_recording: false,
  trip_extension: true,
  trip_splitting: true,
  trip_tagging: true,
  // This server has none of them.
  teams: false,
  web_bulk_edit: false,
  web_route_edit: false,
};

const CONTROL = 'control';
/** The app knows about a dozen. */
const MAX_QUESTIONS = 100;

/**
 * Answers which features are on and which variant of an experiment a phone shows. The file `rollout.json` of the data
 * folder changes the rollout, such as {"features":{"trip_tagging":false},"experiments":{"welcome":{"new":50}}}.
 */
export function rollout(settings: ServerSettings): GraphqlPart {
  const features = {
    ...FEATURES,
    help_contact: Boolean(settings.supportEmail),
    // So named that servers which don't know the question say that they send some.
    no_emails: !settings.mail,
    simulated_sign_in: takesSimulatedIdentities(settings),
  };
  const file = new EditedFile(join(settings.dataFolder, 'rollout.json'), checkRollout);
  return {
    types: `
      type FeatureFlip { featureName: String! isEnabled: Boolean! variant: String }
      type Experiment { key: String! variant: String! metadata: String }`,
    queries: `
      featureFlips(features: [String!]!): [FeatureFlip!]!
      experiments(keys: [String!]!, visitorId: String!): [Experiment!]!`,
    resolvers: {
      featureFlips: ({ features: names }: { features: string[] }) => {
        checkNames(names);
        // A street map may come while the server runs.
        const street_map = Boolean(settings.tilesAddress);
        const on = new Map(Object.entries({ ...features, street_map, ...file.read()?.features }));
        return names
          .slice(0, MAX_QUESTIONS)
          .map((featureName) => ({ featureName, isEnabled: on.get(featureName) === true }));
      },
      experiments: ({ keys, visitorId }: { keys: string[]; visitorId: string }) => {
        checkNames([...keys, visitorId]);
        const experiments = new Map(Object.entries(file.read()?.experiments ?? {}));
        return keys
          .slice(0, MAX_QUESTIONS)
          .map((key) => ({ key, variant: chooseVariant(experiments.get(key), `${key} ${visitorId}`) }));
      },
    },
  };
}

/** The same phone always gets the same variant; what the percentages leave over is the control group. */
function chooseVariant(percentages: Record<string, number> = {}, phone: string): string {
  let place = (createHash('sha256').update(phone).digest().readUInt32BE() / 2 ** 32) * 100;
  for (const [variant, percentage] of Object.entries(percentages)) {
    place -= percentage;
    if (place < 0) {
      return variant;
    }
  }
  return CONTROL;
}

const checkRollout: FileCheck<Rollout> = (json, report) => {
  const pick = <T>(
    part: keyof Rollout,
    isRight: (value: unknown) => value is T,
    problem: string,
  ): Record<string, T> => {
    const entries = isObject(json) ? (json[part] ?? {}) : json;
    if (!isObject(entries)) {
      report(`${part} must stand in braces`);
      return {};
    }
    const right: Record<string, T> = {};
    for (const [name, value] of Object.entries(entries)) {
      if (isRight(value)) {
        right[name] = value;
      } else {
        report(`${part}.${name} ${problem}`);
      }
    }
    return right;
  };
  return {
    features: pick('features', (value) => typeof value === 'boolean', 'must be true or false'),
    experiments: pick('experiments', isShares, 'must give each variant a percentage'),
  };
};

const isShares = (value: unknown): value is Record<string, number> =>
  isObject(value) && Object.values(value).every((share) => typeof share === 'number');
