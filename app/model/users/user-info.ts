/** How the name of a person is written on a card or tile. */
export type NameFormat =
  | 'firstName'
  | 'lastName'
  | 'firstName lastName'
  | 'lastName, firstName'
  | 'firstName lastNameLetter'
  | 'firstNameLetter lastName'
  | 'custom';

/** A person who uses the system. */
export interface UserInfo {
  /** Empty for somebody who isn't stored yet. */
  readonly id: string;
  readonly username: string;
  readonly firstName: string;
  readonly lastName: string;
  /** File id of the avatar. */
  readonly picturePath: string | null;
  /** Seconds without input until the automatic logout. */
  readonly timeOut: number;
  /** Seconds without input until the board returns to the home board. */
  readonly rootGridRedirectTimeOut: number;
  /** Id in an outside directory of people. */
  readonly externalId?: string | null;
}

export function formatNameAs(
  { firstName, lastName }: Pick<UserInfo, 'firstName' | 'lastName'>,
  format: string,
  custom = '',
): string | undefined {
  const names: Record<NameFormat, string> = {
    firstName,
    lastName,
    'firstName lastName': `${firstName} ${lastName}`,
    'lastName, firstName': `${lastName}, ${firstName}`,
    'firstName lastNameLetter': `${firstName} ${lastName.charAt(0)}.`,
    'firstNameLetter lastName': `${firstName.charAt(0)}. ${lastName}`,
    custom,
  };
  return Object.hasOwn(names, format) ? names[format as NameFormat] : undefined;
}
