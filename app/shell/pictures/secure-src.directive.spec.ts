import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DesktopShellService } from '../../core/platform/terminal/desktop-shell.service';
import { replaceMembers } from '../../testing/replace-members';
import { SecureSrcDirective } from './secure-src.directive';

@Component({
  selector: 'frontend-test-board',
  imports: [SecureSrcDirective],
  template: '@for (picture of pictures(); track $index) { <img alt="" [secureSrc]="picture" /> }',
})
class TestBoardComponent {
  readonly pictures = signal<readonly string[]>([]);
}

/** Loads at once; jsdom never does. Five of them are more than is kept. */
class LoadingImage {
  readonly naturalWidth = 10_000;
  readonly naturalHeight = 10_000;
  readonly complete = true;
  onload?: () => void;
  onerror?: () => void;
  private address = '';

  get src(): string {
    return this.address;
  }
  set src(address: string) {
    this.address = address;
    if (address.endsWith('broken')) this.onerror?.();
    else this.onload?.();
  }
}

/** @param toBase64 newer browsers have it, and newer versions of Node */
function setup({ isDesktopShell = false, toBase64 = undefined as (() => string) | undefined } = {}) {
  let created = 0;
  const urls = new Set<string>();
  const createObjectURL = ({ type }: Blob) => {
    const url = `blob:${++created}${type.startsWith('image') ? '' : '-broken'}`;
    urls.add(url);
    return url;
  };
  replaceMembers(URL, { createObjectURL, revokeObjectURL: (url: string) => urls.delete(url) });
  replaceMembers(Uint8Array.prototype, { toBase64 });
  vi.stubGlobal('Image', LoadingImage);
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DesktopShellService, useValue: { isDesktopShell } }],
  });
  const server = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(TestBoardComponent);
  /** Shows a board with these pictures in place of the last one, and gives their sources. */
  const show = (...pictures: string[]) => {
    for (const board of [[], pictures]) {
      fixture.componentInstance.pictures.set(board);
      fixture.detectChanges();
    }
    return sources();
  };
  const sources = () => [...fixture.nativeElement.querySelectorAll('img')].map((picture: HTMLImageElement) => picture.getAttribute('src'));
  const answer = (address: string, type = 'image/png') =>
    server.expectOne(address).flush(new ArrayBuffer(1), { headers: { 'content-type': type } });
  return { fixture, server, urls, show, sources, answer };
}

it('loads a picture once for all who show it, and keeps some that nobody shows', () => {
  const { show, sources, answer, urls, server } = setup();
  const board = ['/a', '/a', '/b', '/c', '/d', '/e'];
  expect(show(...board)).toEqual(board.map(() => null));
  for (const address of new Set(board)) answer(address);
  expect(sources()).toEqual(['blob:1', 'blob:1', 'blob:2', 'blob:3', 'blob:4', 'blob:5']);
  show();
  expect(urls.size).toBe(4);
  expect(show(...board).filter((url) => url === null)).toHaveLength(1);
  expect(server.match(() => true)).toHaveLength(1);
});

it('gives up pictures that nobody waits for any more', () => {
  const { show, server } = setup();
  show('/a');
  const request = server.expectOne('/a');
  show('/b');
  expect(request.cancelled).toBe(true);
});

it('follows its address; a failed or empty one shows nothing', () => {
  const { fixture, sources, answer, server, show } = setup();
  show('/a');
  answer('/a');
  const change = (picture: string) => {
    fixture.componentInstance.pictures.set([picture]);
    fixture.detectChanges();
    return sources();
  };
  expect(change('')).toEqual([null]);
  expect(change('/gone')).toEqual([null]);
  server.expectOne('/gone').error(new ProgressEvent('error'));
  expect(sources()).toEqual([null]);
  expect(change('/a')).toEqual(['blob:1']);
  // A failure isn't kept.
  change('/gone');
  answer('/gone');
  expect(sources()).toEqual(['blob:2']);
});

it('asks again by itself where a page came instead of a picture, but not after a refusal', () => {
  vi.useFakeTimers();
  const { show, sources, answer, urls, server } = setup();
  show('/a', '/refused');
  answer('/a', 'text/html');
  server.expectOne('/refused').flush(null, { status: 404, statusText: 'Not Found' });
  expect([sources(), urls.size]).toEqual([[null, null], 0]);
  vi.advanceTimersByTime(10_000);
  answer('/a');
  expect(sources()).toEqual(['blob:2', null]);
  vi.advanceTimersByTime(600_000);
  server.verify();
});

it('leaves the request to the browser on terminals, where no token is needed', () => {
  const { show, server } = setup({ isDesktopShell: true });
  expect(show('/a', '/broken')).toEqual(['/a', null]);
  server.verify();
});

it('puts small pictures into their addresses where the browser can write them so', () => {
  const { show, sources, answer } = setup({ toBase64: () => 'AA==' });
  show('/a');
  answer('/a');
  expect(sources()).toEqual(['data:image/png;base64,AA==']);
});
