import { toAccessibilityConfigRequest } from '../../model/mappers/accessibility-config.mapper';
import type { AccessibilityConfigRequest } from '../../model/mappers/records/accessibility-config.record';
import type { AccessibilityConfig } from '../../model/users/accessibility-config';

/** The settings as people edit them: there is always a word that calls the assistant. */
export function editableAccessibility(config: AccessibilityConfig): AccessibilityConfigRequest {
  return { ...toAccessibilityConfigRequest(config), activationWord: config.activationWord || 'Bitte' };
}
