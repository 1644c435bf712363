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
const ignored = ['/node_modules/', '<rootDir>/(dist|data|android)/'];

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
      testMatch: ['<rootDir>/{src,backend}/**/*.test.{ts,tsx}'],
      testPathIgnorePatterns: [...ignored, '\\.service\\.test\\.'],
    },
    {
      ...expo,
      displayName: 'services',
      testMatch: ['<rootDir>/{src,backend}/**/*.service.test.{ts,tsx}'],
      testPathIgnorePatterns: ignored,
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
