import type { Motion } from './motion.types';
import { defineService } from './service';

export const motion = defineService<Motion>(() => ({
  isReduced: () => globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false,
}));
