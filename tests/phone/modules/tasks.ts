import type { ModuleTable } from './modules';

/** Follows modules/core/HeadlessJsTaskSupportModule.kt. */
export const tasks: ModuleTable = {
  HeadlessJsTaskSupport: (app) => ({
    notifyTaskFinished: () => app.finishTask(),
    notifyTaskRetry: async () => false,
  }),
};
