/*
 * Tests the loaders with real zip archives against a simulated server whose answers are given by
 * hand. Creating and revoking object URLs is replaced by bookkeeping in shown, which lets the
 * tests see what type of picture a set consists of and whether its addresses have been freed.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { strToU8, unzipSync, zipSync } from 'fflate';
import { provideHttp } from '../../testing/provide-http';
import { replaceMembers } from '../../testing/replace-members';
import '../../testing/readable-blobs';
import type { ImageSet } from './image-set';
import { SeasonImageSetService, WeatherImageSetService } from './image-set.services';

const seasons = ['1_spring', '2_summer', '3_autumn', '4_winter'];
/**
 * Each entry holds its own slot name as bytes, which is enough, as nothing here decodes the
 * pictures.
 */
const zipOf = (slots: string[]) =>
  new Blob([zipSync(Object.fromEntries(slots.map((slot) => [`${slot}.webp`, strToU8(slot)]))) as BlobPart]);

describe('image sets', () => {
  let http: HttpTestingController;
  /** Addresses that elements can still show, with the type of what lies there. */
  let shown: Map<string, string>;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttp()] });
    http = TestBed.inject(HttpTestingController);
    shown = new Map();
    let count = 0;
    replaceMembers(URL, {
      createObjectURL: (blob: Blob) => {
        const url = `blob:${count++}`;
        // The type tells the sources apart: webp comes from a stored archive, png from the default
        // pictures.
        shown.set(url, blob.type);
        return url;
      },
      revokeObjectURL: (url: string) => shown.delete(url),
    });
  });

  // A null body answers with 404, as for a set that doesn't exist.
  const answerDocument = (id: string, body: Blob | null) => {
    const request = http.expectOne(`/core/files/documents/${id}`);
    if (body) request.flush(body);
    else request.flush(new Blob(), { status: 404, statusText: 'Not Found' });
  };
  // Unlike expectOne, match accepts that no request is open, so this can be called again and again
  // while waiting.
  const answerAssets = (folder: string) => {
    for (const request of http.match(({ url }) => url.startsWith(`./assets/imagesets/${folder}/`)))
      request.flush(new Blob(['picture'], { type: 'image/png' }));
  };
  // A revoked address gives undefined here, so comparing the types also shows that no picture was
  // freed too early.
  const typesOf = (set: ImageSet | undefined) => new Set(Object.values(set ?? {}).map((url) => shown.get(url)));

  // The first archive has an entry too many, which must not turn up among the slots. The second
  // lacks 1_spring, and its three good pictures have to give way as well: all four must then be
  // png.
  it.each([
    { name: 'a complete set', body: zipOf([...seasons, 'other']), type: 'image/webp' },
    { name: 'the default pictures where one is missing', body: zipOf(seasons.slice(1)), type: 'image/png' },
    { name: 'the default pictures where the file is damaged', body: new Blob(['nonsense']), type: 'image/png' },
    { name: 'the default pictures where there is no such set', body: null, type: 'image/png' },
  ])('shows $name, and never a mixture', async ({ body, type }) => {
    let set: ImageSet | undefined;
    TestBed.inject(SeasonImageSetService)
      .loadImageset('stored')
      .subscribe((loaded) => (set = loaded));
    answerDocument('stored', body);
    // Unpacking is asynchronous, and the requests for the default pictures follow only after it
    // has failed. So each attempt answers whatever is open by then and looks again.
    await vi.waitFor(() => {
      answerAssets('date_time_seasons/vandrelta.metacom');
      expect(Object.keys(set ?? {})).toEqual(seasons);
    });
    expect(typesOf(set)).toEqual(new Set([type]));
  });

  it('takes the pictures of the set that was asked for, and the icons where it is unknown', () => {
    const loader = TestBed.inject(WeatherImageSetService);
    loader.loadImageset('vandrelta.metacom').subscribe();
    http.expectOne('./assets/imagesets/weather_codes/vandrelta.metacom/45_fog.png');
    loader.loadImageset('').subscribe();
    // An id that isn't among the default sets is first looked for on the server; its 404 is what
    // leads to the icons.
    answerDocument('', null);
    http.expectOne('./assets/imagesets/weather_codes/vandrelta.icons/45_fog.png');
  });

  it('loads a set once a minute for all its widgets, and frees its pictures when the last of them has gone', () => {
    vi.useFakeTimers();
    const loader = TestBed.inject(SeasonImageSetService);
    const show = () => {
      const sets: ImageSet[] = [];
      const showing = loader.loadImageset('vandrelta.metacom').subscribe((set) => sets.push(set));
      answerAssets('date_time_seasons');
      return { set: sets[0], close: () => showing.unsubscribe() };
    };
    const [first, second] = [show(), show()];
    // The same object, not just an equal one: both widgets share one loading.
    expect(second.set).toBe(first.set);
    first.close();
    // Now the cache has let go of the first set, but the second widget still holds it.
    vi.advanceTimersByTime(61_000);

    const later = show();
    expect(later.set).not.toEqual(first.set);
    // Four pictures of the first set and four of the later one.
    expect(shown.size, 'the second widget still shows the first set').toBe(8);
    second.close();
    // With its last widget gone, the first set's four addresses are revoked, and the later set's
    // four remain.
    expect([...shown.keys()]).toEqual(Object.values(later.set!));
  });

  // The slot gives the name, the file only its ending, in its own case. A blob without a name
  // counts as png, and a name without a dot is taken whole as the ending.
  it.each([
    [undefined, '1_spring.png'],
    ['frühling.JPG', '1_spring.JPG'],
    ['frühling', '1_spring.frühling'],
  ])('packs a new set with its name: %s', async (fileName, entry) => {
    const image = fileName ? new File(['picture'], fileName) : new Blob(['picture']);
    const subject = { value: '1_spring', description: 'Frühling' };
    TestBed.inject(SeasonImageSetService)
      .createSet('Ärmel', [{ subject, url: '', image }])
      .subscribe();
    // Packing is asynchronous, so the request isn't there right after subscribing.
    const { request } = await vi.waitFor(() => http.expectOne({ method: 'POST', url: '/core/image-sets/season' }));
    const file = (request.body as FormData).get('file') as File;
    expect(file.name).toBe('imageset.zip');
    const entries = Object.entries(unzipSync(new Uint8Array(await file.arrayBuffer())));
    expect(entries.map(([path, bytes]) => [path, new TextDecoder().decode(bytes)])).toEqual([
      [entry, 'picture'],
      ['name.txt', 'Ärmel'],
    ]);
  });
});
