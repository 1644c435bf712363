const Environment = require('./environment');

const ownZone = process.env.TZ;

/** In UTC, a mix-up of the local day and the one in UTC would show in no test. */
module.exports = class extends Environment {
  async setup() {
    this.global.setTimeZone = (zone) => {
      process.env.TZ = zone;
    };
    this.global.setTimeZone('Asia/Tehran');
    await super.setup();
  }

  async teardown() {
    await super.teardown();
    // The same process also runs other kinds of tests.
    if (ownZone) process.env.TZ = ownZone;
    else delete process.env.TZ;
  }
};
