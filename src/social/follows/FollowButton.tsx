import type { ComponentProps } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';

type Props = Omit<ComponentProps<typeof Button>, 'label'> & {
  following: boolean;
  /** Whom it follows, to tell it from its neighbours. */
  name: string;
};

/** `variant` and `icon` apply while the member is not followed. */
export function FollowButton({ following, name, variant, icon, ...button }: Props) {
  const { t } = useTranslation();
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
