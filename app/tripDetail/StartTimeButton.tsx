import { Pressable, StyleSheet, View } from 'react-native';
import { capitalizeFirstLetterOfString } from '../foundation/strings';
import { Icon } from '../images/icons';
import { DateFormat, getDateFormatted } from '../localization/dateFormats';
import { t } from '../localization/translations';
import { Color, DEPRECATED_Opacity } from '../ui/colors';
import { Picture } from '../ui/Picture';
import { CornerRadius, IconSize, Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';

/**
 * Shows when a trip that was entered by hand started. The app assumes that the trip has just ended, so users who enter an
 * older trip must notice the day.
 */
export function StartTimeButton({ startAt, onPress }: { startAt: Date; onPress: () => void }) {
  return (
    <Pressable role="button" onPress={onPress} style={({ pressed }) => [styles.box, pressed && styles.pressed]}>
      <View style={styles.texts}>
        <Text size="caption" type="onSecondary" text={t('trips.detail.start_question')} />
        <Text
          size="subtitle"
          emphasis
          type="primary"
          text={capitalizeFirstLetterOfString(getDateFormatted(startAt, DateFormat.Calendar))}
        />
      </View>
      <Picture source={Icon.calendar} size={IconSize.S} tint={Color.interactiveAccent} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.s04,
    paddingVertical: Spacing.s03,
    paddingHorizontal: Spacing.s04,
    borderRadius: CornerRadius.default,
    backgroundColor: Color.backgroundElevated,
  },
  texts: { flex: 1 },
  pressed: { opacity: DEPRECATED_Opacity.DEPRECATED_buttonActive },
});
