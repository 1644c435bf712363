import { View, type ViewProps } from 'react-native';

import { liveProps } from '@/platform/accessibilityProps';

/**
 * Has screen readers say what appears in it. With `role="alert"` it may appear together with its text. With
 * `aria-live="polite"` it must be there before, as browsers say only what changes in such a region.
 * A single `Text` takes both props itself.
 */
export function LiveRegion(props: ViewProps) {
  return <View {...liveProps(props)} {...props} />;
}
