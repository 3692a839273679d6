import { useImperativeHandle, useRef } from 'react';
import { WebView as PhoneWebView } from 'react-native-webview';
import type { WebViewProps } from './webView.types';

export function WebView({
  ref,
  source,
  injectedJavaScriptBeforeContentLoaded,
  onMessage,
  onLoadStart,
  onLoadEnd,
  onError,
  onNavigationStateChange,
}: WebViewProps) {
  const view = useRef<PhoneWebView>(null);
  useImperativeHandle(
    ref,
    () => ({
      // iOS complains about a script whose last value it cannot pass on.
      injectJavaScript: (script) => view.current?.injectJavaScript(`${script}; true;`),
      goBack: () => view.current?.goBack(),
      reload: () => view.current?.reload(),
      requestFocus: () => view.current?.requestFocus(),
    }),
    [],
  );
  return (
    <PhoneWebView
      ref={view}
      source={source}
      cacheEnabled
      setSupportMultipleWindows={false}
      injectedJavaScriptBeforeContentLoaded={injectedJavaScriptBeforeContentLoaded}
      onMessage={onMessage && (({ nativeEvent: { data, url } }) => onMessage(data, url))}
      onLoadStart={onLoadStart}
      onLoadEnd={onLoadEnd}
      onError={({ nativeEvent }) => onError?.(nativeEvent)}
      onHttpError={({ nativeEvent: { statusCode, description } }) => {
        // The server's own failures have pages that tell more.
        if (PROXY_FAILURES.includes(statusCode)) {
          onError?.({ code: statusCode, description });
        }
      }}
      onNavigationStateChange={
        onNavigationStateChange &&
        (({ url, loading, canGoBack, navigationType }) =>
          onNavigationStateChange({ url, isLoading: loading, canGoBack, navigationType: NAVIGATIONS[navigationType] }))
      }
    />
  );
}

const PROXY_FAILURES = [502, 503, 504];

const NAVIGATIONS = {
  click: 'click',
  formsubmit: 'formsubmit',
  formresubmit: 'formsubmit',
  backforward: 'backforward',
  reload: 'reload',
  other: 'other',
} as const;
