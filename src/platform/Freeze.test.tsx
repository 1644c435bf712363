import { render } from '@testing-library/react-native';
import { Profiler, useLayoutEffect, useState } from 'react';

import { Freeze } from './Freeze';

test('screens that freeze one after the other are not rendered without end', async () => {
  // `act` would wait for the last render.
  globalThis.IS_REACT_ACT_ENVIRONMENT = false;
  const cover: (() => void)[] = [];
  function Screen({ index }: { index: number }) {
    const [isCovered, setCovered] = useState(false);
    useLayoutEffect(() => {
      cover[index] = () => setCovered(true);
      if (isCovered) cover[index + 1]?.();
    }, [index, isCovered]);
    return <Freeze freeze={isCovered}>{null}</Freeze>;
  }
  const onRender = jest.fn();
  render(
    <Profiler id="screens" onRender={onRender}>
      <Screen index={0} />
      <Screen index={1} />
    </Profiler>,
  );
  cover[0]?.();
  // React holds back the first retry for 300 ms.
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(onRender.mock.calls.length).toBeLessThan(10);
});
