/*
 * Shows the question and the picture of a picture task inside its editor, with a button stretched
 * over the picture so that it takes clicks and keys. Its data comes from the draft behind `tools`:
 * `task` and `picture` follow that draft, and typed text goes back into it. A press on the picture
 * is first offered to the parent through `touched`; only when the parent leaves it alone do the
 * tools open the editing of the picture. What the parent projects comes after the button and so
 * lies above it.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, computed, inject, input, output, viewChild } from '@angular/core';
import { CoreHttpService } from '../../../core/platform/http/core-http.service';
import type { PictureContent } from '../../../model/contents/picture-content';
import { ScalingMode } from '../../../model/options/scaling-mode';
import { TaskPictureComponent } from '../../../tasks/shared/task-picture.component';
import { EditableTextDirective } from '../../../editing/simple-contents/editable-text.directive';
import type { Size } from '../../../model/size';
import type { TaskPartToolsComponent } from '../parts/task-part-tools.component';
import { pictureAddress } from '../../../editing/simple-contents/picture-address';

/** The question of a picture task, and its picture with what is placed inside. */
@Component({
  selector: 'frontend-picture-task-surface',
  imports: [EditableTextDirective, TaskPictureComponent],
  template: `
    @if (task().textContent; as text) {
      <div
        #words
        class="text"
        aria-label="Aufgabenstellung"
        [class.below]="task().style?.textContentPosition !== 'top-middle'"
        [frontendEditableText]="text.text"
        [isNew]="tools().partWithNewText === tools().draft().content"
        [style.flex-basis.%]="
          lineHeight() *
          text.style.scale *
          text.text.split(
            '
'
          ).length
        "
        [style.font-family]="text.style.fontFamily"
        [style.color]="text.style.color"
        [style.font-weight]="text.style.bold ? 'bold' : null"
        [style.font-style]="text.style.italic ? 'italic' : null"
        [style.text-decoration]="text.style.underline ? 'underline' : null"
        (written)="write($event)"
        (pressed)="tools().editText($event, tools().draft().content, words)"
      ></div>
    }
    @if (picture(); as picture) {
      <frontend-task-picture [picture]="picture" [fit]="fit()">
        <button
          #ground
          type="button"
          class="ground"
          aria-label="Bild bearbeiten"
          (click)="press($event, ground)"
          (contextmenu)="$event.preventDefault(); $event.stopPropagation(); tools().editPicture($event, tools().draft().content, ground)"
        ></button>
        <ng-content />
      </frontend-task-picture>
    } @else {
      <p class="hint">Hier kommt ein Bild hin.</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-direction: column;
      gap: var(--space);
      min-width: 0;
      min-height: 0;
    }
    .text {
      flex: 0 1 auto;
      min-height: 3rem;
      overflow: hidden;
      border-radius: var(--radius);
      line-height: 1.1;
      text-align: center;
      white-space: pre-wrap;
    }
    .text:hover {
      background: var(--dadez-blue-tint);
    }
    .below {
      order: 1;
    }
    frontend-task-picture {
      flex: 1;
    }
    .ground {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
      border: 0;
      background: none;
    }
    .hint {
      display: grid;
      flex: 1;
      place-items: center;
      margin: 0;
      border: 2px dashed var(--line);
      border-radius: var(--radius);
      color: var(--text-muted);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureTaskSurfaceComponent {
  private readonly coreHttpService = inject(CoreHttpService);

  readonly tools = input.required<TaskPartToolsComponent>();
  /** Of the question, in percent of the whole. */
  readonly lineHeight = input(15);
  /**
   * The smaller ratio wins, so the whole picture stays visible in its proportions: 400 by 200
   * within 800 by 300 gives the factors 2 and 1.5, hence 600 by 300. Small pictures are enlarged
   * too. A parent may pass another rule.
   */
  readonly fit = input((available: Size, { width, height }: Size): Size => {
    const factor = Math.min(available.width / width, available.height / height);
    return { width: width * factor, height: height * factor };
  });
  /** Where the picture was touched, in percent. Whoever does something there says so with `preventDefault`. */
  readonly touched = output<{ x: number; y: number; event: Event }>();

  /**
   * Exists only while there is a picture; without one `size` falls back to zero by zero.
   */
  private readonly area = viewChild(TaskPictureComponent);
  protected readonly words = viewChild<ElementRef<HTMLElement>>('words');

  /**
   * The draft changes its content in place, so the bare object would look unchanged to whatever
   * depends on it. The shallow copy is a new reference after every change; the records nested in
   * it are still those of the draft.
   */
  protected readonly task = computed(() => ({ ...this.tools().draft().task() }));
  /**
   * Without a file this is undefined, and the template shows its hint instead. The style is made
   * for this display alone and does not touch the one in the task.
   */
  protected readonly picture = computed((): PictureContent | undefined => {
    const { pictureContent } = this.task();
    return (
      (pictureContent?.file && {
        filePath: pictureAddress(pictureContent.file, this.coreHttpService.PictureUrl),
        style: { size: 0, scaleType: ScalingMode.ScaleToFit },
      }) ||
      undefined
    );
  });
  /** Of the picture on the screen, in pixels. */
  readonly size = computed(() => this.area()?.size() ?? { width: 0, height: 0 });

  /**
   * The question belongs to the task as a whole, so the content itself is the part to write to.
   * The draft ignores text that is the same as before.
   */
  protected write(text: string): void {
    const draft = this.tools().draft();
    draft.write(draft.content, text);
  }

  protected press(event: MouseEvent, ground: HTMLElement): void {
    const { left, top, width, height } = ground.getBoundingClientRect();
    // A click made with the keyboard has a `detail` of 0 and no useful pointer position, so the
    // middle of the picture stands in for it.
    const isByKey = event.detail === 0;
    // Measured against the button, which fills the picture: 150 pixels from the left edge of a
    // button 600 wide gives an x of 25.
    const place = isByKey ? { x: 50, y: 50 } : { x: ((event.clientX - left) / width) * 100, y: ((event.clientY - top) / height) * 100 };
    this.touched.emit({ ...place, event });
    // Outputs call their listeners at once, so a `preventDefault` by the parent is already visible
    // here. Asking before `emit` would open the picture's editing every time.
    if (!event.defaultPrevented) this.tools().editPicture(event, this.tools().draft().content, ground);
  }
}
