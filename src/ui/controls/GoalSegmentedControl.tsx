import { type Segment, SegmentedBar } from './SegmentedBar';

type Props<Key> = {
  options: readonly Segment<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** Names the control for screen readers. */
  label?: string;
};

/** A box of equally wide options of which one is selected. */
export function GoalSegmentedControl<Key extends string>({ options, ...bar }: Props<Key>) {
  return <SegmentedBar variant="track" height={38} segments={options} {...bar} />;
}
