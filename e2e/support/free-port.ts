import { once } from 'node:events';
import { type AddressInfo, type Socket, connect, createServer } from 'node:net';

/**
 * For programs whose port must be known before they take it, also again after a while. Nobody else gets it meanwhile: the
 * system gives away no port that still has a connection, and this one stays open as long as the tests' process runs.
 */
export async function freePort(): Promise<number> {
  const server = createServer().listen(0);
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  connect(port).unref();
  const [connection] = (await once(server, 'connection')) as [Socket];
  connection.unref();
  server.close();
  return port;
}
