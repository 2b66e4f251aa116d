/** WebKit, the engine of Safari, on a screen that nobody sees. */
import { once } from 'node:events';
import { createServer } from 'node:net';
import { until } from './hands.mjs';
import { Programs } from './programs.mjs';
import { useWebDriver } from './webdriver.mjs';

/**
 * Method and address of each command, relative to the session. A command has to be listed here
 * before `send` can use it.
 */
const commands = {
  Navigate: ['POST', '/url'],
  ExecuteScript: ['POST', '/execute/sync'],
  PerformActions: ['POST', '/actions'],
  SetWindowRect: ['POST', '/window/rect'],
  TakeScreenshot: ['GET', '/screenshot'],
};

export async function startWebKit(size) {
  const programs = new Programs();
  // With -displayfd 1, Xvfb picks a free display itself and writes its number to its standard
  // output.
  const screen = programs.start('Xvfb', ['-displayfd', '1', '-screen', '0', '3000x3000x24']);
  // Waiting for the number also makes sure that the screen exists before the driver is started on
  // it.
  const [display] = await once(screen.stdout, 'data');
  const port = await freePort();
  programs.start('WebKitWebDriver', [`--port=${port}`], {
    DISPLAY: `:${String(display).trim()}`,
    GDK_BACKEND: 'x11',
    LIBGL_ALWAYS_SOFTWARE: '1',
    ...(process.getuid?.() === 0 && { WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1' }), // root can't start it otherwise
  });

  const request = async (method, address, body) => {
    const answer = await fetch(`http://127.0.0.1:${port}${address}`, {
      method,
      body: method === 'POST' ? JSON.stringify(body) : undefined,
    });
    // Results and errors both come wrapped in `value`, so it is unpacked before the status is
    // checked.
    const { value } = await answer.json();
    if (!answer.ok) throw new Error(`${value.error}: ${value.message}`);
    return value;
  };
  // Until the driver listens, fetch rejects, and `until` asks again.
  await until(() => request('GET', '/status'), 'WebKitWebDriver');
  const { sessionId } = await request('POST', '/session', { capabilities: {} });
  const send = (command, parameters) => {
    const [method, address] = commands[command];
    return request(method, `/session/${sessionId}${address}`, parameters);
  };
  return useWebDriver(send, size, async () => {
    // A session that can't be closed any more must not keep the programs from being ended.
    await request('DELETE', `/session/${sessionId}`).catch(() => undefined);
    programs.end();
  });
}

async function freePort() {
  // Port 0 lets the system choose a free one.
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address();
  server.close();
  // The port has to be released before the driver can listen on it.
  await once(server, 'close');
  return port;
}
