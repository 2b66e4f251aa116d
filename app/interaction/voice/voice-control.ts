/*
 * Brings what is said at the microphone to a command. In `listen`, `initVoiceDetection` gives
 * recordings, `recognise` makes texts of them, and `hear` turns each text into a command that it
 * follows itself, sends to the subjects of the `SpeakingService`, or both. A greeting makes
 * `handleHello` ask a question, and a spoken answer comes back through the same pipe as a later
 * utterance.
 */
import { Injectable, NgZone, inject } from '@angular/core';
import {
  EMPTY,
  type Observable,
  catchError,
  defer,
  firstValueFrom,
  fromEvent,
  ignoreElements,
  mergeMap,
  of,
  repeat,
  retry,
  tap,
  timeout,
} from 'rxjs';
import { AccessibilityService } from '../../core/session/accessibility/accessibility.service';
import { NavigationService } from '../../core/navigation/navigation.service';
import { outsideZone } from '../../core/platform/browser/outside-zone';
import { UserPresence } from '../../core/session/activity/user-presence';
import { InteractionService } from '../interaction.service';
import { detectVoiceCommand, extractFirstNumberInRange } from './detect-voice-command';
import { SpeakingService } from './speaking.service';
import { SpeechRecognitionService } from './speech-recognition.service';
import { afterActivationWord } from './spoken-text';
import { initVoiceDetection } from './utterances';
import { VoiceCommand } from './voice-command';

/** How long a question waits for its answer (milliseconds). */
const answerTime = 15_000;

/** Listens to the microphone, has recognised what people say, and acts on it or hands it to the screens. */
@Injectable({ providedIn: 'root' })
export class VoiceControl {
  private readonly speakingService = inject(SpeakingService);
  private readonly accessibilityService = inject(AccessibilityService);
  private readonly interactionService = inject(InteractionService);
  private readonly navigationService = inject(NavigationService);
  private readonly speechRecognitionService = inject(SpeechRecognitionService);
  private readonly userPresence = inject(UserPresence);
  private readonly zone = inject(NgZone);

  /** The microphone is open as long as somebody follows it. */
  listen(): Observable<never> {
    // Activation word and microphone are looked up on subscription. If either is missing, the
    // stream completes at once, and only a new subscription looks again.
    return defer(() => {
      // Pages from insecure addresses have no microphone.
      if (!this.activationWord || !navigator.mediaDevices) return EMPTY;
      // `retry` acts on a failure, such as a missing microphone, and `repeat` on completion, which
      // is how an unplugged one ends. Both wait for the next `devicechange` before they open the
      // microphone again.
      const newDevice = { delay: () => fromEvent(navigator.mediaDevices, 'devicechange') };
      return initVoiceDetection().pipe(
        // A microphone that was missing or unplugged may come.
        retry(newDevice),
        repeat(newDevice),
        mergeMap((utterance) => this.recognise(utterance)),
        tap((text) => this.zone.run(() => this.hear(text))),
      );
    }).pipe(ignoreElements(), outsideZone(this.zone));
  }

  /** Staff may choose another one while the microphone is open. */
  private get activationWord(): string {
    // Empty without a configuration or with nothing but blanks in it, which keeps `listen` from
    // opening the microphone.
    return this.accessibilityService.currentConfig?.activationWord.trim() ?? '';
  }

  /**
   * Errors are caught for each utterance, because one that reached the pipe in `listen` would end
   * the listening. `mergeMap` lets several recognitions run side by side, so a new utterance
   * doesn't drop an earlier one.
   */
  private recognise(utterance: Blob): Observable<string> {
    return this.speechRecognitionService.recognise(utterance).pipe(
      catchError((error: unknown) => {
        console.error(error); // people will say it again
        return EMPTY;
      }),
    );
  }

  private hear(text: string): void {
    this.speakingService.displayText$.next(text);
    if (!text.trim()) return;
    const command = detectVoiceCommand(text, { activationWord: this.activationWord, isActive: this.accessibilityService.getIsActive() });
    // People also talk to each other beside a terminal, and say "ja".
    const isAnswer = command === VoiceCommand.Yes || command === VoiceCommand.No;
    const isTalk = command === VoiceCommand.ServiceIsDisabled || command === VoiceCommand.ActivationWordNotProvided;
    // An answer counts as input only while a question waits, and other commands unless they are
    // mere talk. So a "ja" without a question reports nothing, but an `Unknown` does.
    if (isAnswer ? !!this.speakingService.currentMessage$.value : !isTalk) this.userPresence.reportInput();
    // Cases that return skip the result and the forwarding below the switch. Those that break, and
    // commands without a case, get both.
    switch (command) {
      case VoiceCommand.ServiceIsDisabled:
        return;
      case VoiceCommand.Hello:
        this.handleHello().catch((error: unknown) => console.error(error));
        return;
      case VoiceCommand.Yes:
      case VoiceCommand.No:
        // The subject keeps nothing: a yes that came before a question can't answer it later.
        this.speakingService.confirmation$.next(command === VoiceCommand.Yes);
        return;
      case VoiceCommand.Homepage:
        void this.navigationService.navigateToHome();
        return;
      case VoiceCommand.Open:
        // Must be set before the command is forwarded, since a screen reads this value as soon as
        // `Open` arrives. With the activation word "Robo", "Robo, öffne Reis!" leaves "öffne
        // Reis!".
        this.speakingService.openCommandText$.next(afterActivationWord(text, this.activationWord));
        this.forwardVoiceCommand(command);
        return;
      case VoiceCommand.Stop:
        this.interactionService.endScan();
        break;
      case VoiceCommand.VolumeByNumber:
        // Set before the command goes out below, so that whoever follows it finds the new number.
        this.speakingService.desiredVolume$.next(extractFirstNumberInRange(text));
        break;
      case VoiceCommand.Unknown:
        void this.interactionService.playSound('Befehl nicht erkannt');
        break;
    }
    this.speakingService.voiceCommandResult$.next({ detectedCommand: command, recognizedText: text });
    this.forwardVoiceCommand(command);
  }

  private forwardVoiceCommand(command: VoiceCommand): void {
    this.speakingService.voiceCommand$.next(command);
  }

  /** Somebody has introduced himself: he may want the accessibility features. */
  private async handleHello(): Promise<void> {
    const { currentMessage$, confirmation$ } = this.speakingService;
    // One question at a time: a greeting is ignored while any question is still waiting.
    if (this.accessibilityService.getIsActive() || currentMessage$.value) return;
    const question = 'Sollen die Bedienungshilfen aktiviert werden?';
    currentMessage$.next(question);
    // `firstValueFrom` subscribes right away, so an answer counts even while the question is still
    // being spoken. When the time is up, `timeout` gives `false`, the same as a no.
    const answer = firstValueFrom(confirmation$.pipe(timeout({ first: answerTime, with: () => of(false) })));
    this.say(question);
    const isWanted = await answer;
    // Needed after either answer: a question left here would block later greetings and make every
    // stray "ja" count as input.
    currentMessage$.next(undefined);
    if (!isWanted) return;
    this.accessibilityService.isActive$.next(true);
    this.say('Bedienungshilfen aktiviert');
  }

  /** Speaks although the features may be off. */
  private say(text: string): void {
    // A failure is only logged, so the question stays open on the screen even if it can't be
    // heard.
    this.accessibilityService.playSound(text).catch((error: unknown) => console.error(error));
  }
}
