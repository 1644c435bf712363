import { DURATION } from '@/ui/motion/motion';

/** Closes a menu sheet and runs the chosen action once it has closed, so that a next sheet can open. */
export function closeSheetThen(onClose: () => void, action: (() => void) | null | undefined): void {
  onClose();
  if (action) setTimeout(action, DURATION.base);
}
