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
export class UserInfo {
  constructor(
    /** Empty for somebody who isn't stored yet. */
    public id: string,
    public username: string,
    public firstName: string,
    public lastName: string,
    /** File id of the avatar. */
    public picturePath: string | null = null,
    /** Local address of the loaded avatar. */
    public pictureObjectUrl: string | null = null,
    /** Seconds without input until the automatic logout. */
    public timeOut: number,
    /** Seconds without input until the board returns to the home board. */
    public rootGridRedirectTimeOut: number,
    /** Id in an outside directory of people. */
    public externalId?: string | null,
  ) {}

  formatNameAs(format: string, custom = ''): string | undefined {
    const { firstName, lastName } = this;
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
}
