import type { ModuleTable } from './modules';

/** Follows modules/core/HeadlessJsTaskSupportModule.kt. */
export const tasks: ModuleTable = {
  HeadlessJsTaskSupport: (app) => ({
    notifyTaskFinished: (id: number) => app.finishTask(id),
    notifyTaskRetry: async () => false,
  }),
};
