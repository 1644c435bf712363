import type { StyleProp, ViewStyle } from 'react-native';

import { Button } from '@/ui/controls/Button';

type Props = {
  title: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** The main button of a sign-in form. */
export function AuthButton({ title, loading, ...button }: Props) {
  return <Button size="large" label={title} busy={loading} {...button} />;
}
