const element = (id) => document.getElementById(id);
const infoButton = element('infoButton');
const infoPopup = element('infoPopup');

/** A terminal may stand alone when its proxy comes up late, so the page asks again by itself. */
const secondsToNextTry = 30;
/** Session storage: the reason is open. Each try loads the page anew, and must not take it from whoever reads it. */
const infoIsOpen = 'infoIsOpen';
/** A VPN that can't be opened fails by then (milliseconds). */
const vpnTime = 15_000;
let vpnAskedAt = -Infinity;

function retry() {
  window.shellBridge?.retryCheck();
}

function showInfo(isOpen) {
  infoPopup.hidden = !isOpen;
  infoButton.setAttribute('aria-expanded', String(isOpen));
}

window.shellBridge?.onServicesCheckFailed((error) => {
  element('loader').hidden = true;
  element('text').textContent = 'Das Dadez startet noch nicht. Gleich wird es von selbst noch einmal versucht.';
  element('infoPopupText').textContent = error || 'Der Grund ist nicht bekannt.';
  infoButton.hidden = false;
  element('retry-button').hidden = false;
  showInfo(!!sessionStorage.getItem(infoIsOpen));
  setInterval(retry, secondsToNextTry * 1000);
});

window.shellBridge?.onToggleBorder((color) => {
  document.body.style.outline = color ? `.5rem solid ${color}` : '';
  document.body.style.outlineOffset = '-.5rem';
  if (!color && performance.now() - vpnAskedAt < vpnTime) {
    element('infoPopupText').textContent = 'Die Fernwartung konnte nicht geöffnet werden.';
  }
});

element('retry-button').addEventListener('click', retry);
element('open-maintanance-button').addEventListener('click', () => {
  vpnAskedAt = performance.now();
  window.shellBridge?.openVpnConnection();
});
infoButton.addEventListener('click', () => {
  showInfo(infoPopup.hidden);
  if (infoPopup.hidden) sessionStorage.removeItem(infoIsOpen);
  else sessionStorage.setItem(infoIsOpen, '1');
});
