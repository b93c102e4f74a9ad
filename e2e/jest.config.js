/**
 * Sets up Jest for the browser tests, with module names and transforms taken from the first
 * project of the main configuration. That project must keep the key `\.tsx?$`, as the transform
 * for `.mjs` is looked up by it.
 */
const [{ moduleNameMapper, transform }] = require('../jest.config').projects;

module.exports = {
  rootDir: '..',
  cacheDirectory: '<rootDir>/.cache/jest',
  testEnvironment: 'node',
  testMatch: ['<rootDir>/e2e/**/*.run.ts'],
  testTimeout: 120_000,
  // Each of them keeps a browser busy, too.
  maxWorkers: '50%',
  globalSetup: '<rootDir>/e2e/build.ts',
  moduleNameMapper,
  transform: { ...transform, '\\.mjs$': transform['\\.tsx?$'] },
};
