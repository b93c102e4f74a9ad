import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { join } from 'node:path';
import { root } from '../scripts/files.mjs';
import { run } from '../scripts/processes.mjs';

const compiler = join(
  root,
  'node_modules/hermes-compiler/hermesc',
  process.platform === 'darwin' ? 'osx-bin' : 'linux64-bin',
  'hermesc',
);

/** Given by the script engine, by React Native, or by packages to each other. */
const given = `AbortSignal Blob DOMException ErrorUtils FileReader FormData HTMLElement Headers Intl Promise
  REACT_NAVIGATION_DEVTOOLS ReadableStream Request Response SkiaApi SkiaViewApi TextDecoder TextEncoder
  TransformStream URL URLSearchParams WeakRef WebSocket WritableStream XMLHttpRequest alert atob btoa
  cancelAnimationFrame cancelIdleCallback clearImmediate clearInterval clearTimeout fetch nativeFabricUIManager
  performance requestAnimationFrame requestIdleCallback setImmediate setInterval setTimeout`;

/** Missing on a phone. Packages that know browsers, too, look first whether they are in one. */
const ofBrowsers = `HTMLCanvasElement HTMLImageElement HTMLVideoElement Image ImageBitmap MutationObserver
  OffscreenCanvas ResizeObserver SVGImageElement getComputedStyle jest`;

const known = new Set(`${given} ${ofBrowsers}`.split(/\s+/));

const MOST_PLACES = 5;

/** All scripts of the app for one system, as a build makes them, but readable. */
export class Bundle {
  #text;
  #sources;
  /** Found before: an error in a gesture comes again with each movement. */
  #worklets = new Map();

  constructor(folder, system) {
    const { fileMetadata } = JSON.parse(readFileSync(join(folder, 'metadata.json'), 'utf8'));
    this.system = system;
    this.file = join(folder, fileMetadata[system].bundle);
  }

  /** The file and line in the project that a place comes from. */
  #sourceOf(line, column) {
    this.#sources ??= new SourceMap(JSON.parse(readFileSync(`${this.file}.map`, 'utf8')));
    const { originalSource = '', originalLine } = this.#sources.findEntry(line - 1, column - 1);
    return `${originalSource.slice(1)}:${originalLine + 1}`;
  }

  /** Functions of the UI thread are built from texts; this is where a text stands. */
  #sourceOfWorklet(name) {
    if (!this.#worklets.has(name)) this.#worklets.set(name, this.#findWorklet(name));
    return this.#worklets.get(name);
  }

  #findWorklet(name) {
    this.#text ??= readFileSync(this.file, 'utf8');
    const start = this.#text.indexOf(`function ${name}Factory(`);
    // Some come with the library, ready-made.
    if (start < 0) return 'node_modules';
    const before = this.#text.slice(0, start).split('\n');
    return this.#sourceOf(before.length, before.at(-1).length + 1);
  }

  /** The places of a stack that lie in the project's own files; without any, those in packages. */
  placesIn(stack = '') {
    const frames = stack.matchAll(/at (?:(?:Object\.)?(\S+) )?\(?(app|worklet_\d+):(\d+):(\d+)/g);
    const places = [...frames].map(([, called = '', script, line, column]) => {
      const source =
        script === 'app'
          ? this.#sourceOf(Number(line), Number(column))
          : this.#sourceOfWorklet(called);
      return `${source} ${called}`.trim();
    });
    const own = places.filter((place) => !place.startsWith('node_modules'));
    return [...new Set(own.length > 0 ? own : places)].slice(0, MOST_PLACES);
  }

  /** Shows that a phone's engine can read it; gives the names in it that nobody defines. */
  async compile() {
    const args = ['-O0', '-Wundefined-variable', '-emit-binary', '-out', `${this.file}.hbc`];
    const { code, output } = await run(compiler, [...args, this.file]);
    if (code !== 0) return [{ harm: "a phone can't read it", message: output.slice(-2000) }];
    const warnings = output.matchAll(
      /:(\d+:\d+): warning: the variable "([^"]+)" was not declared/g,
    );
    return [...warnings]
      .filter(([, , name]) => !known.has(name))
      .map(([, place, name]) => ({
        harm: 'unknown name',
        message: name,
        stack: `at app:${place}`,
      }));
  }
}
