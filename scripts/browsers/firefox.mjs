/** Firefox without a window, driven by the protocol that it brings for this: "length:[type, id, command or error, value]". */
import { readFileSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import path from 'node:path';
import { until } from './hands.mjs';
import { Programs } from './programs.mjs';
import { useWebDriver } from './webdriver.mjs';

const preferences = {
  'marionette.port': 0, // any free one, which it writes into its folder
  'intl.accept_languages': 'de-DE,de',
  'browser.shell.checkDefaultBrowser': false,
  'datareporting.policy.dataSubmissionEnabled': false,
};

export async function startFirefox(size) {
  const programs = new Programs();
  // JSON.stringify writes numbers bare and strings in quotes, as in user_pref("marionette.port",
  // 0);
  const lines = Object.entries(preferences).map(([name, value]) => `user_pref("${name}", ${JSON.stringify(value)});\n`);
  // Has to be written before the start, since Firefox reads user.js when it opens the profile.
  writeFileSync(path.join(programs.folder, 'user.js'), lines.join(''));
  programs.start('firefox-esr', ['--headless', '--marionette', '--profile', programs.folder, 'about:blank']);
  // As long as the file is missing, reading throws; while it is empty, Number gives 0. `until`
  // takes both as no answer yet and tries again.
  const port = await until(async () => Number(readFileSync(path.join(programs.folder, 'MarionetteActivePort'), 'utf8')), 'Firefox');
  const send = listen(connect(port, '127.0.0.1'));
  // The other commands need a session, so this one comes first.
  await send('NewSession', {});
  return useWebDriver(send, size, async () => programs.end());
}

function listen(socket) {
  // Commands that have no answer yet, by id. Answers are matched by this id and not by their
  // order.
  const waiting = new Map();
  let lastId = 0;
  let received = Buffer.alloc(0);
  socket.on('data', (data) => {
    // A chunk may end within a message or hold several, so the rest is kept as bytes and the loop
    // takes out whatever is complete.
    received = Buffer.concat([received, data]);
    for (;;) {
      // For "5:[1,2]" start is 2 and end is 7. Without a colon indexOf gives -1, start becomes 0,
      // and the loop waits for more data.
      const start = received.indexOf(':') + 1;
      const end = start + Number(received.subarray(0, start - 1));
      if (!start || received.length < end) return;
      const message = JSON.parse(received.subarray(start, end));
      received = received.subarray(end);
      if (!Array.isArray(message)) continue; // it says hello
      const [, id, error, value] = message;
      const { resolve, reject } = waiting.get(id) ?? {};
      waiting.delete(id);
      if (error) reject?.(new Error(`${error.error}: ${error.message}`));
      else resolve?.(value && 'value' in value ? value.value : value);
    }
  });
  socket.on('error', () => undefined); // it has ended
  return (command, parameters) =>
    new Promise((resolve, reject) => {
      const id = ++lastId;
      waiting.set(id, { resolve, reject });
      const message = JSON.stringify([0, id, `WebDriver:${command}`, parameters]);
      // The length counts bytes, not characters: "ü" counts as two.
      socket.write(`${Buffer.byteLength(message)}:${message}`);
    });
}
