import { EventEmitter } from '@/lib/emitter';
import { type CloudSocketEnvelope, cloudMessageHandlers } from './realtime-handlers';
import { identity } from './session';

const RECONNECT_DELAY_MS = 3000;
const NOTIFICATION_CATEGORIES: unknown[] = [2, 3];

type Timer = ReturnType<typeof setTimeout>;

const isOpen = (socket: WebSocket) => socket.readyState === WebSocket.OPEN;

/**
 * Pings the server, whose answer starts the next round. A missing answer ends the pings and
 * leaves the connection alone.
 */
export class HeartBeat {
  pingTimer: Timer | null = null;
  pongTimer: Timer | null = null;

  constructor(
    readonly intervalMs = 5000,
    readonly timeoutMs = 5000,
  ) {}

  get pingPayload() {
    return JSON.stringify({ type: 'ping', language: identity().language });
  }

  start(socket: WebSocket) {
    this.reset();
    this.pingTimer = setTimeout(() => {
      this.pingTimer = null;
      if (!isOpen(socket)) return;
      socket.send(this.pingPayload);
      this.pongTimer = setTimeout(() => this.reset(), this.timeoutMs);
    }, this.intervalMs);
  }

  ack(socket: WebSocket) {
    this.start(socket);
  }

  reset() {
    if (this.pingTimer) clearTimeout(this.pingTimer);
    if (this.pongTimer) clearTimeout(this.pongTimer);
    this.pingTimer = null;
    this.pongTimer = null;
  }
}

const textOf = (data: unknown) =>
  data instanceof ArrayBuffer || ArrayBuffer.isView(data) ? new TextDecoder().decode(data) : data;

/** The frame as a copy of its own, or null for what is none. */
function readFrame(data: unknown): CloudSocketEnvelope | null {
  try {
    const text = textOf(data);
    const frame = typeof text === 'string' ? JSON.parse(text) : text;
    return typeof frame?.type === 'string' ? { ...frame } : null;
  } catch {
    return null;
  }
}

/**
 * The one websocket of a signed-in session. It reopens by itself after every close that the app
 * did not ask for, and passes what the server pushes on as events and store updates.
 */
export class RealtimeWebsocket extends EventEmitter {
  websocket: WebSocket | null = null;
  reconnectTimer: Timer | null = null;
  manualClosed = false;
  currentServerAddr = '';
  readonly heartBeat = new HeartBeat();
  readonly reconnectDelayMs: number;

  constructor(options: { reconnectDelayMs?: number } = {}) {
    super();
    this.reconnectDelayMs = options.reconnectDelayMs ?? RECONNECT_DELAY_MS;
  }

  get connected() {
    return this.websocket !== null && isOpen(this.websocket);
  }

  /** Bytes queued for sending; null without a connection or where the platform can't tell. */
  get bufferedAmount() {
    const amount: unknown = this.websocket?.bufferedAmount;
    return typeof amount === 'number' ? amount : null;
  }

  /** Without an address: the last one again. */
  connect(url?: string) {
    const address = url || this.currentServerAddr;
    if (!address) {
      this.emit('missing-url');
      return;
    }
    this.manualClosed = false;
    this.clearReconnectTimer();
    const held = this.websocket;
    if (held && address === this.currentServerAddr && held.readyState <= WebSocket.OPEN) return;
    this.dropConnection();
    this.currentServerAddr = address;
    this.open(address);
  }

  /** Closes for now: a later `connect()` reopens the same address. */
  disconnect() {
    this.manualClosed = true;
    this.clearReconnectTimer();
    this.dropConnection();
  }

  /** Closes at the end of a session, whose address (it holds the token) is forgotten. */
  end() {
    this.disconnect();
    this.currentServerAddr = '';
  }

  send(frame: Record<string, unknown>) {
    if (this.websocket && isOpen(this.websocket)) this.websocket.send(JSON.stringify(frame));
  }

  sendUUid(uuid: string) {
    if (uuid) this.send({ uuid, language: identity().language });
  }

  scheduleReconnect() {
    if (this.manualClosed || !this.currentServerAddr || this.reconnectTimer) return;
    this.reconnectTimer = setTimeout(() => {
      this.reconnectTimer = null;
      this.connect(this.currentServerAddr);
    }, this.reconnectDelayMs);
  }

  clearReconnectTimer() {
    if (this.reconnectTimer) clearTimeout(this.reconnectTimer);
    this.reconnectTimer = null;
  }

  private open(address: string) {
    try {
      const socket = new WebSocket(address);
      socket.binaryType = 'arraybuffer';
      socket.onopen = () => {
        this.heartBeat.start(socket);
        this.emit('open');
      };
      socket.onmessage = (event) => this.receive(event.data);
      socket.onerror = (event) => this.emit('error', event);
      socket.onclose = (event) => {
        this.heartBeat.reset();
        this.websocket = null;
        this.emit('close', event);
        this.scheduleReconnect();
      };
      this.websocket = socket;
    } catch (error) {
      this.emit('error', error);
      this.scheduleReconnect();
    }
  }

  /** Its handlers go first, so that nothing of an old connection reaches the app. */
  private dropConnection() {
    const socket = this.websocket;
    this.heartBeat.reset();
    this.websocket = null;
    if (!socket) return;
    socket.onopen = socket.onmessage = socket.onerror = socket.onclose = null;
    try {
      socket.close();
    } catch {
      // It was closing already.
    }
  }

  private receive(data: unknown) {
    const frame = readFrame(data);
    if (!frame) return;
    try {
      if (typeof frame.uuid === 'string') this.sendUUid(frame.uuid);
      if (frame.type === 'ping') {
        if (this.websocket) this.heartBeat.ack(this.websocket);
        return;
      }
      if (NOTIFICATION_CATEGORIES.includes(frame.category)) {
        // The server counts a notice as delivered only after its second acknowledgement.
        if (typeof frame.uuid === 'string') this.sendUUid(frame.uuid);
        this.emit('notification', frame);
      }
      cloudMessageHandlers.get(frame.type)?.execute(frame, {
        emit: (event, ...args) => this.emit(event, ...args),
      });
    } catch (error) {
      console.warn('[ws] 处理消息时发生异常:', error);
    }
  }
}

export const Realtime_WS = new RealtimeWebsocket();
