/**
 * What people do in any browser. Each engine brings `go(address)`, `click(x, y)`, `type(text)`, `screenshot()`, `end()`, and
 * `ask((name) => document.querySelector(name).value, 'input')`, which runs in the page.
 */
import { writeFileSync } from 'node:fs';

const patience = 30_000;

export function withHands(browser) {
  const waitFor = (question, ...args) => until(() => browser.ask(question, ...args), `${question} ${args}`);

  return {
    ...browser,
    waitFor,

    /** Presses what has this name or text, as soon as that is possible; `among` is a selector. */
    async press(name, among = 'button, a, input, textarea, label, summary, [role], li, td, p') {
      const [x, y] = await waitFor(findPlace, name, among);
      await browser.click(x, y);
    },

    async logIn(person, address) {
      await browser.go(address);
      await this.press(person);
      await waitFor(() => !!sessionStorage.getItem('access_token'));
    },

    /** Stores the screen as PNG. */
    async picture(file) {
      writeFileSync(file, await browser.screenshot());
    },
  };
}

/** Runs in the page: where to press. Nothing else may lie there. */
function findPlace(name, among) {
  const namesOf = (element) => ['ariaLabel', 'innerText', 'title', 'placeholder'].map((key) => element[key]?.trim() ?? '');
  const all = [...document.querySelectorAll(among)].filter((element) => element.getClientRects().length && !element.closest(':disabled'));
  const found =
    all.find((element) => namesOf(element).includes(name)) ??
    all.findLast((element) => namesOf(element).some((text) => text.includes(name)));
  found?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  const { x, y, width, height } = found?.getBoundingClientRect() ?? {};
  const middle = [x + width / 2, y + height / 2].map(Math.round);
  return found?.contains(document.elementFromPoint(...middle)) && middle;
}

/** Asks again and again until there is an answer. */
export async function until(condition, what) {
  let reason = '';
  for (const end = Date.now() + patience; Date.now() < end; await new Promise((resolve) => setTimeout(resolve, 100))) {
    const answer = await condition().catch(({ message }) => void (reason = `: ${message}`)); // a page that is just left can't answer
    if (answer) return answer;
  }
  throw new Error(`waited in vain for ${what}${reason}`);
}
