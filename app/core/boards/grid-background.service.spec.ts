/*
 * Applies designs to boards and compares the resulting style text, with pictures that arrive or
 * fail when a test says so. Each picture URL is backed by a subject, so loading can be held open
 * while another board is applied. The cases cover the kinds of background, the reuse and release
 * of pictures, late and failed loading, and the order of gradient stops.
 */
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { Subject } from 'rxjs';
import { ColorConfig } from '../../model/board/color-config';
import { GradientConfig, GridBackground, ImageConfig } from '../../model/board/grid-background';
import { GridDesign } from '../../model/board/grid-design';
import { replaceMembers } from '../../testing/replace-members';
import { SecureService } from '../platform/http/secure.service';
import { GridBackgroundService } from './grid-background.service';

describe('the board background', () => {
  const setup = () => {
    const pictures = new Map<string, Subject<unknown>>();
    // Each call makes a new subject for the URL and replaces the earlier one, so a second try at a
    // lost picture can succeed although the first subject has ended with an error.
    const createSafeUrl = vi.fn((url: string) => pictures.set(url, new Subject()).get(url));
    TestBed.configureTestingModule({ providers: [{ provide: SecureService, useValue: { createSafeUrl } }] });
    const service = TestBed.inject(GridBackgroundService);
    // The sanitizer unwraps a value marked as a URL unchanged, so 'sea' ends up as "blob:sea" in
    // the style.
    const arrive = (url: string) => pictures.get(url)?.next(TestBed.inject(DomSanitizer).bypassSecurityTrustUrl(`blob:${url}`));
    return { service, createSafeUrl, pictures, arrive };
  };
  // Belongs to board 1 unless told otherwise; applied to another board it therefore counts as
  // inherited.
  const design = (type: GridBackground['backgroundType'], more: { url?: string; color?: string; gridId?: number } = {}) =>
    new GridDesign(
      new ColorConfig([], false, 'Bunt', 7, false),
      new GridBackground(
        type,
        more.color ?? '#ffffff',
        new GradientConfig('to bottom', [
          { color: '#ff0000', percentage: 0 },
          { color: '#0000ff', percentage: 100 },
        ]),
        new ImageConfig(more.url ?? '', 0.3),
      ),
      more.gridId ?? 1,
    );

  it('is white without a design', async () => {
    const { service } = setup();
    await service.applyGridDesign(5);
    expect(service.gridBackgroundString()).toBe('background: #ffffff');
    expect(service.colorConfig?.name).toBe('Neue Vorlage');
    // Without a design the owner is -1, which differs from board 5 but must not count as
    // inheritance.
    expect(service.isInheritedDesign).toBe(false);
  });

  // The image has no URL here, so its solid colour is shown and no picture is requested.
  it.each([
    ['linear', 'background: linear-gradient(to bottom,#ff0000 0%,#0000ff 100%)'],
    ['radial', 'background: radial-gradient(to bottom,#ff0000 0%,#0000ff 100%)'],
    ['image', 'background: #ffffff'],
  ] as const)('can be %s', async (type, text) => {
    const { service } = setup();
    await service.applyGridDesign(5, design(type));
    expect(service.gridBackgroundString()).toBe(text);
    expect(service.isInheritedDesign).toBe(true);
  });

  it('has one of its own for upright screens', async () => {
    const { service } = setup();
    const { colorConfig, gridBackground } = design('solid', { color: 'red' });
    const upright = design('solid', { color: 'green' }).gridBackground;
    await service.applyGridDesign(1, new GridDesign(colorConfig, gridBackground, 1, upright), true);
    expect(service.gridBackgroundString()).toBe('background: green');
    // The upright background is missing this time, so the ordinary one is used although an upright
    // one is preferred.
    await service.applyGridDesign(1, new GridDesign(colorConfig, gridBackground, 1), true);
    expect(service.gridBackgroundString()).toBe('background: red');
  });

  it('loads a picture once', async () => {
    const { service, createSafeUrl, arrive } = setup();
    const text =
      'background: linear-gradient(rgba(255, 255, 255, 0.3), rgba(255, 255, 255, 0.3)), url("blob:sea") no-repeat center center / cover, #ffffff';
    // Not awaited yet: the call subscribes to the picture before it returns, and the promise stays
    // open until the picture arrives. Awaiting it here would wait forever.
    const applied = service.applyGridDesign(1, design('image', { url: 'sea' }));
    arrive('sea');
    await applied;
    expect(service.gridBackgroundString()).toBe(text);
    await service.applyGridDesign(2, design('solid'));
    // No second arrival is needed, since the address is replayed from the first load.
    await service.applyGridDesign(3, design('image', { url: 'sea' }));
    expect(service.gridBackgroundString()).toBe(text);
    expect(createSafeUrl).toHaveBeenCalledTimes(1);
    // A picture contained in its address goes into the style directly, without createSafeUrl.
    await service.applyGridDesign(3, design('image', { url: 'data:image/png;base64,AA' }));
    expect(service.gridBackgroundString()).toContain('url("data:image/png;base64,AA")');
  });

  it('frees the pictures of boards that were left long ago', async () => {
    const freed: string[] = [];
    replaceMembers(URL, { revokeObjectURL: (url: string) => freed.push(url) });
    const { service, arrive } = setup();
    // Five pictures are kept. The second 'sea' moves it behind 'wood', so when 'moor' arrives as
    // the sixth, 'wood' is the oldest and is released. The last 'sea' is still kept and pushes
    // nothing out.
    for (const url of ['sea', 'wood', 'sea', 'hill', 'lake', 'town', 'moor', 'sea']) {
      const applied = service.applyGridDesign(1, design('image', { url }));
      arrive(url);
      await applied;
    }
    expect(freed).toEqual(['blob:wood']);
  });

  it('of the last board stays when its picture is late or lost', async () => {
    const { service, pictures, arrive } = setup();
    const slow = service.applyGridDesign(1, design('image', { url: 'slow' }));
    await service.applyGridDesign(2, design('solid', { color: 'green' }));
    // Board 2 has been applied meanwhile, so this picture belongs to a design that is no longer
    // current and must not change the style.
    arrive('slow');
    await slow;
    expect(service.gridBackgroundString()).toBe('background: green');

    const lost = service.applyGridDesign(3, design('image', { url: 'lost' }));
    pictures.get('lost')?.error(new Error('404'));
    // Resolves in spite of the error: a failed picture counts as no new style.
    await lost;
    expect(service.gridBackgroundString()).toBe('background: green');
    // The board counts as applied at once, even though the old background remains visible.
    expect(service.gridId).toBe(3);

    // A failed picture is not kept, so the same URL is requested anew.
    const again = service.applyGridDesign(3, design('image', { url: 'lost' }));
    arrive('lost');
    await again;
    expect(service.gridBackgroundString()).toContain('blob:lost');
  });

  // Works from the last stop to the first: with 60, 40, 20 the 40 becomes 19, one below 20, and
  // then the 60 becomes 18, one below 19. Equal stops are left alone, as only a greater
  // predecessor is moved.
  it.each([
    [
      [10, 50, 30],
      [10, 29, 30],
    ],
    [
      [60, 40, 20],
      [18, 19, 20],
    ],
    [
      [20, 20],
      [20, 20],
    ],
  ])('puts gradient stops %j in order', async (before, after) => {
    const { service } = setup();
    const colors = before.map((percentage) => ({ color: 'red', percentage }));
    const { colorConfig } = design('solid');
    const background = new GridBackground('linear', 'red', new GradientConfig('to top', colors), new ImageConfig('', 0));
    await service.applyGridDesign(1, new GridDesign(colorConfig, background, 1));
    service.validatePercentages();
    // The stops are changed in place, so the objects passed in show the result.
    expect(colors.map(({ percentage }) => percentage)).toEqual(after);
  });
});
