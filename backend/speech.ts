/**
 * Every request resolves to zero bytes, whatever its text, voice or speed.
 */
export interface SpeechRequest {
  text: string;
  voice: string;
  speed: number;
}

export async function speak(_request: SpeechRequest): Promise<Uint8Array> {
  return new Uint8Array();
}
