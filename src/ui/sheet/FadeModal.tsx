import type { ReactNode } from 'react';
import { Modal, Platform } from 'react-native';

import { AppDirection } from '@/platform/AppDirection';
import { useEscape } from '@/platform/useEscape';

import { useOpenModal } from './openModals';
import { TapShield } from './TapShield';

type Props = {
  visible: boolean;
  /** Names the modal for screen readers. */
  label: string;
  /** Called by Escape and the back button. */
  onClose: () => void;
  /** Replaces `onClose` for the phone's back button. */
  onBack?: () => void;
  /** Opens by itself, once no other modal is open. */
  isCelebration?: boolean;
  children: ReactNode;
};

/** A transparent window that fades in over the whole app, tab bar included, while `visible`. */
export function FadeModal({
  visible,
  label,
  onClose,
  onBack = onClose,
  isCelebration = false,
  children,
}: Props) {
  useEscape(onClose, visible);
  useOpenModal(visible && !isCelebration);
  return (
    <Modal
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      // In the browser this would also fire for the Escape that closed a dialog above the modal.
      onRequestClose={Platform.OS === 'web' ? undefined : onBack}
      aria-label={label}
    >
      <AppDirection>
        {children}
        {!visible && <TapShield />}
      </AppDirection>
    </Modal>
  );
}
