import { StyleSheet } from 'react-native';
import { TextInput } from '../TextInput';

/**
 * By which password managers know whose password the next field asks for. They pass over fields that are not drawn, so this
 * one is only out of sight.
 */
export const UserNameField = ({ email }: { email: string }) => (
  <TextInput
    value={email}
    editable={false}
    autoComplete="username"
    aria-hidden
    tabIndex={-1}
    pointerEvents="none"
    style={styles.unseen}
  />
);

const styles = StyleSheet.create({ unseen: { position: 'absolute', opacity: 0 } });
