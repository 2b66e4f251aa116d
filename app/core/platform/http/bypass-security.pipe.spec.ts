/*
 * Runs addresses through the pipe and unwraps the result as a frame would, to see which ones
 * survive and which turn into `about:blank`.
 */
import { SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { BypassSecurityPipe } from './bypass-security.pipe';

it.each([
  ['https://example.org/bus', true],
  ['blob:http://localhost/1', true],
  ['/assets/spiel.html', true],
  ['javascript:alert(1)', false],
  [' java\nscript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['', false],
  [undefined, false],
])('trusts the frame address %j: %s', (address, isTrusted) => {
  TestBed.configureTestingModule({ providers: [BypassSecurityPipe] });
  const safeUrl = TestBed.inject(BypassSecurityPipe).transform(address);
  // For a resource URL the sanitizer only unwraps values marked as trusted; a plain string would
  // make it throw.
  const shown = TestBed.inject(DomSanitizer).sanitize(SecurityContext.RESOURCE_URL, safeUrl);
  expect(shown).toBe(isTrusted ? address : 'about:blank');
});
