import { startSimulators } from '.';

startSimulators().then(
  ({ fleet, robot }) =>
    console.log(
      `Simulators ready: fleet server on port ${fleet.port}, robot on ports ${robot.httpPort} and ${robot.socketPort}`,
    ),
  (error) => {
    console.error(
      error.code === 'EADDRINUSE'
        ? `Port ${error.port} is taken: end the program that uses it, then start again.`
        : `The simulators could not start: ${error.message}`,
    );
    process.exitCode = 1;
  },
);
