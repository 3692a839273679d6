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

interface SectionProps {
  title?: string;
  titleSize?: TitleSize;
  /** At the end of the title's line. */
  titleAction?: ReactNode;
  children?: ReactNode;
}

function Section({ title, titleSize, titleAction, children }: SectionProps) {
  return (
    <>
      {title && (
        <View style={styles.titleLine}>
          <View style={styles.titleText}>
            <Title title={title} titleSize={titleSize} />
          </View>
          {titleAction}
        </View>
      )}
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
  titleLine: { flexDirection: 'row', alignItems: 'flex-end' },
  titleText: { flex: 1 },
  title: { marginTop: Spacing.s06, marginBottom: Spacing.s03, marginLeft: Spacing.s05 },
  divider: { height: 1, backgroundColor: Color.borderNeutral },
});
