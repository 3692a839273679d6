import type { Analytics } from './analytics.types';
import { defineService } from './service';

interface AnalyticsEvent {
  name: string;
  params?: Record<string, unknown>;
}

interface AnalyticsRecorder extends Analytics {
  /** The newest events of this run of the app, oldest first. */
  getLatestEvents(): readonly AnalyticsEvent[];
  getUser(): { id: string | null; properties: Record<string, string | null> };
}

const MAX_EVENTS = 100;

/** No outside service is connected: events stay in memory, where a test or a developer finds them. */
export const analytics = defineService<AnalyticsRecorder>(() => {
  const events: AnalyticsEvent[] = [];
  const user: ReturnType<AnalyticsRecorder['getUser']> = { id: null, properties: {} };
  return {
    async logEvent(name, params) {
      events.push({ name, params });
      events.splice(0, events.length - MAX_EVENTS);
    },
    async setUserId(userId) {
      user.id = userId;
    },
    async setUserProperty(name, value) {
      user.properties[name] = value;
    },
    getAppInstanceId: async () => undefined,
    getLatestEvents: () => events,
    getUser: () => user,
  };
});
