import { defineService } from './service';

export interface Http {
  /**
   * An answer with an error status is an answer. Rejects with the message "Network request failed" when none arrives,
   * whatever this browser or phone calls it.
   */
  fetch(url: string, request?: RequestInit): Promise<Response>;
}

export const http = defineService<Http>(() => ({
  async fetch(url, request) {
    try {
      return await fetch(url, request);
    } catch (error) {
      throw error instanceof TypeError ? new TypeError('Network request failed', { cause: error }) : error;
    }
  },
}));
