/*
 * Reads QR codes with ZXing's WebAssembly module, which is loaded from the installed package once,
 * on import.
 */
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader';

const reader = readFileSync(fileURLToPath(import.meta.resolve('zxing-wasm/reader/zxing_reader.wasm')));
// Copied because a Buffer may be a view into a larger `buffer`; the copy's holds exactly the file.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(reader).buffer } });

/** What a scanner reads from the picture of a QR code. */
export async function scan(picture: Uint8Array | ImageData): Promise<string> {
  const [code] = await readBarcodes(picture instanceof Uint8Array ? new Uint8Array(picture) : picture);
  if (!code) throw new Error('The picture shows no code');
  return code.text;
}
