/*
 * Feeds stored HTML to readDocument and compares the frame size and address it reads out.
 */
import { readDocument } from './stored-document';

const player = '<iframe height="315" style="width: 560px" src="https://clips.example/embed/1"></iframe>';

// The style's 560px stands in for the missing width attribute. The height gets 10 on top, 315 + 10
// = 325; a br adds 24 and a link 20, hence 369.
it.each([
  ['an empty document', ' ', undefined],
  ['a text', '<p>Hallo</p>', undefined],
  ['a player that fills it', '<iframe width="100%" height="80%"></iframe>', { width: '100%', height: '80%' }],
  ['a player of fixed size', player, { width: '560px', height: '325px' }],
  ['a player with a line and a link below', `${player}<br><a href="https://clips.example">Clip</a>`, { width: '560px', height: '369px' }],
])('gives %s its size', (_name, text, size) => {
  expect(readDocument(text).size).toEqual(size);
});

// Scripts, links and line breaks don't count as content; visible text or a second frame does.
it.each([
  [`${player}<script>0</script><br><a href="/">Clip</a>`, 'https://clips.example/embed/1'],
  [`${player}<p>Seht euch das an!</p>`, undefined],
  [player + player, undefined],
  ['<iframe src="data:text/html,Hallo"></iframe>', undefined],
])('knows whether a document is only a player: %s', (text, address) => {
  expect(readDocument(text).frameAddress).toBe(address);
});
