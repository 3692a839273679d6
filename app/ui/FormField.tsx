import { type ReactNode, type Ref, useState } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { logError } from '../foundation/log';
import { isAndroid } from '../foundation/platformFacts';
import { Icon } from '../images/icons';
import { t } from '../localization/translations';
import { Color } from './colors';
import { getInputStyles } from './componentStyles';
import { getTextFactor } from './fontScaling';
import { Font } from './fonts';
import { Picture, type PictureSource } from './Picture';
import { CornerRadius, IconSize, Spacing } from './sizes';
import { Text } from './Text';
import { type Focusable, TextInput } from './TextInput';

/** Handed to the system's text input as they are. */
type InputSettings = Pick<
  TextInputProps,
  | 'onSubmitEditing'
  | 'submitBehavior'
  | 'maxLength'
  | 'keyboardType'
  | 'autoCapitalize'
  | 'autoCorrect'
  | 'autoFocus'
  | 'autoComplete'
  | 'secureTextEntry'
  | 'textContentType'
  | 'returnKeyType'
  | 'returnKeyLabel'
  | 'selectionColor'
  | 'aria-label'
>;

interface FrameProps {
  labelText?: string;
  hasError?: boolean;
  /** "Required field" unless told. */
  errorText?: string;
  /** Shown while there is no error. */
  infoText?: string;
  hideErrorAndInfoText?: boolean;
}

interface CommonProps extends FrameProps {
  value?: string;
  placeholder?: string;
  disabled?: boolean;
  multiline?: boolean;
  marginStyle?: StyleProp<ViewStyle>;
  font?: StyleProp<TextStyle>;
  setTestID?: string;
}

interface InputFieldProps extends CommonProps, InputSettings {
  ref?: Ref<Focusable>;
  defaultValue?: string;
  style?: StyleProp<TextStyle>;
  onChangeTextValue?: (text: string) => void;
  onFocus?: () => void;
  onBlur?: () => void;
}

interface DropdownFieldProps extends CommonProps {
  icon?: PictureSource;
  onPress?: () => void;
}

type FormFieldProps = ({ type?: 'input' } & InputFieldProps) | ({ type: 'dropdown' } & DropdownFieldProps);

/** A labelled text input, or with the type "dropdown" a button that shows what was chosen from a `Menu`. */
export function FormField({ errorText, infoText, hideErrorAndInfoText, ...field }: FormFieldProps) {
  const { labelText, hasError } = field;
  return (
    <FieldFrame {...{ labelText, hasError, errorText, infoText, hideErrorAndInfoText }}>
      {field.type === 'dropdown' ? <Dropdown {...field} /> : <InputField {...field} />}
    </FieldFrame>
  );
}

function FieldFrame({
  labelText,
  hasError,
  errorText,
  infoText,
  hideErrorAndInfoText,
  children,
}: FrameProps & { children: ReactNode }) {
  return (
    <View>
      {labelText && (
        <Text emphasis type={hasError ? 'danger' : 'onBackground'} text={labelText} marginStyle={styles.label} />
      )}
      {children}
      {!hideErrorAndInfoText && (
        // A blank keeps the place, so that nothing moves when an error comes.
        <Text
          role={hasError ? 'alert' : undefined}
          text={hasError ? (errorText ?? t('validation.mandatory')) : infoText || ' '}
          marginStyle={styles.message}
          style={[Font.caption, hasError ? styles.error : styles.info]}
        />
      )}
    </View>
  );
}

