import { showDialog } from './dialog';

const mockShowAlert = jest.fn();
jest.mock('react-native/Libraries/NativeModules/specs/NativeDialogManagerAndroid', () => ({
  __esModule: true,
  default: {
    getConstants: () => ({
      buttonClicked: 'buttonClicked',
      buttonPositive: -1,
      dismissed: 'dismissed',
    }),
    showAlert: (...call: unknown[]) => mockShowAlert(...call),
  },
}));

const DOUBLE_TAP_MS = 400;
jest.useFakeTimers();

const cancel = { text: 'Cancel', style: 'cancel', onPress: jest.fn() } as const;

test.each([
  [['Delete'], { buttonNegative: 'Cancel', buttonPositive: 'Delete' }],
  [['A', 'B'], { buttonNeutral: 'A', buttonNegative: 'Cancel', buttonPositive: 'B' }],
  [['A', 'B', 'C'], { buttonNeutral: 'A', buttonNegative: 'B', buttonPositive: 'C' }],
])('beside %j, cancelling has its own place or is left to the back button', (texts, expected) => {
  showDialog('Title', undefined, [...texts.map((text) => ({ text })), cancel]);
  const [config, , onAction] = mockShowAlert.mock.lastCall;
  expect(config).toEqual({ title: 'Title', message: '', cancelable: true, ...expected });
  jest.advanceTimersByTime(DOUBLE_TAP_MS);
  onAction('dismissed');
  expect(cancel.onPress).toHaveBeenCalledTimes(1);
  cancel.onPress.mockClear();
});

test('a double tap on what asks a question does not answer it, but a later dialog replaces it', () => {
  const remove = { text: 'Delete', onPress: jest.fn() };
  const ask = () => showDialog('Title', undefined, [remove, cancel]);
  const act = (...action: unknown[]) => mockShowAlert.mock.lastCall[2](...action);
  mockShowAlert.mockClear();
  ask();
  act('dismissed');
  act('buttonClicked', -1);
  expect(mockShowAlert).toHaveBeenCalledTimes(3);
  expect(cancel.onPress).not.toHaveBeenCalled();
  expect(remove.onPress).not.toHaveBeenCalled();

  const [, , onFirst] = mockShowAlert.mock.lastCall;
  showDialog('Later');
  onFirst('dismissed');
  expect(mockShowAlert).toHaveBeenCalledTimes(4);
  expect(cancel.onPress).toHaveBeenCalledTimes(1);
});
