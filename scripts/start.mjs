/** `npm start`: installs what is missing, builds what has changed, starts the local back end. */
import { connect } from 'node:net';
import { ensureReady } from './build.mjs';
import { ensureInstalled, fail, run } from './support.mjs';

const port = Number(process.env.PORT ?? 4200);
if (!Number.isInteger(port) || port < 1 || port > 65535) fail(`PORT=${process.env.PORT} ist keine Portnummer (1 bis 65535).`);

// Asked first: nobody should wait for a build and then read this.
if (await isTaken(port)) {
  fail(
    `Port ${port} ist schon belegt. Vielleicht läuft Dadez bereits: http://localhost:${port}\n` +
      `Sonst einen anderen Port wählen, zum Beispiel:  ${withPort(port + 1)}`,
  );
}
ensureInstalled();
await ensureReady();
const { code } = await run(process.execPath, ['--import', 'tsx', 'backend/main.ts'], { env: { PORT: String(port) } });
process.exit(code);

function isTaken(number) {
  const answers = ['127.0.0.1', '::1'].map(
    (host) =>
      new Promise((resolve) => {
        const socket = connect({ port: number, host });
        const end = (taken) => {
          socket.destroy();
          resolve(taken);
        };
        socket.once('connect', () => end(true)).once('error', () => end(false));
      }),
  );
  return Promise.all(answers).then((taken) => taken.includes(true));
}

function withPort(number) {
  return process.platform === 'win32' ? `set PORT=${number} && npm start` : `PORT=${number} npm start`;
}
