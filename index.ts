import { registerRootComponent } from 'expo';
import { enableFreeze, enableScreens } from 'react-native-screens';

import { App } from './src/app/App';

// A phone does so by itself; in a browser it keeps the tabs that don't show out of reach of keys.
enableScreens();
enableFreeze(true);
registerRootComponent(App);
