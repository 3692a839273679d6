import { Children, isValidElement, type ReactNode } from 'react';
import { type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';

interface GridProps extends ViewStyle {
  children?: ReactNode;
  fillParent?: boolean;
  fillParentWidth?: boolean;
  fillParentHeight?: boolean;
  marginStyle?: StyleProp<ViewStyle>;
  paddingStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

/** Lays columns side by side and rows below each other, as its first child is. Takes entries of a style as properties. */
export function Grid({
  children,
  flexDirection = getDirection(children),
  justifyContent = 'space-between',
  alignItems = 'flex-start',
  fillParent,
  fillParentWidth,
  fillParentHeight,
  marginStyle,
  paddingStyle,
  style,
  ...styleEntries
}: GridProps) {
  return (
    <View
      style={[
        (fillParent || fillParentWidth) && FULL_WIDTH,
        (fillParent || fillParentHeight) && FULL_HEIGHT,
        { justifyContent, alignItems, flexDirection },
        marginStyle,
        paddingStyle,
        styleEntries,
        style,
      ]}
    >
      {children}
    </View>
  );
}

function getDirection(children: ReactNode): 'row' | 'column' {
  const first = Children.toArray(children)[0];
  return isValidElement(first) && first.type === Row ? 'column' : 'row';
}

interface CellProps extends Pick<ViewStyle, 'alignSelf' | 'justifyContent' | 'alignItems'> {
  children?: ReactNode;
  /** The share of the room that it takes, 1 unless told. */
  size?: number;
  /** As large as its content. */
  auto?: boolean;
  marginStyle?: StyleProp<ViewStyle>;
  paddingStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

/** Its children stand below each other. */
export function Column(props: CellProps) {
  return <Cell {...props} flexDirection="column" />;
}

/** Its children stand side by side. */
export function Row(props: CellProps) {
  return <Cell {...props} flexDirection="row" />;
}

function Cell({
  children,
  flexDirection,
  size,
  auto,
  alignSelf,
  justifyContent,
  alignItems,
  marginStyle,
  paddingStyle,
  style,
}: CellProps & Required<Pick<ViewStyle, 'flexDirection'>>) {
  return (
    <View
      style={[
        style,
        marginStyle,
        paddingStyle,
        { flexDirection, alignSelf },
        size || !auto ? { flex: size || 1 } : AS_LARGE_AS_CONTENT,
        justifyContent && { justifyContent },
        alignItems && { alignItems },
      ]}
    >
      {children}
    </View>
  );
}

const FULL_WIDTH = { width: '100%' } as const;
const FULL_HEIGHT = { height: '100%' } as const;
/** What phones make of `flex: 0`; browsers would give it no room at all. */
const AS_LARGE_AS_CONTENT = { flexGrow: 0, flexShrink: 0, flexBasis: 'auto' } as const satisfies ViewProps['style'];
