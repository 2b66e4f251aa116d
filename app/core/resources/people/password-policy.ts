/*
 * Checks a password against a policy and gives messages in German for people to read. Broken rules
 * and mere warnings come from separate functions, so a caller can refuse the former and only show
 * the latter.
 */
import type { UserInfo } from '../../../model/users/user-info';

/** What a password needs; 0 or absent: nothing. */
export interface PasswordPolicy {
  minlength?: number;
  maxlength?: number;
  digits?: number;
  lowercase?: number;
  uppercase?: number;
  /**
   * Anything but A to Z, a to z and 0 to 9 counts, so umlauts and spaces do too.
   */
  specialChars?: number;
  notEmail?: boolean;
  notUsername?: boolean;
}

/**
 * Where the address is null or absent, the rule about it is skipped.
 */
type Person = Pick<UserInfo, 'username'> & { eMail?: string | null };

/** What is wrong with the password; an empty list means that it will do. */
export function validatePassword(user: Person, password: string, policy: PasswordPolicy): string[] {
  const { minlength, maxlength, digits, lowercase, uppercase, specialChars } = policy;
  // The patterns need their `g` flag, or `match` would not count beyond the first hit. No hit
  // gives null, counted as 0; an absent limit is 0 as well, and 0 < 0 is not broken.
  const lacks = (characters: RegExp, wanted = 0) => (password.match(characters)?.length ?? 0) < wanted;
  // Messages are made for absent limits too, with `undefined` in the text, but the filter below
  // drops them.
  const rules: [isBroken: boolean, message: string][] = [
    [!!minlength && password.length < minlength, `Mindestens ${minlength} Zeichen erforderlich.`],
    [!!maxlength && password.length > maxlength, `Höchstens ${maxlength} Zeichen erlaubt.`],
    [lacks(/[0-9]/g, digits), `Mindestens ${digits} Zahl(en) erforderlich.`],
    [lacks(/[a-z]/g, lowercase), `Mindestens ${lowercase} Kleinbuchstabe(n) erforderlich.`],
    [lacks(/[A-Z]/g, uppercase), `Mindestens ${uppercase} Großbuchstabe(n) erforderlich.`],
    [lacks(/[^A-Za-z0-9]/g, specialChars), `Mindestens ${specialChars} Sonderzeichen erforderlich.`],
    [!!policy.notEmail && !!user.eMail && password.includes(user.eMail), 'Das Passwort darf nicht die E-Mail-Adresse enthalten.'],
    [
      !!policy.notUsername && !!user.username && password.toLowerCase().includes(user.username.toLowerCase()),
      'Das Passwort darf nicht den Benutzernamen enthalten.',
    ],
  ];
  return rules.filter(([isBroken]) => isBroken).map(([, message]) => message);
}

/** What is odd about the password, though it may be used. */
export function getPasswordWarnings(password: string): string[] {
  return password.endsWith(' ') ? ['Das Passwort endet mit einem Leerzeichen!'] : [];
}
