import { useState } from 'react';
import { Modal, type ModalProps } from 'react-native';
import { DoublePressShield } from './DoublePressShield';
import { useOpenOverScreens } from './openWhenFree';

/**
 * The system's modal, over all that are open already. Browsers stack modals in the order in which they were mounted, so
 * it is mounted only while it is needed.
 */
export function TopModal({ visible = true, onDismiss, children, ...others }: ModalProps) {
  const [isMounted, setMounted] = useState(visible);
  if (visible && !isMounted) {
    setMounted(true);
  }
  useOpenOverScreens(visible);
  const dismiss = () => {
    setMounted(false);
    onDismiss?.();
  };
  return (
    isMounted && (
      <Modal {...others} visible={visible} onDismiss={dismiss}>
        {children}
        {visible && <DoublePressShield />}
      </Modal>
    )
  );
}
