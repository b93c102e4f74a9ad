import { Channel, type ChannelOptions, type FrameHandler } from '@/lib/channel';
import { robotLink } from './session';

/** A frame of the robot; further fields depend on its type. */
export interface LocalSocketEnvelope {
  type: string;
  content?: unknown;
  msg?: string;
  /** The frame as it came. */
  raw: Record<string, unknown>;
  /** The phone's clock in ms. */
  receivedAt: number;
  [field: string]: unknown;
}

export type LocalMessageHandler = FrameHandler<LocalSocketEnvelope>;

let handlers: ReadonlyMap<string, LocalMessageHandler> = new Map();

/** What the frames change, by their type: the robot's stores fill this in when they are created. */
export const provideFrameHandlers = (provided: typeof handlers) => {
  handlers = provided;
};

/** The one websocket to the robot. */
export class RealtimeWebsocket extends Channel<LocalSocketEnvelope> {
  constructor(options?: ChannelOptions) {
    super(
      {
        logName: '[ws-locale]',
        address: () => robotLink().baseWebsocketUrl(),
        ping: () => ({ type: 'HEARTBEAT', msg: 'PING' }),
        isPong: ({ type, msg }) => type === 'HEARTBEAT' && msg === 'PONG',
        handle: (frame, context) =>
          handlers
            .get(frame.type)
            ?.execute({ ...frame, raw: frame, receivedAt: Date.now() }, context),
      },
      options,
    );
  }
}

export const Realtime_WS = new RealtimeWebsocket();
