const { startBackend, stopBackend } = require('../backend/testing/startBackend');

/**
 * An environment that gives its test file a backend with untouched demo data, for tests that use the
 * demo accounts as a person would. The address is in the named environment variable.
 */
module.exports = (Environment, variable, parameters) =>
  class extends Environment {
    async setup() {
      await super.setup();
      this.backend = await startBackend(parameters);
      this.global.process.env[variable] = this.backend.address;
    }

    /** Tells the hooks after a test whether it has failed. */
    handleTestEvent({ name }) {
      if (name === 'test_start') this.global.hasTestFailed = false;
      if (name === 'test_fn_failure') this.global.hasTestFailed = true;
    }

    async teardown() {
      await super.teardown();
      if (this.backend) await stopBackend(this.backend.process);
    }
  };
