import { expect, it } from 'vitest';
import { liftFramingBan } from './framing-ban';

const kiosk = 'http://localhost:4210';
const csp = 'content-security-policy';

it.each([
  ['x-frame-options', 'DENY', undefined, 'DENY'],
  ['X-Frame-Options', 'SAMEORIGIN', undefined, `frame-ancestors 'self' ${kiosk}`],
  [csp, "frame-ancestors 'none'", undefined, "frame-ancestors 'none'"],
  [csp, "default-src 'self'; frame-ancestors 'self'", "default-src 'self'", `default-src 'self'; frame-ancestors 'self' ${kiosk}`],
  [csp, "frame-ancestors 'self', script-src 'self'", " script-src 'self'", `frame-ancestors 'self' ${kiosk}, script-src 'self'`],
  [csp, "script-src 'self'", "script-src 'self'", "script-src 'self'"],
])('%s: %s becomes %s in our frame and %s in a frame of the site', (name, value, embedded, nested) => {
  const lift = (isNested: boolean) => {
    const headers = [
      { name: 'content-type', value: 'text/html' },
      { name, value },
    ];
    return (liftFramingBan(headers, kiosk, isNested) ?? headers)[1]?.value;
  };
  expect(lift(false)).toBe(embedded);
  expect(lift(true)).toBe(nested);
});
