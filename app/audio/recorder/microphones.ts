const savedMicrophone = 'savedMic';

/** The machine's microphones, the one to begin with first. */
export async function listMicrophones(): Promise<{ deviceId: string; label: string }[]> {
  const devices = (await navigator.mediaDevices?.enumerateDevices()) ?? [];
  const microphones = devices
    .filter(({ kind }) => kind === 'audioinput')
    // Browsers keep the names to themselves until somebody has allowed the microphone.
    .map(({ deviceId, label }, index) => ({ deviceId, label: label || `Mikrofon ${index + 1}` }));
  const saved = localStorage.getItem(savedMicrophone);
  const preferred =
    microphones.find(({ deviceId }) => deviceId === saved) ?? microphones.find(({ deviceId }) => deviceId === 'default') ?? microphones[0];
  return preferred ? [preferred, ...microphones.filter((microphone) => microphone !== preferred)] : [];
}

export function rememberMicrophone(deviceId: string): void {
  localStorage.setItem(savedMicrophone, deviceId);
}
