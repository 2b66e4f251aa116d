/*
 * Checks the WAV file that is built from two short channels: first the header's texts and numbers,
 * then the samples.
 */
import { bufferToWavBlob } from './wav';

function bytesOf(blob: Blob): Promise<ArrayBuffer> {
  return new Promise((resolve) => {
    const reader = new FileReader();
    reader.addEventListener('load', () => resolve(reader.result as ArrayBuffer));
    reader.readAsArrayBuffer(blob);
  });
}

it('writes the samples of both channels by turns behind the header', async () => {
  const channels = [new Float32Array([1, -1, 0.5]), new Float32Array([0, 2, -0.5])];
  const blob = bufferToWavBlob({ numberOfChannels: 2, length: 3, getChannelData: (channel) => channels[channel] });
  const bytes = await bytesOf(blob);
  const header = new DataView(bytes);
  const text = (start: number) => String.fromCharCode(...new Uint8Array(bytes, start, 4));
  expect([blob.type, text(0), text(8), text(12), text(36)]).toEqual(['audio/wav', 'RIFF', 'WAVE', 'fmt ', 'data']);
  // Three frames of two channels with 2 bytes each make 12 bytes of data, hence 36 + 12 = 48, and
  // 16000 * 4 = 64000 bytes per second.
  expect([4, 16, 24, 28, 40].map((place) => header.getUint32(place, true))).toEqual([48, 16, 16000, 64000, 12]);
  expect([20, 22, 32, 34].map((place) => header.getUint16(place, true))).toEqual([1, 2, 4, 16]);
  // The 2 is limited to 1, and 0.5 * 32767 = 16383.5 loses its fraction.
  expect([...new Int16Array(bytes, 44)]).toEqual([32767, 0, -32767, 32767, 16383, -16383]);
});
