import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';

/** For programs whose port must be known before they take it. */
export async function freePort(): Promise<number> {
  const server = createServer().listen(0);
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  await once(server, 'close');
  return port;
}
