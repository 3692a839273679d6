import type { WebViewNavigation, WebViewProps } from './webView.types';

/** What a phone's web view gives to its pages. */
interface PageWindow extends Window {
  ReactNativeWebView?: { postMessage(text: string): void };
}

/** Gives the function that ends it. */
export function followPages(frame: HTMLIFrameElement, getProps: () => WebViewProps): () => void {
  const isOwn = new URL(getProps().source.uri).origin === location.origin;
  let navigationType: WebViewNavigation['navigationType'] = 'other';
  let isServerPage = false;

  /** The first script of each page of the server calls this, and goes on when it has returned. */
  const prepare = () => {
    const page = frame.contentWindow as PageWindow;
    isServerPage = true;
    const { injectedJavaScriptBeforeContentLoaded, onMessage } = getProps();
    if (onMessage) {
      page.ReactNativeWebView = { postMessage: (text) => getProps().onMessage?.(text, page.location.href) };
    }
    if (injectedJavaScriptBeforeContentLoaded) {
      runInFrame(frame, injectedJavaScriptBeforeContentLoaded);
    }
    page.addEventListener('submit', () => {
      navigationType = 'formsubmit';
      getProps().onLoadStart?.();
    });
    // "beforeunload" comes as well when the app opens somebody's mail program.
    page.addEventListener('click', (click) => {
      const link = (click.target as Element).closest<HTMLAnchorElement>('a[href]');
      // The page's own listeners, which may have other plans, come later.
      setTimeout(() => {
        const isHandled = click.defaultPrevented || click.ctrlKey || click.metaKey || click.shiftKey;
        if (link && !isHandled && !isWithin(page.location.href, link.href)) {
          getProps().onLoadStart?.();
        }
      });
    });
  };

  const finish = () => {
    const { onLoadEnd, onError, onNavigationStateChange } = getProps();
    const url = frame.contentDocument?.URL;
    if (url && isServerPage) {
      // By which screen readers name it.
      frame.title = frame.contentDocument.title;
      onNavigationStateChange?.({ url, isLoading: false, canGoBack: false, navigationType });
    } else if (isOwn) {
      // What stands there is the browser's own page about a failure, or that of a proxy.
      onError?.();
    }
    navigationType = 'other';
    isServerPage = false;
    onLoadEnd?.();
  };

  frame.addEventListener('jorvela-page-open', prepare);
  frame.addEventListener('load', finish);
  return () => {
    frame.removeEventListener('jorvela-page-open', prepare);
    frame.removeEventListener('load', finish);
  };
}

/** Whether the link only leads to another place on the page. */
const isWithin = (page: string, link: string) => link.includes('#') && link.split('#')[0] === page.split('#')[0];

/** Does nothing while the frame shows no page of the server. */
export function runInFrame(frame: HTMLIFrameElement | null, script: string): void {
  const page = frame?.contentDocument;
  const nonce = page?.querySelector<HTMLScriptElement>('script[nonce]')?.nonce;
  if (page && nonce) {
    const element = page.createElement('script');
    // The page's content policy lets only those in that know it.
    element.nonce = nonce;
    element.textContent = script;
    page.head.append(element);
    element.remove();
  }
}
