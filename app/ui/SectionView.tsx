import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { AutoEnableScrollView, type ScrollHandle } from './AutoEnableScrollView';
import { Color } from './colors';
import { Headline } from './Headline';
import { CornerRadius, Spacing } from './sizes';
import type { HeadlineSizeStyles } from './textStyles';

type TitleSize = keyof typeof HeadlineSizeStyles;

/** A page of titled groups. */
export function SectionView({
  ref,
  header,
  children,
}: {
  ref?: Ref<ScrollHandle>;
  header?: ReactNode;
  children?: ReactNode;
}) {
  return (
    <AutoEnableScrollView ref={ref}>
      {header}
      <View style={styles.sections}>{children}</View>
    </AutoEnableScrollView>
  );
}

function Section({ title, titleSize, children }: { title?: string; titleSize?: TitleSize; children?: ReactNode }) {
  return (
    <>
      {title && <Title title={title} titleSize={titleSize} />}
      <View style={styles.group}>{children}</View>
    </>
  );
}

function Title({ title, titleSize = 6 }: { title: string; titleSize?: TitleSize }) {
  return <Headline size={titleSize} text={title} marginStyle={styles.title} />;
}

function Divider() {
  return <View style={styles.divider} />;
}

SectionView.Section = Section;
SectionView.Title = Title;
SectionView.Divider = Divider;

const styles = StyleSheet.create({
  sections: { paddingHorizontal: Spacing.s05 },
  group: { overflow: 'hidden', marginBottom: Spacing.s05, borderRadius: CornerRadius.default },
  title: { marginTop: Spacing.s06, marginBottom: Spacing.s03, marginLeft: Spacing.s05 },
  divider: { height: 1, backgroundColor: Color.borderNeutral },
});
