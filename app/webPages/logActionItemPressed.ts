import { logButtonPressedEvent } from '../telemetry/analytics';
import type { NavigationItem } from '../ui/WebViewNavigationItems';

type Context = 'header_action' | 'header_dropdown' | 'header_back' | 'menu_item';

export function logActionItemPressed(context: Context, item: Partial<NavigationItem> & { path?: string }): void {
  const { key, label, path } = item;
  logButtonPressedEvent('dynamicwebview_action', context, { key, label, path });
}
