const { Script } = require('node:vm');
const { default: Runtime } = require('jest-runtime');

// By itself a worker that is done clears away all that it holds, and for longer than Jest waits for its end.
if (process.send) process.once('exit', () => process.exit());

/** What a worker knows of a project's files, by the resolver that Jest makes anew once one has changed. */
const known = new WeakMap();

/** With an error, Jest shows the code of the first file of the project that led to it: never this one. */
function hidden(ask) {
  try {
    return ask();
  } catch (error) {
    const lines = `${error.stack}`.split('\n');
    error.stack = lines.filter((line) => !line.includes(__filename)).join('\n');
    throw error;
  }
}

/** Of what a file means by a name. */
function remember(ask) {
  const files = new Map();
  return (from, name = '', ...options) => {
    if (!files.has(from)) files.set(from, new Map());
    const answers = files.get(from);
    if (!answers.has(name)) {
      const answer = hidden(() => ask(from, name, ...options));
      answers.set(name, answer);
    }
    return answers.get(name);
  };
}

function rememberPaths(resolver) {
  const { getModuleID, resolveModule, resolveStubModuleName } = resolver;
  const id = remember((from, name, virtualMocks, options) =>
    getModuleID.call(resolver, virtualMocks, from, name, options),
  );
  resolver.getModuleID = (virtualMocks, from, name, options) =>
    id(from, name, virtualMocks, options);
  resolver.resolveModule = remember(resolveModule.bind(resolver));
  resolver.resolveStubModuleName = remember(resolveStubModuleName.bind(resolver));
}

/**
 * Each test file runs all modules of the app anew. To find them and to read their code is the same work every
 * time, and would be a sixth of all: a worker does it once.
 */
module.exports = class extends Runtime {
  constructor(config, environment, resolver, ...others) {
    super(config, environment, resolver, ...others);
    if (!known.has(resolver)) {
      rememberPaths(resolver);
      known.set(resolver, { transforms: new Map(), scripts: new Map() });
    }
    Object.assign(this, known.get(resolver));
  }

  transformFile(filename, options) {
    if (options?.isInternalModule) return super.transformFile(filename, options);
    if (!this.transforms.has(filename)) {
      hidden(() => super.transformFile(filename, options));
      this.transforms.set(filename, this._fileTransforms.get(filename));
    }
    const transform = this.transforms.get(filename);
    this._fileTransforms.set(filename, transform);
    if (transform.sourceMapPath) this._sourceMapRegistry.set(filename, transform.sourceMapPath);
    return transform.code;
  }

  createScriptFromCode(code, filename) {
    const last = this.scripts.get(filename);
    if (last?.code === code) return last.script;
    const script = this.compile(code, filename);
    this.scripts.set(filename, { code, script });
    return script;
  }

  compile(code, filename) {
    try {
      return new Script(this.wrapCodeInModuleWrapper(code), {
        columnOffset: this._fileTransforms.get(filename)?.wrapperLength,
        filename,
      });
    } catch {
      // Jest's own fails alike, and tells what to do.
      return hidden(() => super.createScriptFromCode(code, filename));
    }
  }
};
