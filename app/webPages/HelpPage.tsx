import type { ComponentProps } from 'react';
import { DynamicWebView } from './DynamicWebView';

interface HelpPageProps {
  navigation: ComponentProps<typeof DynamicWebView>['navigation'];
  /** `path` is the path of an article on the server. */
  route: { params?: { path?: string } };
}

/** The help centre of the server, or one of its articles. */
export const HelpPage = ({ navigation, route }: HelpPageProps) => (
  <DynamicWebView page={route.params?.path ?? 'help'} navigation={navigation} />
);
