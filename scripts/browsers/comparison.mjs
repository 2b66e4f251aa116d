/** Pixels. Letters are a little wider in one browser than in the other. */
const tolerance = 8;
const longestList = 12;
/** Milliseconds for which nothing has moved on a screen that is complete. */
const restTime = 3000;
const patience = 20_000;

/** Gives the elements of a screen that has come to rest: their names, and where each one lies. */
export async function lookAround(browser) {
  const start = Date.now();
  let restingSince = start;
  let elements = [];
  while (Date.now() < Math.min(restingSince + restTime, start + patience)) {
    const before = JSON.stringify(elements);
    elements = await browser.ask(readElements);
    if (JSON.stringify(elements) !== before) restingSince = Date.now();
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
  return elements;
}

/** What lies elsewhere than expected, is missing, or wasn't expected. */
export function differences(expected, found) {
  const places = new Map(found);
  const findings = expected.flatMap(([name, place]) => {
    const other = places.get(name);
    places.delete(name);
    if (!other) return `${name} is missing`;
    const isElsewhere = place.some((value, index) => Math.abs(value - other[index]) > tolerance);
    return isElsewhere ? `${name} lies at ${describe(other)} in place of ${describe(place)}` : [];
  });
  findings.push(...[...places.keys()].map((name) => `${name} is there, too`));
  const others = findings.length - longestList;
  return others > 0 ? [...findings.slice(0, longestList), `… and ${others} more`] : findings;
}

const describe = ([x, y, width, height]) => `${x}, ${y} (${width} × ${height})`;

/** Runs in the page: all that can be seen or pressed. */
function readElements() {
  const counts = {};
  const words = (element) =>
    [...element.childNodes]
      .filter(({ nodeType }) => nodeType === 3)
      .map(({ data }) => data.trim())
      .join(' ')
      .trim();
  return [...document.body.querySelectorAll('*')].flatMap((element) => {
    const text = words(element);
    const isThing = element.matches('button, a, input, textarea, img, canvas, video, iframe, [role]');
    if ((!text && !isThing) || element.closest('svg, style, script, [aria-live], [role=tooltip], .p-tooltip')) return [];
    const { x, y, width, height } = element.getBoundingClientRect();
    const isInSight = width > 1 && height > 1 && x < innerWidth && y < innerHeight && x + width > 0 && y + height > 0;
    if (!isInSight || !element.checkVisibility({ opacityProperty: true, visibilityProperty: true })) return [];
    const component = element.closest('[class], :not(div, span, p, button, a, input, img)')?.tagName;
    const name = `${element.tagName} in ${component} "${(element.ariaLabel || text || element.title || '').slice(0, 40)}"`.toLowerCase();
    counts[name] = (counts[name] ?? 0) + 1;
    return [[`${name}${counts[name] > 1 ? ` (${counts[name]})` : ''}`, [x, y, width, height].map(Math.round)]];
  });
}

/** Runs in the page. */
export function followErrors() {
  window.seenErrors = [];
  const note = (...what) =>
    window.seenErrors.push(
      what
        .map((each) => each?.message ?? String(each))
        .join(' ')
        .slice(0, 300),
    );
  const { error } = console;
  console.error = (...what) => {
    note(...what);
    error.apply(console, what);
  };
  addEventListener('error', (event) => note(event.message));
  addEventListener('unhandledrejection', ({ reason }) => note(reason));
}

/** Runs in the page: those since the last time. */
export function readErrors() {
  return window.seenErrors.splice(0);
}
