const { TestEnvironment } = require('jest-environment-node');

/** Journeys through an app whose backend has nothing but what a new hosted project has. */
module.exports = require('./withOwnBackend')(TestEnvironment, 'APP_URL', [
  '--app',
  '--new-project',
]);