function InputField({
  ref,
  type: _,
  value,
  defaultValue = '',
  labelText,
  placeholder,
  hasError,
  disabled,
  multiline,
  marginStyle,
  font,
  style,
  setTestID,
  onChangeTextValue,
  onFocus,
  onBlur,
  ...settings
}: InputFieldProps & { type?: 'input' }) {
  const [text, setText] = useState(value ?? defaultValue);
  const [latestValue, setLatestValue] = useState(value);
  const [isFocused, setFocused] = useState(false);
  if (value !== latestValue) {
    setLatestValue(value);
    setText(value ?? '');
  }

  const changeText = (newText: string) => {
    setText(newText);
    try {
      onChangeTextValue?.(newText);
    } catch (error) {
      logError(error, 'FormField # setText');
    }
  };
  return (
    <TextInput
      aria-label={labelText ?? placeholder}
      {...settings}
      ref={ref}
      value={text}
      placeholder={placeholder === labelText ? undefined : placeholder}
      placeholderTextColor={Color.contentTertiary}
      underlineColorAndroid={Color.transparent}
      editable={!disabled}
      multiline={multiline}
      numberOfLines={multiline ? 3 : 1}
      testID={setTestID}
      onChangeText={changeText}
      onFocus={() => {
        setFocused(true);
        onFocus?.();
      }}
      onBlur={() => {
        setFocused(false);
        onBlur?.();
      }}
      style={[
        styles.field,
        styles.input,
        style,
        multiline && [styles.multiline, { height: getInputStyles('multiline').size.height * getTextFactor() }],
        isFocused && styles.focused,
        disabled && styles.disabled,
        hasError && styles.wrongInput,
        marginStyle as StyleProp<TextStyle>,
        font,
      ]}
    />
  );
}

function Dropdown({
  value,
  labelText,
  placeholder,
  hasError,
  disabled = false,
  multiline,
  icon,
  marginStyle,
  font,
  setTestID,
  onPress,
}: DropdownFieldProps) {
  return (
    <Pressable
      role="button"
      aria-haspopup="menu"
      aria-label={[labelText, value || placeholder].filter(Boolean).join(', ')}
      disabled={disabled}
      onPress={onPress}
      testID={setTestID}
      style={[
        styles.field,
        styles.dropdown,
        multiline && styles.multiline,
        disabled && styles.disabled,
        hasError && styles.wrong,
        marginStyle,
      ]}
    >
      {icon && <Picture source={icon} tint={Color.interactivePrimary} style={styles.icon} />}
      <Text
        text={value || placeholder}
        type={value ? 'onBackground' : 'placeholder'}
        style={[styles.dropdownText, font]}
      />
      <Picture
        source={Icon.chevronDown}
        size={IconSize.S}
        tint={disabled ? Color.interactiveContrast : Color.contentSecondary}
      />
    </Pressable>
  );
}

const paddingVertical = isAndroid() ? Spacing.s03 : 10;

const styles = StyleSheet.create({
  label: { marginBottom: Spacing.s03 },
  field: {
    minHeight: 44,
    paddingHorizontal: Spacing.s04,
    borderWidth: 1,
    borderColor: Color.borderNeutral,
    borderRadius: CornerRadius.small,
  },
  input: { ...Font.body, color: Color.contentPrimary, paddingVertical, outlineStyle: 'none' as never },
  dropdown: { flexDirection: 'row', alignItems: 'center', paddingVertical: Spacing.s03 },
  dropdownText: { flex: 1 },
  icon: { marginRight: Spacing.s03 },
  multiline: { minHeight: getInputStyles('multiline').size.height, paddingTop: 10, textAlignVertical: 'top' },
  // One point less of room inside for the wider border, so that nothing moves.
  focused: {
    borderWidth: 2,
    borderColor: Color.contentSecondary,
    paddingVertical: paddingVertical - 1,
    paddingHorizontal: Spacing.s04 - 1,
  },
  disabled: { backgroundColor: Color.backgroundScreenPrimary },
  wrong: { borderColor: Color.sentimentNegative },
  wrongInput: { borderColor: Color.sentimentNegative, color: Color.sentimentNegative },
  message: { marginTop: Spacing.s01, marginBottom: Spacing.s04 },
  error: { color: Color.sentimentNegative },
  info: { color: Color.contentSecondary },
});
