import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  DestroyRef,
  NgZone,
  Renderer2,
  booleanAttribute,
  effect,
  inject,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { Dialog } from 'primeng/dialog';
import { DomHandler } from 'primeng/dom';
import { Subject, takeUntil } from 'rxjs';
import { Dialogs, OPEN_DIALOG, type OpenDialog } from '../../core/dialogs/dialogs';
import { rememberFocus } from '../../core/dialogs/focus-return';
import { showFailure } from '../../core/dialogs/toast/request-failure';
import { ToastService } from '../../core/dialogs/toast/toast.service';
import { mayDropChanges } from '../../core/dialogs/unsaved-changes';
import { Presses } from '../../core/platform/browser/presses';
import { KitTheme } from '../theme/kit-theme';

/** Milliseconds, by when a window's contents are there. */
const FOCUS_AFTER = 150;

/**
 * The window of every dialog. What `Dialogs` opens gets it by itself. A component that keeps its state from one opening to
 * the next has it in its own template, as a rule around a `frontend-dialog-frame`.
 */
@Component({
  selector: 'frontend-dialog',
  imports: [Dialog],
  template: `
    <!-- The kit's dialog hides itself before it tells. When this one stays, the binding alone sees no change. -->
    <p-dialog
      #window
      appendTo="body"
      styleClass="dialog-window"
      [closable]="closable()"
      [closeOnEscape]="false"
      [dismissableMask]="dismissable()"
      [draggable]="draggable()"
      [focusOnShow]="false"
      [header]="header()"
      [maximizable]="maximizable()"
      [modal]="true"
      [resizable]="false"
      [style]="size()"
      [visible]="isOpen() && hasLook()"
      (visibleChange)="dismiss(); window.visible = isOpen()"
      (onShow)="takeFocus(window); shown.emit()"
      (onHide)="hidden.emit()"
    >
      <ng-content />
    </p-dialog>
  `,
  styleUrl: './dialog.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: OPEN_DIALOG, useExisting: DialogComponent }],
})
export class DialogComponent implements OpenDialog<unknown, unknown> {
  private readonly document = inject(DOCUMENT);
  private readonly dialogs = inject(Dialogs);
  private readonly renderer = inject(Renderer2);
  private readonly zone = inject(NgZone);
  private readonly presses = inject(Presses);
  private readonly window = viewChild(Dialog);
  private readonly toastService = inject(ToastService);

  readonly header = input.required<string>();
  readonly isOpen = model(false);
  /** CSS properties that give it a size or a place of its own. */
  readonly size = input<Record<string, string | undefined>>({});
  readonly closable = input(true, { transform: booleanAttribute });
  /** A touch beside it closes it, too. */
  readonly dismissable = input(false, { transform: booleanAttribute });
  readonly draggable = input(false, { transform: booleanAttribute });
  /** It can be made as large as the screen. */
  readonly maximizable = input(false, { transform: booleanAttribute });
  /** What `injectDialog` gives to the contents. */
  readonly dialogData = input<unknown>();
  /** Once for each opening, with the result. The window is still on its way out. */
  readonly closed = output<unknown>();
  /** It stands still and has the focus. */
  readonly shown = output<void>();
  /** Nothing can be seen of it any more. */
  readonly hidden = output<void>();

  /** Without the kit's look a window would be transparent. */
  protected readonly hasLook = inject(KitTheme).isApplied;
  private hasChanges = () => false;
  private returnFocus?: () => void;
  private noteClosed?: () => void;
  /** Before the focus goes back: a question that goes with the window takes it along. */
  private readonly closing = new Subject<void>();

