import { Injectable, Injector, inject } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import type { VoiceCommand, VoiceCommandResult } from './voice-command';

/**
 * What people say to the terminal, for the screens that act on it. Only where somebody uses the voice control is it
 * loaded and the microphone opened; that happens with the first screen that asks for this service.
 */
@Injectable({ providedIn: 'root' })
export class SpeakingService {
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly injector = inject(Injector);

  /** The commands that the screens carry out. */
  readonly voiceCommand$ = new Subject<VoiceCommand>();
  /** What was understood, to be shown. */
  readonly voiceCommandResult$ = new Subject<VoiceCommandResult>();
  /** Every recognised text, also an empty one. */
  readonly displayText$ = new Subject<string>();
  /** The text of the last `Open`, which names the tile to open. */
  readonly openCommandText$ = new BehaviorSubject<string | undefined>(undefined);
  /** The number of the last `VolumeByNumber`, 0 to 10. */
  readonly desiredVolume$ = new BehaviorSubject<number | undefined>(undefined);
  /** The question that waits for a yes or no; screens show it in the `SpeakingConfirmationDialogComponent`. */
  readonly currentMessage$ = new BehaviorSubject<string | undefined>(undefined);
  /** Answers, spoken or touched. */
  readonly confirmation$ = new Subject<boolean>();

  constructor() {
    this.init().catch((error: unknown) => console.error(error));
  }

  private async init(): Promise<void> {
    await this.accessibilityService.loadConfig();
    const config = this.accessibilityService.currentConfig;
    if (!config?.isAvailable || !config.voiceControl.enabled) return;
    const { VoiceControl } = await import('./voice-control');
    await this.injector.get(VoiceControl).init();
  }
}
