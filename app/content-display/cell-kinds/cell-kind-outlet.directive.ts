/*
 * Loads the display of a cell kind, creates it in place and connects it to the page. ngOnInit
 * starts show(), which waits for the component class, binds the inputs and outputs that the kind
 * names, and hands the instance to introduce(). That registers the display with the page until the
 * directive is destroyed, and passes on whether it is in use.
 */
import {
  DestroyRef,
  Directive,
  ErrorHandler,
  Injector,
  type OnInit,
  ViewContainerRef,
  computed,
  effect,
  inject,
  input,
  inputBinding,
  outputBinding,
  signal,
  untracked,
} from '@angular/core';
import { loadPatiently } from '../../core/platform/load-patiently';
import type { CompositionContent } from '../../model/contents/composition-content';
import { DisplayState } from '../display-state';
import type { CellDisplay } from './cell-display';
import type { CellKind } from './cell-kind';

/** The place of a kind's display in its cell, empty until the display has loaded. */
@Directive({ selector: '[cellKind]', exportAs: 'cellKind' })
export class CellKindOutletDirective implements OnInit {
  private readonly place = inject(ViewContainerRef);
  private readonly page = inject(DisplayState);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly errorHandler = inject(ErrorHandler);

  readonly cellKind = input.required<CellKind>();
  readonly cellContent = input.required<CompositionContent>();

  readonly isLoading = signal(true);

  ngOnInit(): void {
    // Not awaited by Angular, so errors are handed on here; isLoading ends after a failure too.
    this.show()
      .catch((error: unknown) => this.errorHandler.handleError(error))
      .finally(() => this.isLoading.set(false));
  }

  private async show(): Promise<void> {
    // Kind and content are read once: a later change of these two inputs doesn't replace the
    // display.
    const kind = this.cellKind();
    const content = this.cellContent();
    const component = await loadPatiently(() => kind.load());
    const cell = (this.place.element.nativeElement as Node).parentElement?.closest('.cell');
    // While the class was loading, the directive may have been destroyed, and nothing may be
    // created then.
    if (this.destroyRef.destroyed || !cell) return;

    const inputs = computed(() => kind.inputs(content, this.page, cell) as Record<string, unknown> | undefined);
    // The set of names is fixed here, while the values stay live through the bindings below. A
    // name that appears later isn't bound; one that disappears yields undefined.
    const names = Object.keys(untracked(inputs) ?? {});
    if (names.length === 0) return;
    const { instance } = this.place.createComponent(component, {
      bindings: [
        ...names.map((name) => inputBinding(name, () => inputs()?.[name])),
        ...Object.entries(kind.outputs?.(this.page) ?? {}).map(([name, listener]) => outputBinding(name, listener as () => void)),
      ],
    });
    this.introduce(instance, content);
  }

  private introduce(display: CellDisplay, content: CompositionContent): void {
    // A new array, since changing the old one in place wouldn't notify the signal's readers.
    this.page.displays.update((displays) => [...displays, { content, display }]);
    this.page.playback()?.reportPlayer(content);
    this.destroyRef.onDestroy(() => this.page.displays.update((displays) => displays.filter((shown) => shown.display !== display)));
    effect(
      (onCleanup) => {
        // The cleanup of the previous run has already released the page when this returns early.
        // It also runs when the effect is destroyed, so a display that vanishes while in use
        // doesn't keep the keys.
        if (!display.isInUse?.()) return;
        untracked(() => this.page.setInTextbox(true));
        onCleanup(() => this.page.setInTextbox(false));
      },
      { injector: this.injector },
    );
  }
}
