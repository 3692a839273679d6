import { StyleSheet, View } from 'react-native';
import { t } from '../localization/translations';
import { CardModal } from './CardModal';
import { Headline } from './Headline';
import { Picture, type PictureSource } from './Picture';
import { Spacing } from './sizes';
import { Text } from './Text';

interface PromoteWebModalProps {
  image: PictureSource;
  title: string;
  subtitle: string;
  visible: boolean;
  onClose: () => void;
  onButtonPress?: () => void;
}

export function PromoteWebModal({ image, title, subtitle, ...modal }: PromoteWebModalProps) {
  return (
    <CardModal {...modal} label={title} ctaActionText={t('buttons.got_it')}>
      <View style={styles.column}>
        <Picture source={image} />
        <Headline size={4} align="center" text={title} marginStyle={styles.title} />
        <Text align="center" text={subtitle} />
      </View>
    </CardModal>
  );
}

const styles = StyleSheet.create({ column: { alignItems: 'center' }, title: { marginVertical: Spacing.s05 } });
