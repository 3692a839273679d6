import type { Analytics } from './analytics.types';
import { defineService } from './service';

export interface AnalyticsEvent {
  name: string;
  params?: Record<string, unknown>;
}

interface AnalyticsRecorder extends Pick<Analytics, 'logEvent' | 'getAppInstanceId'> {
  /** The newest events of this run of the app, oldest first. */
  getLatestEvents(): readonly AnalyticsEvent[];
}

const MAX_EVENTS = 100;

/** No outside service is connected: events stay in memory, where a test or a developer finds them. */
export const analytics = defineService<AnalyticsRecorder>(() => {
  const events: AnalyticsEvent[] = [];
  return {
    async logEvent(name, params) {
      events.push({ name, params });
      events.splice(0, events.length - MAX_EVENTS);
    },
    getAppInstanceId: async () => undefined,
    getLatestEvents: () => events,
  };
});
