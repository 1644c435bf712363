import { showDialog } from './dialog';

const mockShowAlert = jest.fn();
jest.mock('react-native/Libraries/NativeModules/specs/NativeDialogManagerAndroid', () => ({
  __esModule: true,
  default: {
    getConstants: () => ({ buttonClicked: 'buttonClicked', dismissed: 'dismissed' }),
    showAlert: (...call: unknown[]) => mockShowAlert(...call),
  },
}));

const cancel = { text: 'Cancel', style: 'cancel', onPress: jest.fn() } as const;

test.each([
  [['Delete'], { buttonNegative: 'Cancel', buttonPositive: 'Delete' }],
  [['A', 'B'], { buttonNeutral: 'A', buttonNegative: 'Cancel', buttonPositive: 'B' }],
  [['A', 'B', 'C'], { buttonNeutral: 'A', buttonNegative: 'B', buttonPositive: 'C' }],
])('beside %j, cancelling has its own place or is left to the back button', (texts, expected) => {
  showDialog('Title', undefined, [...texts.map((text) => ({ text })), cancel]);
  const [config, , onAction] = mockShowAlert.mock.lastCall;
  expect(config).toEqual({ title: 'Title', message: '', cancelable: true, ...expected });
  onAction('dismissed');
  expect(cancel.onPress).toHaveBeenCalledTimes(1);
  cancel.onPress.mockClear();
});
