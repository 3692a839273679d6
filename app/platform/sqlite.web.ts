import { defineService } from './service';
import type { Sqlite } from './sqlite.types';

const notYet = (): never => {
  throw new Error('The database is not available yet');
};

export const sqlite = defineService<Sqlite>(() => ({
  initialize: async () => notYet(),
  open: notYet,
  exists: notYet,
  delete: notYet,
  flush: async () => notYet(),
  onProblem: notYet,
}));
