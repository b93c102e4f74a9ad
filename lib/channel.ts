import { EventEmitter } from './emitter';
import { readJson } from './json';

const RECONNECT_DELAY_MS = 3000;
/** How often the delay doubles at most. */
const MOST_DOUBLINGS = 5;
const PING_DELAY_MS = 5000;
/** A connection on which nothing has arrived for so long is lost, if a ping went out meanwhile. */
const SILENCE_MS = 15_000;
/** The least that the answer to a ping may take. */
const ANSWER_MS = 5000;

type Timer = ReturnType<typeof setTimeout>;

/** What both backends push: further fields depend on the type. */
export interface SocketFrame {
  type: string;
}

/** What a channel offers to those who take in its frames. */
export interface FrameContext {
  emit(event: string, ...args: unknown[]): void;
  send(frame: object): void;
}

/** What the frames of one type do. */
export interface FrameHandler<Frame extends SocketFrame> {
  execute(frame: Frame, context: FrameContext): void;
}

/** What one backend's channel does not share with another's. */
interface ChannelBackend<Frame extends SocketFrame> {
  /** Begins the channel's warnings: "[ws]". */
  logName: string;
  /** Where `connect()` leads; undefined: to the last address. */
  address?(): string | undefined;
  /**
   * Thousands of phones lose it in the same instant. They come back one by one, and the longer it
   * lets nobody in, the more rarely they ask.
   */
  isShared?: boolean;
  ping(): object;
  isPong(frame: Frame): boolean;
  /** Comes first for every frame, a pong too. */
  acknowledge?(frame: Frame, context: FrameContext): void;
  handle(frame: Frame, context: FrameContext): void;
}

const textOf = (data: unknown) =>
  data instanceof ArrayBuffer || ArrayBuffer.isView(data) ? new TextDecoder().decode(data) : data;

/** Null for what is no frame. */
function readFrame<Frame extends SocketFrame>(data: unknown): Frame | null {
  try {
    const text = textOf(data);
    const frame = typeof text === 'string' ? readJson(text) : text;
    return typeof frame?.type === 'string' ? frame : null;
  } catch {
    return null;
  }
}

export interface ChannelOptions {
  reconnectDelayMs?: number;
  /** From the opening, or the last answer to a ping, to the next ping. */
  pingDelayMs?: number;
}

/**
 * One websocket to a backend. It reopens by itself after every close that the app did not ask
 * for, and passes what the backend pushes on as events and store updates.
 *
 * Events: "open", "closing" (the app lets go of an open connection: the last chance to send),
 * "close" (it was lost; after "closing" when that was for its silence), "error", "missing-url", and
 * those of the frames.
 */
export class Channel<Frame extends SocketFrame> extends EventEmitter {
  websocket: WebSocket | null = null;
  currentServerAddr = '';
  /** Grows with each end of a connection: since then frames may have been missed. */
  gaps = 0;
  private reconnectTimer: Timer | undefined;
  /** To reopen it, since the last frame. */
  private attempts = 0;
  /** Of those who need it soon: how often the delay may double. */
  private readonly limits = new Set<{ doublings: number }>();
  private pingTimer: Timer | undefined;
  /** Runs while a sign of life is due: the opening, or any frame after a ping. */
  private silenceTimer: Timer | undefined;
  /** When the last one came. */
  private heardAt = 0;
  /** When the first ping after that went out. */
  private askedAt: number | undefined;
  private readonly context: FrameContext = {
    emit: (event, ...args) => this.emit(event, ...args),
    send: (frame) => this.send(frame),
  };

  constructor(
    private readonly backend: ChannelBackend<Frame>,
    private readonly options: ChannelOptions = {},
  ) {
    super();
  }

  get connected() {
    return this.websocket !== null && this.websocket.readyState === WebSocket.OPEN;
  }

  /** Bytes queued for sending; null without a connection or where the platform can't tell. */
  get bufferedAmount() {
    const amount: unknown = this.websocket?.bufferedAmount;
    return typeof amount === 'number' ? amount : null;
  }

  /** For how long pings have gone out in vain, in ms. */
  get unansweredMs() {
    return this.askedAt === undefined ? 0 : performance.now() - this.askedAt;
  }

  connect(url?: string) {
    const address = url || (this.backend.address?.() ?? this.currentServerAddr);
    if (!address) {
      this.emit('missing-url');
      return;
    }
    this.stopWaiting();
    const held = this.websocket;
    if (held && address === this.currentServerAddr && held.readyState <= WebSocket.OPEN) return;
    this.dropConnection();
    this.currentServerAddr = address;
    this.open(address);
  }

