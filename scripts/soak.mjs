/** `npm run soak [minutes]`: lets a terminal be touched for so long, or until it is stopped, and prints what it needs. */
import { ensureInstalled, run } from './support.mjs';

ensureInstalled();
const [minutes = ''] = process.argv.slice(2);
const options = typeof WebSocket === 'undefined' ? '--experimental-websocket' : ''; // Node has it by default since version 22
const { code } = await run('npx', ['playwright', 'test', '--config', 'e2e/soak'], {
  env: { SOAK_MINUTES: minutes, NODE_OPTIONS: `${process.env.NODE_OPTIONS ?? ''} ${options}` },
});
process.exit(code);
