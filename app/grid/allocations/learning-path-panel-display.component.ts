/*
 * Draws a learning path as one button with its content, colour and a route icon, and tells its
 * parent of clicks and context menu events. It keeps no state of its own and opens nothing itself:
 * what it shows comes from its inputs. The native click ends at the button and goes on as an
 * output without a value, while the context menu event is handed over whole, so that the parent
 * can still prevent or stop it.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { ReachableDirective } from '../../interaction/reachable.directive';
import type { PanelColor } from '../../model/board/panel-color';
import type { QuestionContent } from '../../model/contents/question-content';
import type { LearningPath } from '../../model/learning-paths/learning-path';
import { IconComponent } from '../../shell/icon/icon.component';
import { SimpleCommonContentPanelDisplayComponent } from '../../tasks/shared/simple-common-content-panel-display.component';

/** The face of a learning path. */
@Component({
  selector: 'learningpath-learning-path-panel-display',
  imports: [IconComponent, ReachableDirective, SimpleCommonContentPanelDisplayComponent],
  template: `
    <button
      type="button"
      class="touchable"
      [reachable]="learningPath().name"
      [reachableSound]="learningPathPanel().audioContent"
      [reachablePlace]="place()"
      [attr.aria-label]="label() || learningPath().name"
      [attr.aria-disabled]="locked() || null"
      (click)="touch($event)"
      (contextmenu)="contextMenu.emit($event)"
    >
      <dadez-ui-simple-common-content-panel-display [content]="learningPathPanel()" [color]="colorPalette()" />
      <frontend-icon name="route" [size]="25" />
    </button>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
      min-height: 0;
    }
    button {
      position: relative;
      width: 100%;
      height: 100%;
      border-radius: var(--radius-tile);
      container-type: size;
      --bottom-mark-room: min(20px, 8cqmin);
    }
    button.pressed {
      scale: 0.97;
    }
    frontend-icon {
      position: absolute;
      right: var(--space);
      bottom: var(--space);
    }
    /* On a phone the picture and its words need the room. */
    @container (max-width: 150px) {
      frontend-icon {
        right: var(--space-half);
        bottom: var(--space-half);
        scale: 0.7;
        transform-origin: bottom right;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LearningPathPanelDisplayComponent {
  /**
   * Only its name is used here, and label takes precedence over it in the aria-label.
   */
  readonly learningPath = input.required<LearningPath>();
  readonly learningPathPanel = input.required<QuestionContent>();
  readonly colorPalette = input.required<PanelColor>();
  /** Where more is to be said than its name. */
  readonly label = input<string>();
  /**
   * Sets aria-disabled and nothing else: clicks are still emitted, so the parent decides what they
   * do. False becomes null, which removes the attribute.
   */
  readonly locked = input(false);
  /** On its board, for people who go from tile to tile. */
  readonly place = input<{ row: number; column: number }>();
  readonly click = output<void>();
  /**
   * Event names are case-sensitive, so the bubbling native contextmenu doesn't reach listeners of
   * this output a second time.
   */
  readonly contextMenu = output<MouseEvent>();

  /** The browser's own event has the output's name and would reach its listeners, too. */
  protected touch(event: Event): void {
    event.stopPropagation();
    this.click.emit();
  }
}
