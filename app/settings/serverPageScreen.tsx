import type { ComponentProps } from 'react';
import type { LoadScreen } from '../ui/LazyScreen';
import { DynamicWebView } from '../webPages/DynamicWebView';

type Navigation = ComponentProps<typeof DynamicWebView>['navigation'];

/** A setting that the server keeps, and shows itself. */
export const loadServerPage =
  (path: string): LoadScreen =>
  async () =>
  ({ navigation }: { navigation: Navigation }) => <DynamicWebView page={path} navigation={navigation} />;
