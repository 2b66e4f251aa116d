/*
 * Follows a picture's blob address from loading to release, then checks which addresses the frame
 * pipe lets through. The first test renders a small host component and answers its requests by
 * hand; the second calls the pipe directly.
 */
import { AsyncPipe } from '@angular/common';
import { Component, SecurityContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { fakeServices } from '../../../testing/core-service';
import { replaceMembers } from '../../../testing/replace-members';
import { BypassSecurityPipe } from './bypass-security.pipe';
import { SecurePipe } from './secure.pipe';

/**
 * `async` subscribes and unsubscribes here, and its unsubscribing is what makes the pipe release
 * an address.
 */
@Component({ imports: [SecurePipe, AsyncPipe], template: '<img alt="" [src]="url() | secure | async" />' })
class PictureComponent {
  readonly url = signal('http://core/files/pictures/1');
}

it('shows a protected picture and frees its memory when it goes', () => {
  const requests = fakeServices();
  const addresses = ['blob:first', 'blob:second'];
  // Handed out in order, so that each expectation below can tell the two files apart.
  replaceMembers(URL, { createObjectURL: () => addresses.shift() ?? '', revokeObjectURL: vi.fn() });
  const fixture = TestBed.createComponent(PictureComponent);
  const shows = () => fixture.nativeElement.querySelector('img').getAttribute('src');

  fixture.detectChanges();
  requests.expectOne('http://core/files/pictures/1').flush(new Blob());
  fixture.detectChanges();
  expect(shows()).toBe('blob:first');
  expect(URL.revokeObjectURL).not.toHaveBeenCalled();

  // A new url gives `async` a new stream. It leaves the old one at once, so the first address is
  // freed before the second file has arrived.
  fixture.componentInstance.url.set('http://core/files/pictures/2');
  fixture.detectChanges();
  expect(URL.revokeObjectURL).toHaveBeenLastCalledWith('blob:first');
  requests.expectOne('http://core/files/pictures/2').flush(new Blob());
  // The second address exists since the flush, though no change detection has shown it yet; it
  // must be freed all the same.
  fixture.destroy();
  expect(URL.revokeObjectURL).toHaveBeenLastCalledWith('blob:second');
});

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
  // The sanitizer throws on a plain string in this context, so the pipe has to return a marked
  // value for refused addresses too.
  const shown = TestBed.inject(DomSanitizer).sanitize(SecurityContext.RESOURCE_URL, safeUrl);
  expect(shown).toBe(isTrusted ? address : 'about:blank');
});
