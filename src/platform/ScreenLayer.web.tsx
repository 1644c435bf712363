import type { PropsWithChildren } from 'react';
import { Modal } from 'react-native';

import { useEscape } from './useEscape';

type Props = PropsWithChildren<{ visible: boolean; onClose: () => void }>;

/**
 * Closes on Escape by the app's own rule. The browser's `Modal` would take the key even when it has
 * just closed a dialog above the layer.
 */
export function ScreenLayer({ visible, onClose, children }: Props) {
  useEscape(onClose, visible);
  return (
    <Modal visible={visible} transparent animationType="fade">
      {children}
    </Modal>
  );
}
