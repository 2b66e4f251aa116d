/** Where a new sound comes from, as staff choose it for themselves. */
export interface StandardAudioOption {
  readonly value: string;
  readonly description: string;
}

export const StandardAudioOptions: readonly StandardAudioOption[] = [
  { value: 'SelectFile', description: 'Datei auswählen' },
  { value: 'TextToSpeech', description: 'Versprachlichung' },
  { value: 'Record', description: 'Audio aufnehmen' },
];
