import type { BackButton } from './backButton.types';
import { defineService } from './service';

/** A browser keeps its back button to itself. */
export const backButton = defineService<BackButton>(() => ({ addListener: () => () => {}, exitApp: () => {} }));
