import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { useState } from 'react';

import { successPulse } from '@/platform/haptics';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';

import { BadgeRewardOverlay } from './BadgeRewardOverlay';
import { buildBadgeStates } from './badgeRules';
import { enqueueBadgeRewards } from './rewardQueue';

jest.mock('@/platform/haptics');

const onDone = jest.fn();

function Caller() {
  const [active, setActive] = useState(true);
  const finish = () => {
    setActive(false);
    onDone();
  };
  return <BadgeRewardOverlay active={active} onDone={finish} />;
}

test('badges are celebrated once, although the Badges screen opens during the celebration', async () => {
  await enqueueBadgeRewards({ newlyUnlocked: buildBadgeStates({}, []).slice(0, 1) });
  render(
    <ThemeProvider>
      <Caller />
      <Caller />
    </ThemeProvider>,
  );
  fireEvent.press(await screen.findByText('Done'));
  await waitFor(() => expect(onDone).toHaveBeenCalledTimes(2));
  expect(successPulse).toHaveBeenCalledTimes(1);
});
