import type { IncomingMessage } from 'node:http';
import type { Simulators } from '.';
import type { Received } from './exchange';
import { ok, type Reply, refuse } from './wire';

const LOOPBACK = ['127.0.0.1', '::1', '::ffff:127.0.0.1'];

/** The switches for whoever drives the simulators from another process, below "/_sim". */
export function control(sim: Simulators, request: Received, from: IncomingMessage) {
  if (!LOOPBACK.includes(from.socket.remoteAddress ?? '')) {
    return { ...refuse(403, 'Only from this machine'), status: 403 };
  }
  const { json, query, form } = request;
  if (Object.keys(form).length > 0) return refuse(400, 'Send JSON, with its content type');
  const actions: Record<string, () => Reply> = {
    'GET /_sim/world': () => ok({ accounts: sim.accounts, verifyCode: sim.world.verifyCode }),
    'GET /_sim/received': () =>
      ok(
        sim.received.all
          .filter(({ path }) => !query.path || path === query.path)
          .map((entry) => ({
            ...entry,
            files: entry.files.map(({ bytes, ...file }) => ({ ...file, size: bytes.length })),
          })),
      ),
    'POST /_sim/answer': () => {
      sim.answer(json);
      return ok();
    },
    'POST /_sim/push': () => ok(sim.push(json.side, json.frame)),
    'POST /_sim/reset': () => {
      sim.reset(json?.scene);
      return ok();
    },
  };
  return actions[`${request.method} ${request.path}`]?.();
}
