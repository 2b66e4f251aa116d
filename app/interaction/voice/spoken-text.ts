/** What was said, without what only writing knows: speech recognition sets its own signs. */
export function normalise(text: string): string {
  return text
    .normalize('NFC')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
}

/** What somebody has said after the words that address the application: "Hallo Dadez" doesn't mean a tile called "Hallo". */
export function afterActivationWord(text: string, activationWord: string): string {
  const count = normalise(activationWord).split(' ').length;
  return text.normalize('NFC').replace(new RegExp(`^([^\\p{L}\\p{N}]*[\\p{L}\\p{N}]+){${count}}[^\\p{L}\\p{N}]*`, 'u'), '');
}

/**
 * What somebody wants to open: the thing with the longest name of all that he said. Without one it is the first whose name holds
 * what he said, since some are longer than what people see, such as "Waschen nehmen"; then one that he said with another ending.
 */
export function findNamed<Thing>(text: string, things: readonly Thing[], nameOf: (thing: Thing) => string | undefined): Thing | undefined {
  const said = ` ${normalise(text)} `;
  const wanted = / öffne (.*)/.exec(said)?.[1].replace(/^((bitte|mal|das|die|den|es) )+/, '');
  const named = things.map((thing) => ({ thing, name: normalise(nameOf(thing) ?? '') })).filter(({ name }) => name);
  // Whole words: "Reis" doesn't mean "Ei", nor "Woche 10" "Woche 1".
  const [longest] = named.filter(({ name }) => said.includes(` ${name} `)).sort((first, second) => second.name.length - first.name.length);
  const holding = named.find(({ name }) => wanted && ` ${name} `.includes(` ${wanted}`));
  // "Bilder" means "Bild". Of short names an ending makes other words, such as "Eis".
  const bent = named.find(({ name }) => name.length > 3 && new RegExp(` ${name}(e|en|er|ern|es|n|s) `).test(said));
  return (longest ?? holding ?? bent)?.thing;
}
