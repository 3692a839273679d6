import type { LiveResults } from './engine/types';
import { LocalEventDAO } from './localEvents';
import type { LocalEventRecord } from './schemas/localEvent';

const INITIAL_FLOW_EVENT = 'InitialFlowEvent';
const PERMISSION_EVENT = 'PermissionEvent';

type StepAction = 'accept' | 'skip' | 'warn';

/** Events of the first setup and of permission requests. */
export const LocalEventUtil = {
  createInitialFlowStepAcceptEvent(step: string, permissionStatus?: string): void {
    createStepEvent({ step, action: 'accept', ...(permissionStatus && { permissionStatus }) });
  },

  createInitialFlowStepSkippedEvent(step: string): void {
    createStepEvent({ step, action: 'skip' });
  },

  createInitialFlowStepWarnEvent(step: string, locationStep?: string): void {
    createStepEvent({ step, ...(locationStep && { locationStep }), action: 'warn' });
  },

  getInitialFlowStepEventsWithAction(step: string, action: StepAction): LiveResults<LocalEventRecord> {
    return LocalEventDAO()
      .getByType(INITIAL_FLOW_EVENT)
      .filtered('data.step == $0 AND data.action == $1', step, action);
  },

  wasInitialFlowStepAutoTrackingAccepted(step: string, grantedOnly = false): boolean {
    const events = LocalEventUtil.getInitialFlowStepEventsWithAction(step, 'accept');
    return events.some(({ data }) => !grantedOnly || data.permissionStatus === 'granted');
  },

  wasInitialFlowStepAutoTrackingSkipped(step: string): boolean {
    return !LocalEventUtil.getInitialFlowStepEventsWithAction(step, 'skip').isEmpty();
  },

  wasInitialFlowStepAutoTrackingWarned(step: string, locationStep?: string): boolean {
    const events = LocalEventUtil.getInitialFlowStepEventsWithAction(step, 'warn');
    return events.some(({ data }) => !locationStep || data.locationStep === locationStep);
  },

  createPermissionCheckEvent(permission: string, status: string, context: string): void {
    createPermissionEvent({ permission, trigger: 'check', status, context });
  },

  createPermissionRequestEvent(permission: string, status: string, context: string): void {
    createPermissionEvent({ permission, trigger: 'request', status, context });
  },

  /**
   * Checks the permission requests of all users of this phone, because the system asks only once. With a `status`, only
   * requests with this result count.
   */
  hasPermissionBeenRequested(permission: string, status?: string): boolean {
    const events = LocalEventDAO().getByType(PERMISSION_EVENT, false).filtered('data.permission == $0', permission);
    return events.some(({ data }) => !status || data.status === status);
  },
};

function createStepEvent(data: { step: string; action: StepAction; [detail: string]: string }): void {
  LocalEventDAO().create({ type: INITIAL_FLOW_EVENT, data });
}

function createPermissionEvent(data: Record<string, string>): void {
  LocalEventDAO().create({ type: PERMISSION_EVENT, data, isPermanent: true });
}
