/**
 * Runs the one test file that SIM_HALF names, in a single worker, with the main config's 'ui'
 * project as its base and another clock among the setup files.
 */
const { projects } = require('../jest.config');

const rootDir = `${__dirname}/..`;
const ui = projects.find(({ displayName }) => displayName === 'ui');

// The screens' own settings, with a clock that jumps.
module.exports = {
  rootDir,
  maxWorkers: 1,
  testTimeout: 2 ** 31 - 1,
  projects: [
    {
      ...ui,
      rootDir,
      displayName: 'random',
      testMatch: [`<rootDir>/random/${process.env.SIM_HALF}.tsx`],
      setupFilesAfterEnv: ui.setupFilesAfterEnv.map((file) =>
        file.replace('/jest/clock.js', '/random/clock.js'),
      ),
    },
  ],
};
