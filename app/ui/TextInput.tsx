import { type Ref, useImperativeHandle, useRef } from 'react';
import { TextInput as PlatformTextInput, type TextInputProps } from 'react-native';
import { enlargeText, getFontScalingProps } from './fontScaling';

export interface Focusable {
  focus(): void;
}

/** What the server takes, for it would refuse a longer text. */
const LONGEST_TEXT = 10_000;

/** A bare text input; `FormField` is the one with a label. */
export function TextInput({ ref, style, ...others }: Omit<TextInputProps, 'ref'> & { ref?: Ref<Focusable> }) {
  const input = useRef<PlatformTextInput>(null);
  useImperativeHandle(ref, () => ({ focus: () => input.current?.focus() }), []);
  return (
    <PlatformTextInput
      maxLength={LONGEST_TEXT}
      {...getFontScalingProps()}
      {...others}
      ref={input}
      style={enlargeText(style)}
    />
  );
}
