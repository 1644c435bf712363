import { registerRootComponent } from 'expo';
import { enableFreeze, enableScreens } from 'react-native-screens';

import './src/platform/browserStorage';
import { App } from './src/app/App';
import { logWarning } from './src/core/log';
import { recountAfterWatch } from './src/goals/activeGoal';
import { registerWidgetHandler } from './src/platform/widgets';
import { onWatchLogWritten } from './src/tracking/watchLog/logWrites';

// Not in the root component: a widget also ticks while none is mounted.
onWatchLogWritten(recountAfterWatch);

// The launcher also calls this while the app is closed.
try {
  registerWidgetHandler(async (event) => {
    const { widgetTaskHandler } = await import('./src/widget/widgetTasks');
    await widgetTaskHandler(event);
  });
} catch (error) {
  logWarning('[widget] registerWidgetTaskHandler failed:', error);
}

// A phone does so by itself; in a browser it keeps the tabs that don't show out of reach of keys.
enableScreens();
enableFreeze(true);
registerRootComponent(App);
