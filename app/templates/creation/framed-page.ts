import { isWebAddress } from '../../core/platform/http/safe-address';

/** A document that shows nothing but the page of this address. */
export function framedPage(address: string): string {
  if (!isWebAddress(address)) throw new Error(`This is no address of a web page: ${address}`);
  const frame = document.createElement('iframe');
  for (const [name, value] of Object.entries({ id: 'yt-iframe', src: address, width: '100%', height: '100%', frameborder: '0' }))
    frame.setAttribute(name, value);
  return `<!doctype html><html><body>${frame.outerHTML}</body></html>`; // written by the browser, which escapes the address
}
