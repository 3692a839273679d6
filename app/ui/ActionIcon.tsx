import { Color, DEPRECATED_Opacity } from './colors';
import { HeaderIcon, type HeaderIconButtonType, isHeaderIconButtonType } from './headerIcons';
import { Picture } from './Picture';
import { IconSize, Spacing } from './sizes';

export interface IconPlacement {
  isHeaderLeftItem?: boolean;
  isDropdownMenuItem?: boolean;
  hasItemToTheRight?: boolean;
}

interface ActionIconProps extends IconPlacement {
  type: HeaderIconButtonType;
  tintColor?: string;
  disabled?: boolean;
}

/** The icon of a header button, with the margins for its place in the header. */
export function ActionIcon({ type, tintColor = Color.interactiveContrast, disabled, ...placement }: ActionIconProps) {
  if (!isHeaderIconButtonType(type)) {
    throw new Error('HeaderIconButton type not recognised');
  }
  return (
    <Picture
      source={HeaderIcon[type]}
      size={IconSize.S}
      tint={placement.isDropdownMenuItem && !placement.isHeaderLeftItem ? Color.contentPrimary : tintColor}
      style={[getMargins(placement), disabled && { opacity: DEPRECATED_Opacity.DEPRECATED_disabled }]}
    />
  );
}

function getMargins({ isHeaderLeftItem, isDropdownMenuItem, hasItemToTheRight }: IconPlacement) {
  if (isHeaderLeftItem) {
    return { marginLeft: Spacing.s04, marginRight: Spacing.s02 };
  }
  return { marginRight: isDropdownMenuItem || hasItemToTheRight ? Spacing.s05 : Spacing.s04 };
}
