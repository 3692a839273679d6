import { defineService } from './service';

export interface Http {
  /** Rejects when no answer arrives; an answer with an error status is an answer. */
  fetch(url: string, request?: RequestInit): Promise<Response>;
}

export const http = defineService<Http>(() => ({ fetch: (url, request) => fetch(url, request) }));
