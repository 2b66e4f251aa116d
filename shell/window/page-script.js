/**
 * Runs before every document of the window, embedded sites included; `ownOrigin` is that of the shell's pages.
 * Plain JavaScript, since its text goes to the browser as it stands.
 */
(ownOrigin) => {
  const send = globalThis.__dadezShell;
  delete globalThis.__dadezShell;

  // A site's service worker would answer past the shell, with the ban on frames that the shell lifts.
  delete Navigator.prototype.serviceWorker;

  // Nothing may open beside the kiosk window or start another program: nobody at a terminal could get rid of it.
  window.open = () => null;
  addEventListener('contextmenu', (event) => event.preventDefault(), true);
  const worksOnBrowser = ({ key = '', ctrlKey, metaKey, altKey, shiftKey }) => {
    if (/^F\d+$/.test(key)) return key !== 'F5';
    if (altKey) return false; // with "Ctrl" it is "AltGr", which writes letters
    if (!ctrlKey && !metaKey) return shiftKey && key === 'Escape';
    const isForText = shiftKey ? /^[vz]$/i.test(key) : /^[abcirvxyz]$/i.test(key);
    return !isForText && (key.length === 1 || ['Delete', 'Tab'].includes(key));
  };
  addEventListener('keydown', (event) => worksOnBrowser(event) && event.preventDefault(), true);
  // It would enlarge all boards for good.
  addEventListener('wheel', (event) => event.ctrlKey && event.preventDefault(), { capture: true, passive: false });
  addEventListener(
    'click',
    (event) => {
      const link = event.composedPath().find((node) => node.protocol && node.href);
      if (link && !['http:', 'https:', 'blob:', 'data:', 'javascript:'].includes(link.protocol)) event.preventDefault();
    },
    true,
  );

  if (!send || window !== top || !location.href.startsWith(`${ownOrigin}/`)) return;

  const ask = (request, ...values) => send(JSON.stringify([request, ...values]));
  const listen = (notice, callback) => {
    addEventListener(`shell:${notice}`, (event) => callback(event.detail.payload));
  };
  const asText = (value) => {
    if (typeof value === 'string') return value;
    if (value instanceof Error) return value.stack ?? String(value);
    try {
      return JSON.stringify(value) ?? String(value);
    } catch {
      return String(value);
    }
  };
  const writer =
    (level) =>
    (...values) =>
      ask('log', level, ...values.map(asText));

  const offer = (name, functions) => {
    Object.defineProperty(window, name, { value: Object.freeze(functions), enumerable: true });
  };
  offer('shellBridge', {
    retryCheck: () => ask('retry-check'),
    onServicesCheckFailed: (callback) => listen('services-check-failed', callback),
    quitApp: () => ask('quit-app'),
    startVisit: () => ask('start-visit'),
    openVpnConnection: () => ask('set-vpn-state', true),
    closeVpnConnection: () => ask('set-vpn-state', false),
    onToggleBorder: (callback) => {
      listen('toggle-border', callback);
      ask('ask-border');
    },
    restrictFrame: (frameName, url, restrictionType, whitelist) => ask('restrict-frame', frameName, url, restrictionType, whitelist),
  });
  offer('logger', Object.fromEntries(['log', 'info', 'warn', 'error', 'debug'].map((level) => [level, writer(level)])));
};
