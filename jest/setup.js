/* global afterEach, jest */
require('react-native-reanimated').setUpTests();

// The defaults of one and five seconds are too short beside the journeys' browsers.
require('@testing-library/react-native').configure({ asyncUtilTimeout: 15_000 });
jest.setTimeout(30_000);

const { awaitWarnings, watchConsole } = require('../backend/testing/warnings');

watchConsole();
afterEach(awaitWarnings);
