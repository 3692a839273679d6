import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '../localization/translations';
import { Button } from '../ui/Button';
import { FormField } from '../ui/FormField';
import { PageModal } from '../ui/PageModal';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import type { Focusable } from '../ui/TextInput';

interface TagCategoriesModalProps {
  visible: boolean;
  onCategoryCreated: (name: string) => void;
  onClose: () => void;
}

/** Asks for the name of a new group of tags. */
export function TagCategoriesModal({ visible, onCategoryCreated, onClose }: TagCategoriesModalProps) {
  const [name, setName] = useState('');
  const input = useRef<Focusable>(null);
  const isNamed = name.trim() !== '';
  const create = () => onCategoryCreated(name.trim());
  return (
    <PageModal
      visible={visible}
      title={t('tags.category_modal.title')}
      onTopLeftButtonPress={onClose}
      onModalDismiss={onClose}
      onModalShow={() => {
        setName('');
        input.current?.focus();
      }}
    >
      <View style={styles.page}>
        <Text size="subtitle" text={t('tags.category_modal.description')} />
        <FormField
          ref={input}
          hideErrorAndInfoText
          placeholder={t('tags.category_modal.placeholder')}
          value={name}
          onChangeTextValue={setName}
          onSubmitEditing={() => isNamed && create()}
        />
        <Button size="large" text={t('buttons.done')} disabled={!isNamed} onPress={create} />
      </View>
    </PageModal>
  );
}

const styles = StyleSheet.create({ page: { width: '100%', gap: Spacing.s05, padding: Spacing.s05 } });
