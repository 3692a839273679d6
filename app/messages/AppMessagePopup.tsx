import { useEffect, useRef } from 'react';
import { clearBackgroundTimeout, setBackgroundTimeout } from '../foundation/backgroundTimeouts';
import { Icon } from '../images/icons';
import { ActionSheet } from '../ui/ActionSheet';
import { ActionSheetContent } from '../ui/ActionSheetContent';
import type { SheetHandle } from '../ui/BottomSheet';
import { Button } from '../ui/Button';
import { CircleImage } from '../ui/CircleImage';
import { Color } from '../ui/colors';
import { openWhenFree, TAB_SCREENS } from '../ui/openWhenFree';
import { CircleImageSize } from '../ui/sizes';
import { handleAppMessageAction, useAppMessages } from './appMessages';

/** A message counts as shown after it has been open for this long. */
const SHOWN_AFTER_MILLIS = 100;

/** Whenever a tab is in front, shows the newest message that the user hasn't dismissed or followed yet. */
export function AppMessagePopup({ routeName }: { routeName?: string }) {
  const [message] = useAppMessages('popup', true);
  const sheet = useRef<SheetHandle>(null);
  const isDue = message !== undefined && TAB_SCREENS.includes(routeName ?? '');

  const latestMessage = useRef(message);
  latestMessage.current = message;
  useEffect(() => {
    if (!isDue) {
      return;
    }
    let timer = 0;
    openWhenFree('appMessage', () => {
      if (!sheet.current) {
        return;
      }
      sheet.current.show();
      timer = setBackgroundTimeout(
        () => latestMessage.current && handleAppMessageAction('shownAt', latestMessage.current),
        SHOWN_AFTER_MILLIS,
      );
    });
    return () => clearBackgroundTimeout(timer);
  }, [isDue]);

  if (!isDue) {
    return null;
  }
  const { icon, label, title, body, actionText } = message;
  return (
    <ActionSheet
      ref={sheet}
      closeOnTouchBackdrop={false}
      onClose={() => latestMessage.current && handleAppMessageAction('dismissedAt', latestMessage.current)}
    >
      <ActionSheetContent
        align="center"
        image={icon ? <MessageImage icon={icon} /> : undefined}
        label={label ?? undefined}
        headline={title ?? undefined}
        text={body ?? undefined}
        actions={
          actionText
            ? [<Button key="act" text={actionText} onPress={() => handleAppMessageAction('actedAt', message)} />]
            : []
        }
        onClose={() => sheet.current?.hide()}
      />
    </ActionSheet>
  );
}

const IMAGES = {
  danger: [Icon.danger, Color.backgroundSentimentNegative, Color.sentimentNegative],
  warning: [Icon.warning, Color.backgroundSentimentWarning, Color.sentimentWarning],
  success: [Icon.success, Color.backgroundSentimentPositive, Color.sentimentPositive],
  information: [Icon.info, Color.backgroundSentimentInformation, Color.sentimentInformation],
} as const;

function MessageImage({ icon }: { icon: string }) {
  const [imageSource, backgroundColor, color] =
    IMAGES[Object.hasOwn(IMAGES, icon) ? (icon as keyof typeof IMAGES) : 'information'];
  return (
    <CircleImage size={CircleImageSize.L} imageSource={imageSource} backgroundColor={backgroundColor} color={color} />
  );
}
