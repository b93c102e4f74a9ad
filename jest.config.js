const preset = require('jest-expo/jest-preset');

// babel-preset-expo would inline it; packages translated by swc read it at run time.
process.env.EXPO_OS = 'ios';

// An option of each project: at the top level it has no effect.
const cacheDirectory = '<rootDir>/.cache/jest';

const moduleNameMapper = {
  '^@/(.*)$': '<rootDir>/$1',
};

// As for a phone's own engine, which runs classes and `async` as they are written; so does Node, and faster.
const [babelJest, options] = preset.transform['\\.[jt]sx?$'];
const babel = [babelJest, { ...options, caller: { ...options.caller, engine: 'hermes' } }];

const swc = [
  '@swc/jest',
  {
    swcrc: false,
    jsc: {
      parser: { syntax: 'typescript', tsx: true },
      transform: { react: { runtime: 'automatic' } },
      target: 'es2022',
    },
    module: { type: 'commonjs' },
  },
];

module.exports = {
  // For a cold start beside other work; a test that hangs is as plain after two minutes.
  testTimeout: 120_000,
  // Each worker first reads all that the app is made of, and the browser runs go on beside them.
  maxWorkers: '90%',
  projects: [
    {
      runtime: '<rootDir>/jest/runtime.js',
      displayName: 'logic',
      cacheDirectory,
      testEnvironment: 'node',
      testMatch: ['<rootDir>/**/*.test.ts'],
      setupFiles: ['<rootDir>/jest/browser.js'],
      setupFilesAfterEnv: ['<rootDir>/jest/clock.js'],
      // Plain Node knows no native packages: take the browser's twin of a module.
      moduleFileExtensions: ['web.tsx', 'web.ts', 'ts', 'tsx', 'js', 'cjs', 'mjs', 'json', 'node'],
      moduleNameMapper,
      transform: { '\\.tsx?$': swc },
    },
    {
      ...preset,
      runtime: '<rootDir>/jest/runtime.js',
      displayName: 'ui',
      cacheDirectory,
      resolver: '<rootDir>/jest/resolver.js',
      testEnvironment: '<rootDir>/jest/skia-env.js',
      setupFiles: ['<rootDir>/jest/renders.js', ...preset.setupFiles, '<rootDir>/jest/browser.js'],
      setupFilesAfterEnv: [
        '<rootDir>/jest/screen-clock.js',
        '<rootDir>/jest/elements.js',
        '<rootDir>/jest/setup.js',
        '<rootDir>/jest/stores.js',
      ],
      testMatch: ['<rootDir>/**/*.test.tsx'],
      moduleNameMapper: {
        '/canvas/SceneCanvas$': '<rootDir>/jest/SceneCanvas.tsx',
        ...preset.moduleNameMapper,
        ...moduleNameMapper,
      },
      transform: {
        // swc is several times faster than Babel, but can't read Flow (React Native) and
        // trips over a variable called "module" (expo-notifications). The first match wins.
        'node_modules/(?!(react-native|@react-native|@expo|expo(?!-router)[^/]*)/).*\\.[jt]sx?$':
          swc,
        ...preset.transform,
        '\\.[jt]sx?$': babel,
      },
      // jest-expo does not know that this package is published as an ES module.
      transformIgnorePatterns: preset.transformIgnorePatterns.map((p) =>
        p.replace('(?!(', '(?!(@shopify/react-native-skia|'),
      ),
    },
  ],
};
