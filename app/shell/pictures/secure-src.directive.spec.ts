import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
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

const MEGABYTE = 1024 * 1024;

function setup() {
  let created = 0;
  const urls = new Set<string>();
  const createObjectURL = () => {
    const url = `blob:${++created}`;
    urls.add(url);
    return url;
  };
  replaceMembers(URL, { createObjectURL, revokeObjectURL: (url: string) => urls.delete(url) });
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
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
  const answer = (address: string, size = 1) =>
    server.expectOne(address).flush(Object.defineProperty(new Blob(['x']), 'size', { value: size }));
  return { fixture, server, urls, show, sources, answer };
}

it('loads a picture once for all who show it, and keeps some that nobody shows', () => {
  const { show, sources, answer, urls, server } = setup();
  expect(show('/a', '/a', '/b')).toEqual([null, null, null]);
  answer('/a', 40 * MEGABYTE);
  answer('/b', 40 * MEGABYTE);
  expect(sources()).toEqual(['blob:1', 'blob:1', 'blob:2']);
  show();
  // Together they are more than is kept.
  expect(urls.size).toBe(1);
  expect(show('/a', '/b').filter(Boolean)).toEqual([...urls]);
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
