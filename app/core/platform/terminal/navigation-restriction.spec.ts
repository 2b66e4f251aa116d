/*
 * Pins down which addresses a restriction type lets through and which it stops, then how loosely
 * two sites are compared. The rows of the first table read as type, target and outcome.
 */
import { areSimilar, restrictNavigation } from './navigation-restriction';

describe('restrictNavigation', () => {
  const site = 'https://www.stadt.example';

  it.each([
    ['CurrentSite', 'https://www.stadt.example/', 'goes on'],
    ['CurrentSite', 'https://www.stadt.example/bus', 'stops'],
    ['Domain', 'https://stadt.example/bus', 'goes on'],
    ['Domain', 'https://karten.stadt.example/', 'stops'],
    ['Domain', 'no address', 'stops'],
    ['Whitelist', 'https://www.bahn.example/plan?a=1', 'goes on'],
    ['Whitelist', 'http://www.bahn.example/plan', 'stops'],
    ['Whitelist', 'https://stadt.example/', 'stops'],
    ['Everything', 'https://elsewhere.example/', 'goes on'],
    [undefined, 'https://elsewhere.example/', 'goes on'],
  ])('%s: %s %s', (restrictionType, target, outcome) => {
    // `restrictNavigation` returns true to stop, which the table spells out as a word. The
    // whitelist goes along in every row, though only "Whitelist" reads it.
    expect(restrictNavigation(target, site, restrictionType, ['bahn.example']) ? 'stops' : 'goes on').toBe(outcome);
  });

  it.each(['https://www.bahn.example/plan?a=1', 'www.Bahn.example', ' bahn.example/'])('allows the site of an entry %s', (entry) => {
    expect(restrictNavigation('https://www.bahn.example/halt', site, 'Whitelist', [entry])).toBe(false);
    expect(restrictNavigation('https://bus.example/halt', site, 'Whitelist', [entry])).toBe(true);
  });

  it('finds only "https://", "www." and a final slash unimportant', () => {
    expect(areSimilar('https://www.bahn.example/', 'bahn.example')).toBe(true);
    expect(areSimilar('http://bahn.example', 'bahn.example')).toBe(false);
    expect(areSimilar('m.bahn.example', 'bahn.example')).toBe(false);
  });
});
