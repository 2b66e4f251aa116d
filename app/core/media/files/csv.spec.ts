/*
 * Checks the quoting of fields and the apostrophe that keeps texts from being read as formulas,
 * while the number -3 and phrases such as "5,- €" stay unchanged.
 */
import { toCsv } from './csv';

it('writes what spreadsheets read, and no formulas', () => {
  const rows = [
    ['Name', 'Punkte'],
    ['Anna "Anni"', -3],
    ['=1+1', undefined],
    ['5,- €;=2\n@x', '\r=3'],
    ['Beruf', 'Koch;"=4'],
    ['5,-', 'Nichts ;-),=5'],
  ];
  expect(toCsv(rows)).toBe(
    '\uFEFF"Name","Punkte"\n"Anna ""Anni""","-3"\n"\'=1+1",""\n"5,- €;\'=2\n\'@x","\'\r\'=3"\n"Beruf","Koch;\'""=4"\n"5,-","Nichts ;-),\'=5"',
  );
  // Without `quoteAll`, "a;b" is quoted because it holds the separator; "c,d" isn't.
  expect(toCsv([['a;b', 'c,d']], { separator: ';', quoteAll: false })).toBe('\uFEFF"a;b";c,d');
});
