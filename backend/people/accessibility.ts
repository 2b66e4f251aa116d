import type { AccessibilityConfigRecord, AccessibilityConfigRequest } from '../../app/model/mappers/records/accessibility-config.record';
import type { Store } from '../store/store';

/** For who is not stored yet, and until somebody changes it. */
const defaults: AccessibilityConfigRequest = {
  isAvailable: false,
  isAutoActivate: false,
  activationWord: 'Hallo Dadez',
  disableTimeOut: 60,
  voiceOutput: { ttsVoiceName: 'de-DE-ConradNeural', ttsVoiceSpeed: 1, readAdditionalInfo: true },
  voiceControl: { enabled: false },
  gestureControl: { enabled: false },
  accessibleNavigation: { enabled: false, wheelchairModeVisible: false },
};

/** The configurations of people and terminals, by the id of whom they belong to. */
export function accessibilityConfigs(store: Store) {
  const configs = store.records<{ id: string; number: number } & AccessibilityConfigRequest>('accessibility configs');
  const of = (owner: string): AccessibilityConfigRecord => {
    const { id: _, number, ...config } = configs.get(owner) ?? { id: '', number: 0, ...defaults };
    return { ...config, id: number };
  };
  const set = (owner: string, config: AccessibilityConfigRequest): AccessibilityConfigRecord => {
    configs.put({ ...defaults, ...config, id: owner, number: configs.get(owner)?.number ?? configs.nextId() });
    return of(owner);
  };
  return { of, set };
}
