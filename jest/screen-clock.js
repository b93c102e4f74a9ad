const { dirname, join } = require('node:path');

// A random run has all that it waits for inside of its process.
const isRandom = dirname(expect.getState().testPath) === join(__dirname, '../random');
require(isRandom ? '../random/clock' : './clock');
