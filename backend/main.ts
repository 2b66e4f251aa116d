/** The local back end as a program of its own. `npm start` runs it after installing and building. */
import { Boards } from './boards/boards';
import { speakHomeBoard } from './media/speech';
import { startBackend } from './server';
import { Refusal } from './store/refusal';

const { PORT = '4200', DATA_FOLDER = '.data', OTHER_ORIGINS, TERMINAL_PIN } = process.env;

const otherOrigins = OTHER_ORIGINS?.split(',');
const backend = await startBackend({
  port: Number(PORT),
  dataFolder: DATA_FOLDER,
  terminalPin: TERMINAL_PIN,
  otherOrigins,
}).catch((error: NodeJS.ErrnoException) => {
  if (error.code === 'EADDRINUSE') console.error(`\nPort ${PORT} ist schon belegt. Einen anderen wählt die Umgebungsvariable PORT.\n`);
  else console.error(error instanceof Refusal ? error.message : error);
  process.exit(1);
});
new Boards(backend.store).panelDigests.all(); // reads them: in a large organisation the first to ask for names would wait
console.log(`\nDadez läuft. Bitte im Browser öffnen:\n\n  ${otherOrigins?.[0] ?? backend.address}\n\nBeenden mit Strg+C.\n`);
speakHomeBoard(backend.store).catch((error: unknown) => console.error('Die Tasten sprechen erst bei der ersten Berührung:', error));

for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => void backend.close());
