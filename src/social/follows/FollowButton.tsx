import type { ComponentProps } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';

type Props = Omit<ComponentProps<typeof Button>, 'label'> & {
  /** There is no button while this is unknown. */
  following: boolean | undefined;
  /** Whom it follows, to tell it from its neighbours. */
  name: string;
};

/** `variant` and `icon` apply while the member is not followed. */
export function FollowButton({ following, name, variant, icon, ...button }: Props) {
  const { t } = useTranslation();
  if (following === undefined) return null;
  return (
    <Button
      haptic
      accessibilityHint={name}
      label={t(following ? 'discover.following' : 'discover.follow')}
      variant={following ? 'secondary' : variant}
      icon={following ? undefined : icon}
      {...button}
    />
  );
}
