/*
 * Ends a content's row with its buttons; what a row puts between the tags comes first. Frame and
 * play order show only if their dialog is registered in contentDialogs and the content is of a
 * fitting kind, while delete is always there. The presses go to ContentActions together with the
 * content, so nothing is changed here.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import type { EditorContent } from '../../../model/editor/editor-content';
import { ContentActions } from '../content-actions';
import { contentDialogs } from '../content-dialogs';
import { isOrderedBox } from '../play-order';

/** What can be done with every content of a kind: boxes have a frame and a turn, and all can be deleted. Others go before. */
@Component({
  selector: 'frontend-content-buttons',
  imports: [Button, Tooltip],
  template: `
    <ng-content />
    @if (hasFrame()) {
      <p-button
        icon="custom-icon-border-style"
        severity="secondary"
        pTooltip="Rahmeneinstellungen"
        ariaLabel="Rahmeneinstellungen"
        [outlined]="true"
        (onClick)="actions.onOpenBoxedStyleDialog(content())"
      />
    }
    @if (hasOrder()) {
      <p-button
        icon="custom-icon-video-play-circle"
        severity="secondary"
        pTooltip="Abspielreihenfolge"
        ariaLabel="Abspielreihenfolge"
        [outlined]="true"
        (onClick)="actions.onOpenBoxedPlayDialog(content())"
      />
    }
    <p-button
      icon="custom-icon-delete"
      severity="danger"
      [ariaLabel]="deleteLabel()"
      [outlined]="true"
      [pTooltip]="deleteLabel()"
      (onClick)="actions.removeContent(content())"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: flex-end;
      gap: var(--space);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentButtonsComponent {
  protected readonly actions = inject(ContentActions);

  readonly content = input.required<EditorContent>();
  /**
   * Used as tooltip and as the name for screen readers, so a row that sets its own text changes
   * both.
   */
  readonly deleteLabel = input('Löschen');

  /**
   * A content counts as a box if its record has the key location. The operator asks for the key
   * and not for its value, so even a location of undefined would bring up the button.
   */
  protected readonly hasFrame = computed(() => !!contentDialogs.frame && 'location' in this.content().content);
  /**
   * Stricter than hasFrame: having a frame isn't enough, as isOrderedBox has to agree that the
   * content takes turns.
   */
  protected readonly hasOrder = computed(() => !!contentDialogs.playOrder && isOrderedBox(this.content()));
}