  constructor() {
    const kitTheme = inject(KitTheme);
    effect((onCleanup) => {
      if (!this.isOpen()) return;
      // The kit's tabs let no key out: theirs are heard on the way in.
      for (const capture of [false, true]) {
        const listener = (event: Event) => {
          if (isOnTab(event) === capture) this.escape(event);
        };
        onCleanup(this.renderer.listen('document', 'keydown.escape', listener, { capture }));
      }
    });
    effect(() => {
      if (!this.isOpen()) return this.giveFocusBack();
      this.returnFocus ??= rememberFocus(this.document);
      this.noteClosed ??= this.dialogs.noteOpen();
      kitTheme.load().catch((error: unknown) => {
        this.close();
        showFailure(this.toastService, 'Das Fenster konnte nicht geöffnet werden.', error);
      });
    });
    effect(() => this.isOpen() && this.hasLook() && this.presses.screenHasChanged());
    inject(DestroyRef).onDestroy(() => this.noteClosed?.());
  }

  get data(): unknown {
    return this.dialogData();
  }

  close(result?: unknown): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.closing.next();
    // At once: what follows may open the next dialog, which remembers where the focus was.
    this.giveFocusBack();
    this.closed.emit(result);
  }

  protect(hasChanges: () => boolean): void {
    this.hasChanges = hasChanges;
  }

  /** Closed by its cross, by Escape or by a touch beside it. Once the changes have been stored, nobody is asked any more. */
  dismiss(): void {
    if (!this.hasChanges()) return this.close();
    mayDropChanges(this.dialogs)
      .pipe(takeUntil(this.closing))
      .subscribe((isConfirmed) => isConfirmed && this.close());
  }

  /** To the control with the attribute `takesFocus`, else to the first. Whoever was quicker stays where he is. */
  protected takeFocus(window: Dialog): void {
    const content = window.contentViewChild?.nativeElement as HTMLElement | undefined;
    if (content?.contains(this.document.activeElement)) return;
    const marked = content?.querySelector<HTMLElement>('[takesFocus]');
    // The kit's buttons and searches have theirs inside.
    const wanted = marked?.querySelector<HTMLElement>('input, button') ?? marked;
    if (wanted) return wanted.focus();
    // The kit would do the same, but also take the focus from those who write by then.
    const places = [window.contentViewChild, window.footerViewChild, window.headerViewChild];
    const [first] = places.flatMap((place) => (place ? (DomHandler.getFocusableElements(place.nativeElement) as HTMLElement[]) : []));
    // By then somebody may write there, or in a bubble that belongs to the window.
    const isTaken = () => content?.contains(this.document.activeElement) || !!this.document.activeElement?.closest('.p-popover');
    this.zone.runOutsideAngular(() => setTimeout(() => isTaken() || first?.focus(), FOCUS_AFTER));
  }

  /** The kit would do this itself, but after some of its menus it takes the window for one that is covered. */
  private escape(event: Event): void {
    if (!this.closable() || event.defaultPrevented || this.isCovered()) return;
    event.preventDefault();
    // A text that is being written counts as soon as it is left.
    const { activeElement } = this.document;
    if (activeElement instanceof HTMLElement && activeElement.closest('.dialog-window')) {
      activeElement.blur();
      activeElement.focus();
    }
    this.dismiss();
  }

  /** By another window, a menu or a bubble, which closes first. */
  private isCovered(): boolean {
    const place = Number(this.window()?.wrapper?.style.zIndex);
    return [...this.document.body.children].some(
      (other) => other instanceof HTMLElement && Number(other.style.zIndex) > place && !other.matches('.p-toast, .p-tooltip'),
    );
  }

  private giveFocusBack(): void {
    this.noteClosed?.();
    this.noteClosed = undefined;
    const { returnFocus } = this;
    if (!returnFocus) return;
    this.returnFocus = undefined;
    this.presses.screenHasChanged();
    // The window stays on the page for the time of its motion; nobody should go on typing there.
    const { activeElement } = this.document;
    if (activeElement instanceof HTMLElement && activeElement.closest('.dialog-window')) activeElement.blur();
    returnFocus();
  }
}

function isOnTab({ target }: Event): boolean {
  return target instanceof Element && !!target.closest('p-tab');
}
