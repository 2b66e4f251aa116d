/*
 * Tries passwords against policies and compares the complete list of messages, including their
 * order.
 */
import { validatePassword } from './password-policy';

describe('validatePassword', () => {
  const anna = { username: 'anna', eMail: 'a@b.de' };
  const length = 'Mindestens 8 Zeichen erforderlich.';
  const digits = 'Mindestens 1 Zahl(en) erforderlich.';

  it.each([
    ['abc', { minlength: 8, digits: 1, notUsername: true }, [length, digits]],
    ['xANNA1234', { minlength: 8, digits: 1, notUsername: true }, ['Das Passwort darf nicht den Benutzernamen enthalten.']],
    ['a@b.de', { notEmail: true }, ['Das Passwort darf nicht die E-Mail-Adresse enthalten.']],
    ['A@B.de', { notEmail: true }, []],
    ['aä ', { specialChars: 2, lowercase: 1, maxlength: 3 }, []],
    [
      'aaaa',
      { uppercase: 1, specialChars: 1, maxlength: 3 },
      ['Höchstens 3 Zeichen erlaubt.', 'Mindestens 1 Großbuchstabe(n) erforderlich.', 'Mindestens 1 Sonderzeichen erforderlich.'],
    ],
    ['', { minlength: 0 }, []],
  ])('%s under %o', (password, policy, messages) => {
    expect(validatePassword(anna, password, policy)).toEqual(messages);
  });
});
