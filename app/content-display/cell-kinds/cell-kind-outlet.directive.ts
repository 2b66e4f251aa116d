import { DestroyRef, Directive, type OnInit, ViewContainerRef, inject, input, inputBinding } from '@angular/core';
import type { CompositionContent } from '../../model/contents/composition-content';
import { ContentDisplayComponent } from '../content-display.component';
import type { CellKind } from './cell-kind';

/** The place of a kind's display in its cell, empty until the display has loaded. */
@Directive({ selector: '[cellKind]' })
export class CellKindOutletDirective implements OnInit {
  private readonly place = inject(ViewContainerRef);
  private readonly page = inject(ContentDisplayComponent);
  private readonly destroyRef = inject(DestroyRef);

  readonly cellKind = input.required<CellKind>();
  readonly cellContent = input.required<CompositionContent>();

  ngOnInit(): void {
    this.show().catch((error: unknown) => console.error('A page cell stays empty:', error));
  }

  private async show(): Promise<void> {
    const component = await this.cellKind().load();
    if (this.destroyRef.destroyed) return;
    const { instance } = this.place.createComponent(component, { bindings: [inputBinding('content', this.cellContent)] });
    const content = this.cellContent();
    this.page.displays.update((displays) => [...displays, { content, display: instance }]);
    this.destroyRef.onDestroy(() => this.page.displays.update((displays) => displays.filter(({ display }) => display !== instance)));
  }
}
