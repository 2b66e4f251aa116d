/*
 * Takes two built-in functions away and checks that the replacements work.
 */
import { replaceMembers } from './testing/replace-members';

it('gives older browsers what they lack', async () => {
  replaceMembers(URL, { canParse: undefined });
  replaceMembers(AbortSignal, { any: undefined });
  // Imported only now: a static import would run before the members are removed, and `??=` would
  // then keep the built-in ones.
  await import('./older-browsers');
  expect([URL.canParse('/menu'), URL.canParse('/menu', 'https://example.org'), URL.canParse('https://example.org')]).toEqual([
    false,
    true,
    true,
  ]);
  const [one, other] = [new AbortController(), new AbortController()];
  const any = AbortSignal.any([one.signal, other.signal]);
  expect(any.aborted).toBe(false);
  other.abort('left');
  one.abort('late');
  // The first abort decides; the later one changes nothing.
  expect(any.reason).toBe('left');
  // A signal that was aborted before the call counts at once.
  expect(AbortSignal.any([new AbortController().signal, one.signal]).reason).toBe('late');
});
