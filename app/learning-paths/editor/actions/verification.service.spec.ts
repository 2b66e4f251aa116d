/*
 * Checks the email format rules against a table of addresses, each with the expected answer.
 */
import { VerificationService } from './verification.service';

// The names of 64 and 65 letters lie on either side of the longest local part allowed. The address
// between spaces passes because the text is trimmed first.
it.each([
  ['a@b.de', true],
  ['  erika-maria.muster@haus-nord.example.org ', true],
  ['müller@example.org', true],
  [`${'a'.repeat(64)}@example.org`, true],
  [`${'a'.repeat(65)}@example.org`, false],
  ['a@example', false],
  ['a@example.o', false],
  ['a@example.d3', false],
  ['a@example.d-e', false],
  ['a@-example.org', false],
  ['a@example-.org', false],
  ['a@example..org', false],
  ['.a@example.org', false],
  ['a.@example.org', false],
  ['a..b@example.org', false],
  ['a b@example.org', false],
  ['a@b@example.org', false],
  ['', false],
])('%s can be an address: %s', (text, expected) => {
  expect(new VerificationService().isValidEmailFormat(text)).toBe(expected);
});
