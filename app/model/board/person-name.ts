/**
 * Holds a person's first and last name as separate, read-only texts.
 */
export class PersonName {
  constructor(
    readonly firstName: string,
    readonly lastName: string,
  ) {}
}
