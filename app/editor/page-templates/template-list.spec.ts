/*
 * Checks which templates somebody is offered, in what order, and how sorting by several columns
 * works. A small factory makes the templates, and one helper turns a list into its names, so each
 * expectation is a single string that shows choice and order together.
 */
import { CreateInformation } from '../../model/board/create-information';
import { PersonName } from '../../model/board/person-name';
import { PageTemplate } from '../../model/templates/page-template';
import { type TemplateFilter, filterTemplates, ownFirst, sortTemplates } from './template-list';

let id = 0;
const template = (name: string, creatorId: string, isShared = false, createdAt = '2026-01-01') =>
  new PageTemplate(++id, name, 0, 0, isShared, new CreateInformation(creatorId, new PersonName(creatorId, ''), createdAt));
const names = (templates: readonly PageTemplate[]) => templates.map(({ name }) => name).join(' ');

/**
 * His own stands last here, so finding it first in the results shows that ownFirst moved it.
 */
const templates = [template('shared', 'you', true), template('secret', 'you'), template('own', 'me')];

it.each<[string, Partial<TemplateFilter>, string]>([
  ['his own and shared ones', {}, 'own shared'],
  ['his own alone', { showOnlyOwnTemplates: true, isAdmin: true, showUnsharedTemplates: true }, 'own'],
  ['no secrets of others, whatever this machine remembers', { showUnsharedTemplates: true }, 'own shared'],
  ['all, for coordinators who want it', { showUnsharedTemplates: true, isAdmin: true }, 'own shared secret'],
])('offers somebody %s', (_, filter, shown) => {
  const usual = { userGuid: 'me', isAdmin: false, showOnlyOwnTemplates: false, showUnsharedTemplates: false };
  expect(names(filterTemplates(ownFirst(templates, 'me'), { ...usual, ...filter }))).toBe(shown);
});

it('sorts by what was chosen last, and among equals by what was chosen before', () => {
  const list = [template('b', 'x', true, '2026-01-02'), template('a', 'x', true, '2026-01-02'), template('c', 'x', true, '2026-01-03')];
  sortTemplates(list, [
    { field: 'name', order: 1 },
    { field: 'created', order: -1 },
  ]);
  // By name the list becomes a b c; by date, newest first, c goes ahead, while a and b, equal in
  // date, keep the order from before.
  expect(names(list)).toBe('c a b');
});
