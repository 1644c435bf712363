import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

export type DateRequest = {
  /** The day shown first. */
  start: Date;
  /** The first and the last day that can be picked. */
  earliest?: Date;
  latest?: Date;
};

/** Asks for a day with the system's date picker; null when it is dismissed. */
export function pickDate(request: DateRequest): Promise<Date | null> {
  return openPicker('date', request);
}

/** Asks for a time of day on the day of `start`; null when the picker is dismissed. */
export function pickTime(start: Date): Promise<Date | null> {
  return openPicker('time', { start });
}

function openPicker(
  mode: 'date' | 'time',
  { start, earliest, latest }: DateRequest,
): Promise<Date | null> {
  return new Promise((resolve) => {
    DateTimePickerAndroid.open({
      mode,
      value: start,
      minimumDate: earliest,
      maximumDate: latest,
      onValueChange: (_event, date) => resolve(date),
      onDismiss: () => resolve(null),
      onError: () => resolve(null),
    });
  });
}
