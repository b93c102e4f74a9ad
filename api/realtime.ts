import { Channel, type ChannelOptions, type FrameContext, type FrameHandler } from '@/lib/channel';
import { identity } from './session';

const NOTIFICATION_CATEGORIES: unknown[] = [2, 3];

/** A frame of the fleet server; further fields depend on its type. */
export interface CloudSocketEnvelope {
  type: string;
  /** Delivery id, to be acknowledged. */
  uuid?: string;
  /** 2: operation log notice, 3: fault alarm notice. */
  category?: number;
  msg?: string;
  data?: Record<string, unknown>;
  [field: string]: unknown;
}

export type CloudMessageHandler = FrameHandler<CloudSocketEnvelope>;

let handlers: ReadonlyMap<string, CloudMessageHandler> = new Map();

/** What the frames change, by their type: the stores fill this in when they are created. */
export const provideFrameHandlers = (provided: typeof handlers) => {
  handlers = provided;
};

function acknowledge({ uuid }: CloudSocketEnvelope, { send }: FrameContext) {
  if (typeof uuid === 'string' && uuid) send({ uuid, language: identity().language });
}

/** The one websocket of a signed-in session. */
export class RealtimeWebsocket extends Channel<CloudSocketEnvelope> {
  constructor(options?: ChannelOptions) {
    super(
      {
        logName: '[ws]',
        isShared: true,
        ping: () => ({ type: 'ping', language: identity().language }),
        isPong: ({ type }) => type === 'ping',
        acknowledge,
        handle(frame, context) {
          if (NOTIFICATION_CATEGORIES.includes(frame.category)) {
            // The server counts a notice as delivered only after its second acknowledgement.
            acknowledge(frame, context);
            context.emit('notification', frame);
          }
          handlers.get(frame.type)?.execute(frame, context);
        },
      },
      options,
    );
  }
}

export const Realtime_WS = new RealtimeWebsocket();
