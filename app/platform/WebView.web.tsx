import type { WebViewProps } from './webView.types';

/** A frame sends no headers of its own: it is for pages that everybody may see. */
export function WebView({ source, onLoadEnd }: Pick<WebViewProps, 'source' | 'onLoadEnd'>) {
  return (
    <iframe title={source.uri} src={source.uri} onLoad={onLoadEnd} style={{ flex: 1, width: '100%', border: 'none' }} />
  );
}
