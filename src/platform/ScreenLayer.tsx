import type { PropsWithChildren } from 'react';
import { Modal } from 'react-native';

type Props = PropsWithChildren<{ visible: boolean; onClose: () => void }>;

/** A transparent layer over the whole screen that fades in; the back button closes it. */
export function ScreenLayer({ visible, onClose, children }: Props) {
  return (
    <Modal
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      {children}
    </Modal>
  );
}
