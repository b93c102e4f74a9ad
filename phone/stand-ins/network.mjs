import { parentPort } from 'node:worker_threads';
import { Emitter } from './native-modules.mjs';

// The app gets to see only what a phone has.
const { TextDecoder } = globalThis;

/** What the phone's native side does for `fetch` and for websockets; the thread outside makes the connections. */
export class Network {
  #asked = new Map();
  #lastId = 0;

  constructor(tellApp) {
    parentPort.on('message', ({ id, socket, event, ...news }) => {
      if (event) tellApp(event, { id: socket, ...news });
      else {
        this.#asked.get(id)(news);
        this.#asked.delete(id);
      }
    });
  }

  get isWaiting() {
    return this.#asked.size > 0;
  }

  ask(question) {
    this.#lastId += 1;
    parentPort.postMessage({ id: this.#lastId, ...question });
    return new Promise((answer) => {
      this.#asked.set(this.#lastId, answer);
    });
  }

  /** How many websockets the app has opened so far. */
  connections = 0;

  sockets = {
    connect: (url, _protocols, _options, socket) => {
      this.connections += 1;
      parentPort.postMessage({ socket, url });
    },
    send: (text, socket) => parentPort.postMessage({ socket, text }),
    close: (_code, _reason, socket) => parentPort.postMessage({ socket, isOver: true }),
  };

  /** The native halves of a request and its answer. */
  classes = createFetchClasses(this);
}

function createFetchClasses(network) {
  class NativeResponse extends Emitter {
    status = -1;
    statusText = '';
    url = '';
    redirected = false;
    _rawHeaders = [];
    bytes = new Uint8Array();

    async text() {
      return new TextDecoder().decode(this.bytes);
    }
    async arrayBuffer() {
      return this.bytes.slice().buffer;
    }
  }

  class NativeRequest extends Emitter {
    constructor(response) {
      super();
      this.response = response;
    }
    async start(url, { method, headers }, body) {
      const asked = { url, method, headers, body };
      const { error, ...answer } = await network.ask({ asked });
      if (error) throw new Error(error);
      Object.assign(this.response, { url, ...answer });
    }
    cancel() {}
  }

  return { NativeRequest, NativeResponse };
}
