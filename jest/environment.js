const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env');

// Node would first collect garbage, and Jest reports that delay as a hanging test.
process.once('beforeExit', () => process.exit());

/**
 * Saves Node's fetch API, which React Native's setup replaces with stubs, and clears the timers that
 * a test file leaves pending, which would keep the run alive.
 */
module.exports = class extends ReactNativeEnvironment {
  timers = new Set();

  constructor(config, context) {
    super(config, context);
    this.global.nodeFetchApi = {
      fetch,
      Headers,
      Request,
      Response,
      FormData,
      Blob,
      AbortController,
      URL,
    };
    this.global.setTimeout = (...parameters) => {
      const timer = setTimeout(...parameters);
      this.timers.add(timer);
      return timer;
    };
  }

  async teardown() {
    this.timers.forEach(clearTimeout);
    await super.teardown();
  }
};
