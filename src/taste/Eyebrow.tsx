import { Text, type TextProps } from '@/ui/Text';

/** A small line in capitals above a heading. */
export function Eyebrow({ children, ...props }: TextProps & { children: string }) {
  return (
    <Text size={11} weight="800" color="primary" {...props}>
      {children.toUpperCase()}
    </Text>
  );
}
