/*
 * Shows one part of a task and lets staff write its text, mark it and delete it. Its view is
 * computed from a copy of the record, renewed through the draft that it reaches by way of tools.
 * Marks are written into the record itself and then reported to that draft, texts are handed to
 * the draft to write. Deleting is left to the owner, who hears of it through deletePanel.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { Button } from 'primeng/button';
import { Tooltip } from 'primeng/tooltip';
import { CoreHttpService } from '../../../core/platform/http/core-http.service';
import { ContentPositionService } from '../../../core/platform/browser/content-position.service';
import type { MultipleChoiceAnswerRecord, OrderingEntryRequest, TaskMediaRecord } from '../../../model/mappers/records/task.record';
import { SecureSrcDirective } from '../../../shell/pictures/secure-src.directive';
import { areaOf } from '../../../tasks/shared/item-placement';
import { pictureAddress } from '../../../editing/simple-contents/picture-address';
import { EditableTextDirective } from '../../../editing/simple-contents/editable-text.directive';
import { hasContent } from '../../../tasks/shared/item-content';
import { injectRemoval, isFilledIn } from '../../../editing/simple-contents/removal';
import type { TaskPartToolsComponent } from './task-part-tools.component';

/** One part of a task as participants will see it, with what staff need to give it a picture, a text and a sound. */
@Component({
  selector: 'frontend-task-content-editing-panel',
  imports: [Button, EditableTextDirective, SecureSrcDirective, Tooltip],
  templateUrl: './task-content-editing-panel.component.html',
  styleUrl: './task-content-editing-panel.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskContentEditingPanelComponent {
  private readonly contentPositionService = inject(ContentPositionService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly removal = injectRemoval();

  readonly content = input.required<TaskMediaRecord>();
  /** Does what the buttons ask for. */
  readonly tools = input.required<TaskPartToolsComponent>();
  /** For screen readers: "Frage", "Antwort 2" … */
  readonly name = input.required<string>();
  readonly isAnswer = input(false);
  readonly isOrderingEntry = input(false);
  readonly deletable = input(true);
  /** What is deleted together with the part. */
  readonly dependants = input<readonly TaskMediaRecord[]>([]);
  readonly deletePanel = output<void>();
  readonly contentChange = output<void>();

  /** The record as it is now. */
  protected readonly part = computed((): TaskMediaRecord & Partial<MultipleChoiceAnswerRecord & OrderingEntryRequest> => {
    // Makes the copy depend on the draft. Without this line a change inside the record would go
    // unnoticed, because content() still gives the same object.
    this.tools().draft().task();
    return { ...this.content() };
  });
  protected readonly look = computed(() => ({ ...this.part().textContent?.style }));
  /**
   * A text that has been added but not yet written counts as something here: textContent exists,
   * so the part is no longer empty.
   */
  protected readonly isEmpty = computed(() => !hasContent(this.part()) && !this.part().textContent);
  protected readonly picture = computed(() => {
    const file = this.part().pictureContent?.file;
    return file && pictureAddress(file, this.coreHttpService.PictureUrl);
  });

  /**
   * The defaults fill in for each place that is undefined. A style with nothing but a
   * textContentPosition gives 'center' and that place; no style at all gives 'center' and
   * 'bottom-middle'.
   */
  private readonly positions = computed(() => {
    const { mainContentPosition = 'center', textContentPosition = 'bottom-middle' } = this.part().style ?? {};
    return [mainContentPosition, textContentPosition] as const;
  });
  /**
   * Both places are needed for either area, along with whether the other content is there at all.
   * For the picture, a text without any letters still counts.
   */
  protected readonly pictureArea = computed(() =>
    areaOf(this.contentPositionService.getMainContentPosition(...this.positions(), !!this.part().textContent)),
  );
  protected readonly textPlace = computed(() => {
    const { pictureContent, videoContent } = this.part();
    const place = this.contentPositionService.getTextContentPosition(...this.positions(), !!(pictureContent || videoContent));
    return { area: areaOf(place), align: place.textAlign };
  });

  /**
   * A mark that was never set is undefined and becomes true at the first press. The draft is told
   * before contentChange goes out, so listeners find it up to date.
   */
  protected toggle(mark: 'correct' | 'isFixedAtStart'): void {
    const record = this.content() as Partial<Record<typeof mark, boolean>>;
    record[mark] = !record[mark];
    this.tools().draft().changed();
    this.contentChange.emit();
  }

  protected remove(): void {
    // One filled dependant is enough to count as filled in, even if the part itself is blank.
    // deletePanel is emitted only from the callback, so it waits for what removal decides.
    this.removal([this.content(), ...this.dependants()].some(isFilledIn), () => this.deletePanel.emit());
  }

  protected write(text: string): void {
    this.tools().draft().write(this.content(), text);
  }
}
