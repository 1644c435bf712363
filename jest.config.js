const moduleNameMapper = {
  '^@/(.*)$': '<rootDir>/src/$1',
  '^@backend/(.*)$': '<rootDir>/backend/$1',
};
// metro.config.js does the same.
const freeze = { '^react-freeze$': '<rootDir>/src/platform/Freeze' };
const expo = {
  preset: 'jest-expo/android',
  testEnvironment: '<rootDir>/jest/environment.js',
  setupFiles: ['<rootDir>/jest/mocks.js'],
  setupFilesAfterEnv: ['<rootDir>/jest/setup.js'],
  moduleNameMapper: { ...moduleNameMapper, ...freeze },
};
// One pattern for each folder: on Windows Jest finds nothing with `<rootDir>/{src,backend}`.
const tests = (names) => [`<rootDir>/src/**/${names}`, `<rootDir>/backend/**/${names}`];

/**
 * Three kinds of tests: rules (*.test.ts), services against the embedded backend (*.service.test.ts)
 * and journeys through the built app in a browser (e2e/).
 */
module.exports = {
  projects: [
    {
      ...expo,
      displayName: 'rules',
      testEnvironment: '<rootDir>/jest/rulesEnvironment.js',
      testMatch: tests('*.test.{ts,tsx}'),
      testPathIgnorePatterns: ['\\.service\\.test\\.'],
    },
    {
      ...expo,
      displayName: 'services',
      testMatch: tests('*.service.test.{ts,tsx}'),
      setupFilesAfterEnv: [
        ...expo.setupFilesAfterEnv,
        '<rootDir>/jest/longTimeout.js',
        '<rootDir>/jest/realResponses.js',
      ],
      globalSetup: '<rootDir>/backend/testing/start.js',
      globalTeardown: '<rootDir>/backend/testing/stop.js',
    },
    {
      displayName: 'journeys',
      preset: 'jest-expo/node',
      testEnvironment: '<rootDir>/jest/journeyEnvironment.js',
      moduleNameMapper,
      testMatch: ['<rootDir>/e2e/**/*.test.ts'],
      setupFilesAfterEnv: ['<rootDir>/jest/longTimeout.js'],
      globalSetup: '<rootDir>/e2e/start.js',
      globalTeardown: '<rootDir>/e2e/stop.js',
    },
  ],
};
