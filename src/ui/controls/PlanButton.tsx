import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';

import { QuickCheckButton } from './QuickCheckButton';

export type PlanInputs = { added: boolean; adding: boolean; onPress: () => void };

type Props = PlanInputs & {
  title: string | null | undefined;
  size?: number;
  /** Keeps the primary colour also before the title is added. */
  solid?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Adds a title to Plan to Watch; a check mark once the library holds it. */
export function PlanButton({ added, adding, title, solid, style, ...button }: Props) {
  const { t } = useTranslation();
  const isIdle = !added && !solid;
  return (
    <QuickCheckButton
      {...button}
      icon={added ? 'checkmark' : 'add'}
      busy={adding}
      accessibilityLabel={t(`entityDetail.planToWatch.${added ? 'remove' : 'add'}`)}
      accessibilityHint={title ?? undefined}
      iconColor={isIdle ? '#FFFFFF' : undefined}
      style={[isIdle && idleCircle, style]}
    />
  );
}

/** A round button that is not set yet; legible on a poster and on a card of either theme. */
export const { idleCircle } = StyleSheet.create({
  idleCircle: {
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.35)',
    backgroundColor: 'rgba(10,10,12,0.6)',
  },
});
