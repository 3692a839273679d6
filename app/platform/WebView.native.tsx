import { WebView as PhoneWebView } from 'react-native-webview';
import type { WebViewProps } from './webView.types';

export function WebView({ source, onLoadEnd }: Pick<WebViewProps, 'source' | 'onLoadEnd'>) {
  return <PhoneWebView source={source} onLoadEnd={onLoadEnd} />;
}
