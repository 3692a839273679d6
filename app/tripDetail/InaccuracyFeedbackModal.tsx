import { useState } from 'react';
import { t } from '../localization/translations';
import { openHelpCenterContactWithDelay, openHelpCenterFrontPageWithDelay } from '../navigation/helpCenterUtil';
import { PageModal } from '../ui/PageModal';
import { InaccuracyFeedback } from './InaccuracyFeedback';

interface InaccuracyFeedbackModalProps {
  tripId: string;
  visible: boolean;
  onClose: () => void;
}

export function InaccuracyFeedbackModal({ tripId, visible, onClose }: InaccuracyFeedbackModalProps) {
  const [isSent, setSent] = useState(false);
  const close = () => {
    setSent(false);
    onClose();
  };
  // After sending the report, the user closes the form with the button below the thanks.
  const cancel = isSent ? undefined : close;
  return (
    <PageModal
      visible={visible}
      title={t('feedback.trip_inaccuracy.report_issue')}
      topLeftButtonText={t('buttons.cancel')}
      onTopLeftButtonPress={cancel}
      onModalDismiss={cancel}
    >
      {visible && (
        <InaccuracyFeedback
          tripId={tripId}
          onDone={() => setSent(true)}
          onClosePress={close}
          showHelpCenter={(isContact) => {
            close();
            if (isContact) {
              openHelpCenterContactWithDelay();
            } else {
              openHelpCenterFrontPageWithDelay();
            }
          }}
        />
      )}
    </PageModal>
  );
}
