import type { Ref } from 'react';

export interface WebViewNavigation {
  url: string;
  isLoading: boolean;
  canGoBack: boolean;
  /** Android doesn't tell it. */
  navigationType?: 'click' | 'formsubmit' | 'backforward' | 'reload' | 'other';
}

/** A page of the server inside the app. */
export interface WebViewProps {
  ref?: Ref<WebViewHandle>;
  /**
   * A new object loads the page anew, so keep it while the address stays. A browser takes no header but
   * `Authorization`, and only for the server that the app itself came from.
   */
  source: { uri: string; headers?: Record<string, string> };
  /** Runs in each document before its own content. */
  injectedJavaScriptBeforeContentLoaded?: string;
  /** `url` is the address of the document that posted the text, or its origin: trust only those of the server. */
  onMessage?(text: string, url: string): void;
  onLoadStart?(): void;
  onLoadEnd?(): void;
  /** Where the server did not answer, there is nothing more to say. */
  onError?(error?: { domain?: string; code: number; description: string }): void;
  onNavigationStateChange?(navigation: WebViewNavigation): void;
  /** A phone that is short of memory has ended the process in which the page ran: nothing of it is left to see. */
  onProcessEnd?(): void;
}

export interface WebViewHandle {
  injectJavaScript(script: string): void;
  goBack(): void;
  reload(): void;
  requestFocus(): void;
}
