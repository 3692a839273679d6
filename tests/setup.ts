import { afterEach } from 'vitest';
import { restoreServices } from '../app/platform/service';

afterEach(restoreServices);
