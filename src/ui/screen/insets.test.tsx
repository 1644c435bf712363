/*
 * Renders a page and a sheet under fixed safe-area insets, then fakes the keyboard's events to
 * compare the room left below each.
 */
import { act, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, StyleSheet, View, type ViewStyle } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { SheetFrame } from '@/ui/sheet/SheetFrame';

import { useBottomInset } from './insets';
import { Screen } from './Screen';

const METRICS = {
  frame: { x: 0, y: 0, width: 412, height: 915 },
  insets: { top: 24, left: 0, right: 0, bottom: 48 },
};

function Footer() {
  return <View style={{ height: useBottomInset() }} />;
}

type Host = { props: { style?: ViewStyle }; children: Host[] };

/** What lies below a screen's content and below a sheet. */
function roomBelow() {
  // The page and the sheet are siblings, so they come out as two roots in the order rendered.
  const [page, sheet] = screen.toJSON() as unknown as [Host, Host];
  const styleOf = (view?: Host): ViewStyle => StyleSheet.flatten(view?.props.style) ?? {};
  const heights = page.children.map((view) => styleOf(view).height);
  return { heights, belowSheet: styleOf(sheet.children.at(-1)).marginBottom };
}

test('pages and sheets end at the keyboard, which Android measures without the system bar', () => {
  render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <Screen>
        <Footer />
      </Screen>
      <SheetFrame onClose={() => {}}>{null}</SheetFrame>
    </SafeAreaProvider>,
  );
  // No tab bar is around, so the footer is the system bar's 48 plus 24.
  const hidden = { heights: [72], belowSheet: 0 };
  expect(roomBelow()).toEqual(hidden);

  act(() => void DeviceEventEmitter.emit('keyboardDidShow', { endCoordinates: { height: 300 } }));
  // The footer drops to 24 as the keyboard covers the system bar. `Screen` adds a spacer of 300 +
  // 48 = 348, and the sheet gets the same as a margin.
  expect(roomBelow()).toEqual({ heights: [24, 348], belowSheet: 348 });

  act(() => void DeviceEventEmitter.emit('keyboardDidHide', {}));
  expect(roomBelow()).toEqual(hidden);
});
