/*
 * Checks the marketplace over HTTP: how filters narrow the offers, and that inserting brings a
 * panel with its board or leaves nothing behind. The tests share one backend and their order
 * counts, because the second adds an offer that would raise the first one's totals.
 */
import { describe, expect, it } from 'vitest';
import type { MarketplaceTemplateRecord } from '../../app/model/mappers/records/marketplace.record';
import { Boards } from '../boards/boards';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';
import type { OfferedPanel } from '../world/marketplace';

const backend = await startTestBackend();
const boards = new Boards(backend.store);
const anna = await logIn(backend, 'Anna Berg');

const offered = () => backend.store.records<OfferedPanel>('marketplace panels');
const panelNamed = (wanted: string) =>
  offered()
    .all()
    .find(({ name }) => name === wanted)!;

describe('the marketplace', () => {
  // One of the 13 offers is locked, so `onlyWithAccess` leaves 12.
  it.each([
    ['', 13],
    ['?onlyWithAccess=true', 12],
    ['?categoryId=1', 1],
    ['?categoryId=2&includePanelsFromSubCategories=true', 1],
    ['?categoryId=8&includePanelsFromSubCategories=true&searchQuery=FARBEN', 1],
  ])('finds %s', async (query, count) => {
    const { body } = await anna.ask('GET', `core/panel-marketplace/panels${query}`);
    expect((body as MarketplaceTemplateRecord[]).length).toBe(count);
  });

  it('gives a panel with the board behind it, and whole or not at all', async () => {
    const farm = panelNamed('Auf dem Bauernhof');
    const { body: id } = await anna.ask('POST', `core/panel-marketplace/panels/${farm.id}/insert`);
    const panel = boards.panels.get(id as number);
    expect(panel?.name).toBe('Auf dem Bauernhof');
    // The inserted panel leads to a grid of its own, and the copied panels must lie there.
    expect(boards.panels.where('parentGridId', panel?.navigationGridId ?? 0).map(({ name }) => name)).toContain('Hahn');

    const before = boards.panels.all().length;
    // A copy of the offer whose package lacks a field name that it needs; the original stays
    // usable.
    offered().put({ ...farm, id: 99, ksp: farm.ksp.replace('"hasPageContent"', '"lost"') });
    // Both are asked for at once. `Promise.all` keeps their order, so 400 belongs to the broken
    // package and 403 to the locked offer.
    const answers = [99, panelNamed('Notruf').id].map((each) => anna.ask('POST', `core/panel-marketplace/panels/${each}/insert`));
    expect((await Promise.all(answers)).map(({ status }) => status)).toEqual([400, 403]);
    expect(boards.panels.all().length).toBe(before);
  });
});
