/*
 * Checks the request that the zip service sends to a faked backend. No answer is given, so only
 * the outgoing side is tested.
 */
import { TestBed } from '@angular/core/testing';
import { fakeServices } from '../../../testing/core-service';
import { ZipService } from './zip.service';

it('has the files packed in their order, under exactly the given name', () => {
  const server = fakeServices();
  const files = ['1.png', '2.png'].map((name) => new File(['x'], name));
  TestBed.inject(ZipService).zipFiles(files, 'Essen & Trinken.zip').subscribe();
  const { request } = server.expectOne((sent) => sent.method === 'POST');
  // Parsing undoes the encoding; a bare `&` in the address would cut the name to 'Essen '.
  const url = new URL(request.urlWithParams);
  expect([url.pathname, url.searchParams.get('filename')]).toEqual(['/files/zips/compress', 'Essen & Trinken.zip']);
  const sent = (request.body as FormData).getAll('files') as File[];
  expect(sent.map(({ name }) => name)).toEqual(['1.png', '2.png']);
});
