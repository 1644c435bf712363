import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

export type DateRequest = {
  /** The day shown first. */
  start: Date;
  /** The last day that can be picked. */
  latest: Date;
};

/** Asks for a day with the system's date picker; null when it is dismissed. */
export function pickDate({ start, latest }: DateRequest): Promise<Date | null> {
  return new Promise((resolve) => {
    DateTimePickerAndroid.open({
      mode: 'date',
      value: start,
      maximumDate: latest,
      onValueChange: (_event, date) => resolve(date),
      onDismiss: () => resolve(null),
      onError: () => resolve(null),
    });
  });
}
