import { StyleSheet, View } from 'react-native';
import { t } from '../localization/translations';
import { Color } from './colors';
import { DropdownField, type DropdownFieldProps } from './DropdownField';
import { Font } from './fonts';
import { InputField, type InputFieldProps } from './InputField';
import { Spacing } from './sizes';
import { Text } from './Text';

interface MessageProps {
  /** "Required field" unless told. */
  errorText?: string;
  /** Shown while there is no error. */
  infoText?: string;
  hideErrorAndInfoText?: boolean;
}

type FormFieldProps = MessageProps &
  (({ type?: 'input' } & InputFieldProps) | ({ type: 'dropdown' } & DropdownFieldProps));

/** A labelled text input, or with the type "dropdown" a button that shows what was chosen from a `Menu`. */
export function FormField({ errorText, infoText, hideErrorAndInfoText, ...field }: FormFieldProps) {
  const { labelText, hasError } = field;
  return (
    <View>
      {labelText && (
        <Text emphasis type={hasError ? 'danger' : 'onBackground'} text={labelText} marginStyle={styles.label} />
      )}
      {field.type === 'dropdown' ? <DropdownField {...field} /> : <InputField {...field} />}
      {!hideErrorAndInfoText && (
        // A blank keeps the place, so that nothing moves when an error comes.
        <Text
          // Screen readers tell of an alert that comes, not of a text that becomes one.
          key={`${hasError}`}
          role={hasError ? 'alert' : undefined}
          text={hasError ? (errorText ?? t('validation.mandatory')) : infoText || ' '}
          marginStyle={styles.message}
          style={[Font.caption, hasError ? styles.error : styles.info]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  label: { marginBottom: Spacing.s03 },
  message: { marginTop: Spacing.s01, marginBottom: Spacing.s04 },
  error: { color: Color.sentimentNegative },
  info: { color: Color.contentSecondary },
});
