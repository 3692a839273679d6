import { type ReactNode, type RefObject, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { PermissionKind } from '../foundation/enumerations';
import { Icon } from '../images/icons';
import { shieldPicture, tripEndsPicture } from '../images/setupPictures';
import { t } from '../localization/translations';
import { ActionSheet } from '../ui/ActionSheet';
import { ActionSheetContent } from '../ui/ActionSheetContent';
import type { SheetHandle } from '../ui/BottomSheet';
import { Button } from '../ui/Button';
import { Color } from '../ui/colors';
import { LinkButton } from '../ui/LinkButton';
import { Picture } from '../ui/Picture';
import { PicturePage } from '../ui/setup/PicturePage';
import { Spacing } from '../ui/sizes';
import { Text } from '../ui/Text';
import type { PermissionContentProps } from './permissionContent';

const TEXTS = 'permission.location.permission_screen.experiment';

/** Shows one step for each question from the system. The second step also explains what to do in the settings. */
export function LocationPermissionSetupVariantNew({ mode, onPressAccept }: PermissionContentProps) {
  return mode === PermissionKind.LOCATION_ALWAYS ? (
    <AlwaysStep onPressAccept={onPressAccept} />
  ) : (
    <PicturePage
      title={t(`${TEXTS}.partial.title_when_in_use`)}
      subtitle={t(`${TEXTS}.partial.subtitle_when_in_use`)}
      picture={tripEndsPicture}
      buttonText={t(`${TEXTS}.allow_in_use_button`)}
      onPress={onPressAccept}
    />
  );
}

function AlwaysStep({ onPressAccept }: Pick<PermissionContentProps, 'onPressAccept'>) {
  const instructions = useRef<SheetHandle>(null);
  const privacySheet = useRef<SheetHandle>(null);
  return (
    <>
      <PicturePage
        title={
          <Text type="inherit" size="inherit">
            {t(`${TEXTS}.partial.title_always.part`)}{' '}
            <Text type="primary" size="inherit" text={t(`${TEXTS}.partial.title_always.all_trips`)} />
          </Text>
        }
        subtitle={t('permission.location.permission_screen.body')}
        picture={shieldPicture}
        buttonText={t('buttons.continue')}
        onPress={() => instructions.current?.show()}
      >
        <Text align="center" type="onSecondary">
          {t(`${TEXTS}.description`)}{' '}
          <LinkButton
            type="embedded"
            text={t('settings.auto_tracking.link_text')}
            onPress={() => privacySheet.current?.show()}
          />
        </Text>
      </PicturePage>
      <InstructionsSheet ref={instructions} onContinue={onPressAccept} />
      <PrivacySheet ref={privacySheet} />
    </>
  );
}

function InstructionsSheet({ ref, onContinue }: { ref: RefObject<SheetHandle | null>; onContinue: () => void }) {
  const close = () => ref.current?.hide();
  return (
    <Sheet
      ref={ref}
      label={t(`${TEXTS}.instructions.subtitle`)}
      headline={t(`${TEXTS}.instructions.headline`)}
      onClose={close}
      buttonText={t(`${TEXTS}.continue_button`)}
      onPress={() => {
        close();
        onContinue();
      }}
    >
      {[
        { icon: Icon.settings, start: t(`${TEXTS}.instructions.step_1.part`), end: t(`${TEXTS}.instructions.step_1.settings`) }, // biome-ignore format: one row
        { icon: Icon.pin, start: t(`${TEXTS}.instructions.step_2.part`), end: t(`${TEXTS}.instructions.step_2.permissions`) }, // biome-ignore format: one row
        { icon: Icon.arrowBack, start: t(`${TEXTS}.instructions.step_3.part`), end: t(`${TEXTS}.instructions.step_3.back`) }, // biome-ignore format: one row
      ].map(({ icon, start, end }) => (
        <Row key={end} icon={icon}>
          <Text size="subtitle">
            {start} <Text size="inherit" emphasis text={end} />
          </Text>
        </Row>
      ))}
    </Sheet>
  );
}

const PRIVACY_POINTS = [
  { icon: Icon.shield, name: 'privacy_ownership' },
  { icon: Icon.route, name: 'trip_access' },
  { icon: Icon.download, name: 'cloud_backup' },
] as const;

function PrivacySheet({ ref }: { ref: RefObject<SheetHandle | null> }) {
  const close = () => ref.current?.hide();
  return (
    <Sheet
      ref={ref}
      headline={t(`${TEXTS}.privacy_info.headline`)}
      onClose={close}
      buttonText={t('buttons.continue')}
      onPress={close}
    >
      {PRIVACY_POINTS.map(({ icon, name }) => (
        <Row key={name} icon={icon}>
          <Text emphasis text={t(`${TEXTS}.privacy_info.${name}`)} />
          <Text type="onSecondary" text={t(`${TEXTS}.privacy_info.${name}_description`)} />
        </Row>
      ))}
    </Sheet>
  );
}

interface SheetProps {
  ref: RefObject<SheetHandle | null>;
  label?: string;
  headline: string;
  onClose: () => void;
  buttonText: string;
  onPress: () => void;
  children: ReactNode;
}

const Sheet = ({ ref, label, headline, onClose, buttonText, onPress, children }: SheetProps) => (
  <ActionSheet ref={ref} closeOnTouchBackdrop={false}>
    <ActionSheetContent
      label={label}
      headline={headline}
      headlineSize={2}
      onClose={onClose}
      actions={[<Button key="go" size="large" text={buttonText} onPress={onPress} />]}
    >
      <View style={styles.rows}>{children}</View>
    </ActionSheetContent>
  </ActionSheet>
);

const Row = ({ icon, children }: { icon: string; children: ReactNode }) => (
  <View style={styles.row}>
    <Picture source={icon} tint={Color.interactiveAccent} />
    <View style={styles.rowText}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  rows: { gap: Spacing.s05, paddingBottom: Spacing.s03 },
  row: { flexDirection: 'row', gap: Spacing.s04 },
  rowText: { flex: 1 },
});