  /** Closes for now: a later `connect()` reopens the same address. */
  disconnect() {
    this.stopWaiting();
    this.attempts = 0;
    this.dropConnection();
  }

  /** Closes at the end of a session, whose address (it may hold the token) is forgotten. */
  end() {
    this.disconnect();
    this.currentServerAddr = '';
  }

  /** Dropped without a sign while the connection is not open. */
  send(frame: object) {
    if (this.connected) this.websocket?.send(JSON.stringify(frame));
  }

  /**
   * For whoever comes back to the app, or to a network: while a phone sleeps, lines die without a
   * sign, and neither timers nor its clock run.
   */
  wake() {
    this.heardAt = Number.NEGATIVE_INFINITY;
    this.attempts = 0;
    if (this.reconnectTimer !== undefined) this.scheduleReconnect();
    this.ask();
  }

  /** For whoever needs it soon: until the undo, the delay doubles at most so often. */
  hurry(doublings: number): () => void {
    const limit = { doublings };
    this.limits.add(limit);
    if (!this.connected) this.wake();
    return () => this.limits.delete(limit);
  }

  /** Finds out whether an open connection still leads anywhere. */
  ask() {
    if (!this.connected) return;
    clearTimeout(this.pingTimer);
    this.askedAt ??= performance.now();
    this.send(this.backend.ping());
    this.awaitSign();
  }

  private stopWaiting() {
    clearTimeout(this.reconnectTimer);
    this.reconnectTimer = undefined;
  }

  private scheduleReconnect() {
    const { reconnectDelayMs: delay = RECONNECT_DELAY_MS } = this.options;
    const limits = [...this.limits].map(({ doublings }) => doublings);
    const doublings = Math.min(this.attempts++, MOST_DOUBLINGS, ...limits);
    const factor = 2 ** doublings * (0.5 + Math.random());
    this.stopWaiting();
    this.reconnectTimer = setTimeout(
      () => this.connect(this.currentServerAddr),
      this.backend.isShared ? delay * factor : delay,
    );
  }

  /**
   * Each answer starts the next round. Without one the pings end, and the connection stays as long
   * as frames come.
   */
  private schedulePing() {
    this.stopTimers();
    this.pingTimer = setTimeout(() => this.ask(), this.options.pingDelayMs ?? PING_DELAY_MS);
  }

  /** A phone's own socket may notice a dead line only after a quarter of an hour. */
  private awaitSign() {
    clearTimeout(this.silenceTimer);
    const left = SILENCE_MS - (performance.now() - this.heardAt);
    this.silenceTimer = setTimeout(() => this.lose(), Math.max(left, ANSWER_MS));
  }

  private stopTimers() {
    clearTimeout(this.pingTimer);
    clearTimeout(this.silenceTimer);
    this.silenceTimer = undefined;
  }

  private open(address: string) {
    try {
      const socket = new WebSocket(address);
      socket.binaryType = 'arraybuffer';
      socket.onopen = () => {
        this.heardAt = performance.now();
        this.schedulePing();
        this.emit('open');
      };
      socket.onmessage = (event) => {
        this.heardAt = performance.now();
        this.askedAt = undefined;
        this.attempts = 0;
        if (this.silenceTimer !== undefined) this.awaitSign();
        this.receive(event.data);
      };
      socket.onerror = (event) => this.emit('error', event);
      socket.onclose = (event) => this.lose(event);
      this.websocket = socket;
      this.heardAt = performance.now();
      this.awaitSign();
    } catch (error) {
      this.scheduleReconnect();
      this.emit('error', error);
    }
  }

  private lose(event?: CloseEvent) {
    this.dropConnection();
    this.scheduleReconnect();
    this.emit('close', event);
  }

  /** Its handlers go first, so that nothing of an old connection reaches the app. */
  private dropConnection() {
    if (this.connected) this.emit('closing');
    this.gaps++;
    this.stopTimers();
    this.askedAt = undefined;
    const socket = this.websocket;
    this.websocket = null;
    if (!socket) return;
    socket.onmessage = socket.onerror = socket.onclose = null;
    // Android ignores a close during the handshake.
    socket.onopen = () => socket.close();
    socket.close();
  }

  private receive(data: unknown) {
    const frame = readFrame<Frame>(data);
    if (!frame) return;
    try {
      this.backend.acknowledge?.(frame, this.context);
      if (!this.backend.isPong(frame)) this.backend.handle(frame, this.context);
      else this.schedulePing();
    } catch (error) {
      console.warn(`${this.backend.logName} handling a frame failed:`, error);
    }
  }
}
