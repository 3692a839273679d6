import { defineService } from './service';
import type { Sqlite } from './sqlite.types';

export const sqlite = defineService<Sqlite>(() => {
  throw new Error('The database is not available yet');
});
