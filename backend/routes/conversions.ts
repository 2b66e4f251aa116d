/*
 * Trims sounds and turns pictures into WebP for callers who send them as form data, and sends the
 * result straight back.
 */
import type { FastifyInstance } from 'fastify';
import { Refusal } from '../store/refusal';
import { trimSound } from '../media/sound-trimmer';

export function conversionRoutes(core: FastifyInstance): void {
  core.post('/convert/from/audio/to/trimmed', async (request, reply) => {
    let sound: Buffer | undefined;
    const values: Record<string, unknown> = {};
    for await (const part of request.parts()) {
      if (part.type === 'file') sound = await part.toBuffer();
      else values[part.fieldname] = part.value;
    }
    const [start, end] = [Number(values['StartMs']), Number(values['EndMs'])];
    // A missing field becomes NaN, for which no comparison holds, so it is refused like an end
    // that isn't after the start.
    if (!sound || !(start >= 0 && end > start)) throw new Refusal(400, 'Der Ausschnitt ist leer.');
    return reply.type('audio/mpeg').send(await trimSound(sound, start, end));
  });

  core.post('/convert/from/image/to/webp', async (request, reply) => {
    const picture = await (await request.file())?.toBuffer();
    const { default: sharp } = await import('sharp');
    // Without an angle, rotate() turns the picture as its EXIF data say, which the WebP no longer
    // carries. A picture that can't be read becomes undefined and is answered with 415.
    const webP =
      picture &&
      (await sharp(picture)
        .rotate()
        .webp()
        .toBuffer()
        .catch(() => undefined));
    if (!webP) throw new Refusal(415, 'Dieser Rechner kann das Bild nicht umwandeln. Bitte ein JPEG oder PNG verwenden.');
    return reply.type('image/webp').send(webP);
  });
}
