import { memo, type ReactNode, useEffect } from 'react';
import { useWindowDimensions } from 'react-native';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { DURATION, EASING } from '@/ui/motion/motion';
import { useSystemBarInset } from '@/ui/screen/insets';
import { spacing } from '@/ui/theme/theme';

import { FadeModal } from './FadeModal';
import { SheetFrame } from './SheetFrame';

type Props = {
  visible: boolean;
  /** Names the sheet for screen readers. */
  label: string;
  /** Called by a tap outside the sheet, the back button and Escape. */
  onClose: () => void;
  /** A tap outside the sheet does nothing, for example during a save. */
  ignoreBackdrop?: boolean;
  /** Offers the tap outside the sheet to screen readers under this name. */
  backdropLabel?: string;
  /** How dark the screen behind gets, 0 to 1. */
  dim?: number;
  /** The most that the sheet may take of the screen's height, 0 to 1. */
  share?: number;
  /** Between the content and the system's bar; content with a margin of its own needs less. */
  gap?: number;
  children: ReactNode;
};

/** A sheet that slides up over the whole screen, tab bar included, while `visible`. */
export function BottomSheet({
  visible,
  label,
  onClose,
  ignoreBackdrop,
  children,
  ...frame
}: Props) {
  return (
    <FadeModal visible={visible} label={label} onClose={onClose}>
      <SlidingSheet onClose={() => !ignoreBackdrop && onClose()} {...frame}>
        <HeldContent isOpen={visible}>{children}</HeldContent>
      </SlidingSheet>
    </FadeModal>
  );
}

/** A closing sheet keeps what it showed, although its caller may have cleared that already. */
const HeldContent = memo(
  ({ children }: { isOpen: boolean; children: ReactNode }) => children,
  (_shown, next) => !next.isOpen,
);
HeldContent.displayName = 'HeldContent';

/** The modal remounts it each time it opens, so it always slides in. */
function SlidingSheet({ gap = spacing.lg, children, ...frame }: Omit<Props, 'visible' | 'label'>) {
  const { height } = useWindowDimensions();
  const systemBar = useSystemBarInset();
  const below = useSharedValue(height / 2);
  const slide = useAnimatedStyle(() => ({ transform: [{ translateY: below.get() }] }));

  useEffect(() => {
    below.set(withTiming(0, { duration: DURATION.slow, easing: EASING.enter }));
  }, [below]);

  return (
    <SheetFrame {...frame} style={[{ paddingBottom: Math.max(systemBar + gap, 16) }, slide]}>
      {children}
    </SheetFrame>
  );
}
