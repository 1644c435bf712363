const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env');

// Left to itself, Node tidies the memory away first, and Jest takes that time for a test that hangs.
process.once('beforeExit', () => process.exit());

/**
 * Keeps Node's own requests within reach: React Native's setup replaces them by ones that answer
 * nothing. What the app has put off for later ends with its test file, or the run would wait for it.
 */
module.exports = class extends ReactNativeEnvironment {
  timers = new Set();

  constructor(config, context) {
    super(config, context);
    this.global.nodeRequests = {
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
