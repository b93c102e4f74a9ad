/*
 * Starts both simulators from the command line and prints their ports and accounts. The first
 * argument is the host to listen on.
 */
import { type Account, startSimulators } from '.';

const host = process.argv[2] ?? '127.0.0.1';

startSimulators({ host }).then(
  ({ accounts, fleet, robot }) => {
    const list = (all: Account[]) => all.map((a) => `${a.name} / ${a.password}`).join(', ');
    console.log(
      `Fleet server at ${host} (port ${fleet.port}): sign in as ${list(accounts.fleet)}\n` +
        `Robot at ${host} (ports ${robot.httpPort}, ${robot.socketPort}): sign in as ${list([accounts.robot])}`,
    );
  },
  (error) => {
    console.error(
      error.code === 'EADDRINUSE'
        ? `Port ${error.port} is taken: end the program that uses it, then start again.`
        : `The simulators could not start: ${error.message}`,
    );
    // Sets the code without cutting off the output; the process ends by itself because the clock
    // and servers are already stopped.
    process.exitCode = 1;
  },
);
