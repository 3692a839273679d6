import type { ComponentProps } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SCENE } from '../images/scenery';
import { EmptyState } from './EmptyState';
import { scale } from './scale';
import { Spacing } from './sizes';

type EmptyScreenProps = Pick<
  ComponentProps<typeof EmptyState>,
  'image' | 'headline' | 'description' | 'actionText' | 'onActionPress' | 'customActions'
>;

/**
 * What a whole screen shows that has nothing to show yet. The picture stands at the same height on all of them, with a
 * button or without.
 */
export function EmptyScreen(props: EmptyScreenProps) {
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <View style={styles.column}>
        <EmptyState imageTint={false} {...props} />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: Spacing.s06 },
  // Texts and the button are as wide as the picture.
  column: { width: '100%', maxWidth: SCENE.width + 2 * Spacing.s05, minHeight: SCENE.height + scale(184) },
});
