// jest-expo wants to know which package asks for a native module. It would read each file on the way there,
// and its source map; the one that asks is enough.
jest.mock('stacktrace-js', () => ({
  getSync() {
    const { prepareStackTrace } = Error;
    Error.prepareStackTrace = (_error, calls) => calls.map((call) => call.getFileName() ?? '');
    const files = new Error().stack;
    Error.prepareStackTrace = prepareStackTrace;
    const caller = files.find((file) => file !== __filename && !file.includes('jest-expo'));
    return [{ fileName: caller }];
  },
}));
