/*
 * Edits the recipients of a mail action. The list starts with one preset entry, which stored data
 * replaces on initialisation, and an effect reports each new list to the parent. The existing data
 * is read just once, so the parent may pass the reported action back in without disturbing the
 * list.
 */
import { ChangeDetectionStrategy, Component, type OnInit, effect, input, output, signal } from '@angular/core';
import type { LearningAction } from '../../../model/learning-paths/learning-path';
import { InfoTagComponent } from '../../../staff-kit/info-tag.component';
import { ActionRecipientsComponent } from './action-recipients.component';

type MailAction = NonNullable<LearningAction['mailAction']>;

/** Who gets a mail about what a participant has done. */
@Component({
  selector: 'learningpath-send-mail-action',
  imports: [ActionRecipientsComponent, InfoTagComponent],
  template: `
    <p class="note">
      Betreff und Inhalt werden automatisch erstellt
      <frontend-info-tag text="Lernpfad, Teilnehmender sowie die auslösende Lerneinheit mit zugehöriger Bedingung." />
    </p>
    <h2>Email versenden an</h2>
    <learningpath-action-recipients [(mailAdresses)]="mailAdresses" />
  `,
  styleUrl: './action-editor.css',
  styles: `
    .note {
      display: flex;
      align-items: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SendMailActionComponent implements OnInit {
  /** What it starts from. */
  readonly existingData = input<MailAction>();
  readonly invalid = output<boolean>();
  readonly actionData = output<MailAction>();

  /**
   * Stays in place for a new action, which is thereby valid from the start.
   */
  protected readonly mailAdresses = signal<readonly string[]>(['%teacher%']);

  constructor() {
    effect(() => {
      const mailAdresses = [...this.mailAdresses()];
      this.invalid.emit(!mailAdresses.length);
      // An empty list is reported as invalid and not as data: the parent's action keeps the last
      // recipients it got, while confirming is disabled.
      if (mailAdresses.length) this.actionData.emit({ mailAdresses });
    });
  }

  ngOnInit(): void {
    const stored = this.existingData();
    if (stored) this.mailAdresses.set(stored.mailAdresses);
  }
}
