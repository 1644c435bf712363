const { TestEnvironment } = require('jest-environment-node');

module.exports = require('./withOwnBackend')(TestEnvironment, 'APP_URL', ['--app']);
