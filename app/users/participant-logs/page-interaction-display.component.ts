/*
 * Draws a participant's interactions onto page pictures, shows them in pages of six and saves the
 * chosen ones. New interactions set off a new drawing and also put the page and the selection back
 * to the start. Each picture carries an object URL that lives as long as its drawing is in use and
 * is revoked afterwards. Selection works by object identity, so it holds only for the pictures of
 * the present drawing.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, effect, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Button } from 'primeng/button';
import { Paginator } from 'primeng/paginator';
import { NEVER, type Observable, concatWith, finalize, map, of, switchMap } from 'rxjs';
import { action } from '../../core/dialogs/action';
import type { PageInteraction } from '../../model/tasks/task-result';
import { LoadedDirective } from '../../shell/loading/loaded.directive';
import { PageInteractionDisplayService } from '../../tasks/page-interactions/page-interaction-display.service';

interface InteractionImage {
  image: Blob;
  /** Local. */
  address: string;
}

/** What a participant ticked and wrote, drawn onto the pictures of the pages. Staff can save the pictures. */
@Component({
  selector: 'frontend-page-interaction-display',
  imports: [Button, LoadedDirective, Paginator],
  templateUrl: './page-interaction-display.component.html',
  styleUrl: './page-interaction-display.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageInteractionDisplayComponent {
  private readonly pageInteractionDisplayService = inject(PageInteractionDisplayService);

  readonly pageInteractions = input.required<readonly PageInteraction[]>();
  readonly participantName = input.required<string>();
  readonly panelName = input.required<string>();

  protected readonly images = rxResource({ params: () => this.pageInteractions(), stream: ({ params }) => this.draw(params) });
  protected readonly imagesPerPage = 6;
  /**
   * Index of the first picture on the page, not a page number.
   */
  protected readonly first = linkedSignal({ source: this.pageInteractions, computation: () => 0 });
  protected readonly selectedImages = linkedSignal({
    source: this.pageInteractions,
    computation: (): readonly InteractionImage[] => [],
  });

  protected readonly saveSelectedImages = action(
    () => {
      const selected = this.selectedImages();
      // Filtering the drawn pictures rather than taking the selection itself keeps page order:
      // ticking the third and then the first saves first, third.
      const images = (this.images.value() ?? []).filter((image) => selected.includes(image)).map(({ image }) => image);
      const name = `${this.panelName()} - ${this.participantName()}`;
      if (images.length > 1) return this.pageInteractionDisplayService.saveImages(images, `${name}.zip`);
      // A single picture is saved as it is, several go into one archive. of() makes this branch an
      // observable like the other.
      return of(this.pageInteractionDisplayService.saveImage(images[0], `${name}.png`));
    },
    { failure: 'Die Bilder konnten nicht gespeichert werden.' },
  );

  protected readonly preview = signal<InteractionImage | undefined>(undefined);
  private readonly previewDialog = viewChild<ElementRef<HTMLDialogElement>>('previewDialog');

  constructor() {
    // The element is undefined while the template has no dialog. Once it appears, the effect opens
    // it as a modal one, which needs this call and can't be had by an attribute.
    effect(() => this.previewDialog()?.nativeElement.showModal());
  }

  protected toggle(image: InteractionImage): void {
    // Makes a new array each time, as the signal would not notice a change within the old one.
    this.selectedImages.update((selected) =>
      selected.includes(image) ? selected.filter((other) => other !== image) : [...selected, image],
    );
  }

  private draw(interactions: readonly PageInteraction[]): Observable<InteractionImage[]> {
    // Remembers the addresses for finalize. If the drawing is given up before it is done, this is
    // still empty and nothing has to be revoked.
    let images: InteractionImage[] = [];
    return this.pageInteractionDisplayService.loadCompositionsForPageInteractions(interactions).pipe(
      switchMap((contents) => this.pageInteractionDisplayService.renderInteractionImages(interactions, contents)),
      map((drawn) => (images = drawn.map((image) => ({ image, address: URL.createObjectURL(image) })))),
      // Ends when other interactions are shown, or none: until then the addresses are in use.
      concatWith(NEVER),
      finalize(() => images.forEach(({ address }) => URL.revokeObjectURL(address))),
    );
  }
}
