import { defineService } from './service';
import type { TextScale } from './textScale.types';

export const textScale = defineService<TextScale>(() => ({ get: () => 1 }));
