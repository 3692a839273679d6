import { type Ref, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getReadingAsNumberFromArray } from '../domain/odometer';
import { t } from '../localization/translations';
import { keyboard } from '../platform/keyboard';
import { Color } from '../ui/colors';
import { getTextFactor } from '../ui/fontScaling';
import { Font } from '../ui/fonts';
import { scale } from '../ui/scale';
import { CornerRadius, Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import { type Focusable, TextInput } from '../ui/TextInput';
import { HeadlineSizeStyles } from '../ui/textStyles';

interface OdometerInputProps {
  /** Seven digits, of which the last one counts tenths. Others take the place of what was typed. */
  initialValues: readonly number[];
  /** Stands before the tenths. */
  separator: string;
  /** Gets the reading in the vehicle's unit. */
  onReadingChange: (reading: number) => void;
}

/** The wheels of an odometer. Each digit that is typed leads on to the next wheel. */
export function OdometerInput({ initialValues, separator, onReadingChange }: OdometerInputProps) {
  const [digits, setDigits] = useState(initialValues);
  const [shownValues, setShownValues] = useState(initialValues);
  if (shownValues !== initialValues) {
    setShownValues(initialValues);
    setDigits(initialValues);
  }
  const fields = useRef<(Focusable | null)[]>([]);
  const tenths = initialValues.length - 1;

  const setDigit = (index: number, digit: number) => {
    const changed = digits.map((former, place) => (place === index ? digit : former));
    setDigits(changed);
    onReadingChange(getReadingAsNumberFromArray(changed));
    if (index < tenths) {
      fields.current[index + 1]?.focus();
    }
  };
  return (
    <View role="group" aria-label={t('models.odometer_reading.one')} style={styles.row}>
      {digits.map((digit, index) => {
        const isDecimalField = index === tenths;
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: each wheel has its place
          <View key={index} style={[styles.wheel, isDecimalField && styles.tenths]}>
            {isDecimalField && <Text text={separator} style={[HeadlineSizeStyles[4], styles.separator]} />}
            <SingleNumberInput
              ref={(field) => {
                fields.current[index] = field;
              }}
              value={digit}
              label={`${index + 1}/${digits.length}`}
              autoFocus={index === 0}
              isDecimalField={isDecimalField}
              onChangeValue={(typed) => setDigit(index, typed)}
              onSubmitEditing={() => (isDecimalField ? keyboard().dismiss() : fields.current[index + 1]?.focus())}
              setTestID={`odometer-reading-${isDecimalField ? 'decimal' : `digit${index + 1}`}-testID`}
            />
          </View>
        );
      })}
    </View>
  );
}

interface SingleNumberInputProps {
  ref: Ref<Focusable>;
  value: number;
  label: string;
  autoFocus: boolean;
  isDecimalField: boolean;
  onChangeValue: (digit: number) => void;
  onSubmitEditing: () => void;
  setTestID: string;
}

function SingleNumberInput({
  value,
  label,
  isDecimalField,
  onChangeValue,
  setTestID,
  ...others
}: SingleNumberInputProps) {
  const [isFocused, setFocused] = useState(false);
  return (
    <TextInput
      {...others}
      aria-label={label}
      testID={setTestID}
      value={UNTOUCHED + value}
      onChangeText={(text) => {
        const typed = getTypedDigit(text, value);
        if (typed !== undefined) {
          onChangeValue(typed);
        }
      }}
      inputMode="numeric"
      returnKeyType={isDecimalField ? 'done' : 'next'}
      submitBehavior="submit"
      autoCorrect={false}
      caretHidden
      contextMenuHidden
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      style={[styles.field, { height: scale(56) * getTextFactor() }, isFocused && styles.focused]}
    />
  );
}

/**
 * Stands unseen before each digit. Without it, a field whose digit is replaced by the same one, as by who comes with the
 * Tab key, would not change, and nobody would hear of the press.
 */
const UNTOUCHED = '\u200b';

/** The field still held the former digit when another one was typed beside it. Keyboards of phones tell no more. */
function getTypedDigit(text: string, former: number): number | undefined {
  const typed = text.includes(UNTOUCHED) ? text.replace(UNTOUCHED, '').replace(String(former), '') : text;
  return /^\d$/.test(typed) ? Number(typed) : undefined;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: Spacing.s02 },
  wheel: { flex: 1, minWidth: 0 },
  tenths: { flexDirection: 'row', alignItems: 'flex-end', flex: 1.4, gap: Spacing.s02 },
  separator: { paddingBottom: Spacing.s03 },
  field: {
    ...Font.headline3,
    flex: 1,
    width: '100%',
    minWidth: 0,
    padding: 0,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
    color: Color.contentPrimary,
    borderWidth: 1,
    borderColor: Color.interactiveSecondary,
    borderRadius: CornerRadius.small,
    backgroundColor: Color.backgroundElevated,
    outlineStyle: 'none' as never,
    caretColor: 'transparent',
  } as object,
  focused: { borderWidth: 2, borderColor: Color.interactivePrimary },
});
