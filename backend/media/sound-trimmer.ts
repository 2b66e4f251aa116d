import {
  AdtsOutputFormat,
  ALL_FORMATS,
  BufferSource,
  BufferTarget,
  Conversion,
  EncodedPacketSink,
  FlacOutputFormat,
  Input,
  type InputAudioTrack,
  OggOutputFormat,
  Output,
  WavOutputFormat,
} from 'mediabunny';
import { Refusal } from '../store/refusal';

/** The part of a sound between two moments, in milliseconds. It is cut without being encoded anew. */
export async function trimSound(sound: Uint8Array, startMs: number, endMs: number): Promise<Buffer> {
  const input = new Input({ source: new BufferSource(sound), formats: ALL_FORMATS });
  const track = await input.getPrimaryAudioTrack().catch(() => null);
  const codec = await track?.getCodec();
  const [start, end] = [startMs / 1000, endMs / 1000];
  if (track && codec === 'mp3') return trimFrames(track, start, end);

  const target = new BufferTarget();
  const output = new Output({ format: formatFor(codec), target });
  const copy = { mode: 'forced', shiftTolerance: Infinity } as const;
  const conversion = await Conversion.init({ input, output, trim: { start, end }, copy, video: { discard: true }, showWarnings: false });
  await conversion.execute();
  return Buffer.from(target.buffer ?? new ArrayBuffer());
}

/** MP3 is a row of frames. A converter would keep half a second more, for the sake of the very first frame's sound. */
async function trimFrames(track: InputAudioTrack, start: number, end: number): Promise<Buffer> {
  const frames: Uint8Array[] = [];
  for await (const { timestamp, data } of new EncodedPacketSink(track).packets())
    if (timestamp >= start && timestamp < end) frames.push(data);
  return Buffer.concat(frames);
}

/** A kind of file that can hold the codec. */
function formatFor(codec: string | null | undefined) {
  if (codec === 'opus' || codec === 'vorbis') return new OggOutputFormat();
  if (codec === 'aac') return new AdtsOutputFormat();
  if (codec === 'flac') return new FlacOutputFormat();
  if (codec?.startsWith('pcm')) return new WavOutputFormat();
  throw new Refusal(415, 'Dieser Ton lässt sich hier nicht schneiden.');
}
