const element = (id) => document.getElementById(id);
const infoButton = element('infoButton');
const infoPopup = element('infoPopup');

/** A terminal may stand alone when its proxy comes up late, so the page asks again by itself. */
const secondsToNextTry = 30;
const secondsToRead = 300;
let infoOpenedAt = 0;

function retry() {
  window.shellBridge?.retryCheck();
}

window.shellBridge?.onServicesCheckFailed((error) => {
  element('loader').hidden = true;
  element('text').textContent = 'Das Dadez startet noch nicht. Gleich wird es von selbst noch einmal versucht.';
  element('infoPopupText').textContent = error || 'Der Grund ist nicht bekannt.';
  infoButton.hidden = false;
  element('retry-button').hidden = false;
  setInterval(() => {
    // Whoever reads the reason is not interrupted, but may also have gone and left it open.
    if (infoPopup.hidden || Date.now() - infoOpenedAt > secondsToRead * 1000) retry();
  }, secondsToNextTry * 1000);
});

window.shellBridge?.onToggleBorder((color) => {
  document.body.style.outline = color ? `.5rem solid ${color}` : '';
  document.body.style.outlineOffset = '-.5rem';
});

element('retry-button').addEventListener('click', retry);
element('open-maintanance-button').addEventListener('click', () => window.shellBridge?.openVpnConnection());
infoButton.addEventListener('click', () => {
  infoPopup.hidden = !infoPopup.hidden;
  infoOpenedAt = Date.now();
  infoButton.setAttribute('aria-expanded', String(!infoPopup.hidden));
});
