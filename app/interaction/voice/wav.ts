/** What the speech recognition takes: samples per second, of 16 bits each. */
const sampleRate = 16000;
const bytesPerSample = 2;
const headerSize = 44;

/** Turns a recording into a WAV file for the speech recognition. */
export async function convertBlobTo16kWav(recording: Blob): Promise<Blob> {
  // Decoding brings the sound to the context's sample rate, and with better filters than playing it at another rate.
  const context = new OfflineAudioContext(1, 1, sampleRate);
  return bufferToWavBlob(await context.decodeAudioData(await recording.arrayBuffer()));
}

export function bufferToWavBlob(sound: Pick<AudioBuffer, 'numberOfChannels' | 'length' | 'getChannelData'>): Blob {
  const { numberOfChannels: channels, length: frames } = sound;
  const bytesPerFrame = channels * bytesPerSample;
  const dataSize = frames * bytesPerFrame;
  const file = new DataView(new ArrayBuffer(headerSize + dataSize));

  writeString(file, 0, 'RIFF');
  file.setUint32(4, 36 + dataSize, true);
  writeString(file, 8, 'WAVE');
  writeString(file, 12, 'fmt ');
  file.setUint32(16, 16, true); // size of the format chunk
  file.setUint16(20, 1, true); // PCM
  file.setUint16(22, channels, true);
  file.setUint32(24, sampleRate, true);
  file.setUint32(28, sampleRate * bytesPerFrame, true);
  file.setUint16(32, bytesPerFrame, true);
  file.setUint16(34, bytesPerSample * 8, true);
  writeString(file, 36, 'data');
  file.setUint32(40, dataSize, true);

  for (let channel = 0; channel < channels; channel++) {
    const samples = sound.getChannelData(channel);
    for (let frame = 0; frame < frames; frame++) {
      const sample = Math.max(-1, Math.min(1, samples[frame]));
      // The view cuts fractions off toward zero.
      file.setInt16(headerSize + frame * bytesPerFrame + channel * bytesPerSample, sample * 0x7fff, true);
    }
  }
  return new Blob([file.buffer], { type: 'audio/wav' });
}

/** One byte for each character. */
function writeString(file: DataView, offset: number, text: string): void {
  for (let index = 0; index < text.length; index++) file.setUint8(offset + index, text.charCodeAt(index));
}
