import { ChangeDetectionStrategy, Component, type ElementRef, DestroyRef, computed, inject, input, signal, viewChild } from '@angular/core';
import { Button } from 'primeng/button';
import { EMPTY, type Observable, catchError, from } from 'rxjs';
import { showFailure } from '../core/dialogs/toast/request-failure';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { PictureService } from '../core/media/pictures/picture.service';
import { SecureSrcDirective } from '../shell/pictures/secure-src.directive';

/** The portrait of a person or the picture of a group; another one can be chosen. */
@Component({
  selector: 'frontend-picture-field',
  imports: [Button, SecureSrcDirective],
  template: `
    <div class="circle">
      @if (chosenUrl(); as url) {
        <img alt="" [src]="url" />
      } @else if (picturePath()) {
        <img alt="" [secureSrc]="address()" />
      } @else {
        <img alt="" class="outline" [src]="substitute()" />
      }
    </div>
    <p-button label="Avatar hinzufügen" icon="custom-icon-avatar" [text]="true" (onClick)="openChooser()" />
    <input #chooser type="file" accept="image/*" hidden (change)="choose($event)" />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--space-half);
    }
    .circle {
      width: 7rem;
      height: 7rem;
      overflow: hidden;
      border-radius: var(--radius-round);
      background: var(--dadez-blue-tint);
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
    .outline {
      padding: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureFieldComponent {
  private readonly pictureService = inject(PictureService);
  private readonly toast = inject(ToastService);

  /** File id of the stored picture. */
  readonly picturePath = input<string | null | undefined>();
  /** Address of what is shown without a picture. */
  readonly substitute = input('/assets/icons/avatar.svg');

  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');
  protected readonly address = computed(() => `${this.pictureService.apiImageBaseUrl}/${this.picturePath()}`);
  protected readonly chosenUrl = signal<string | undefined>(undefined);
  private ready: Promise<File | undefined> = Promise.resolve(undefined);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.show(undefined));
  }

  /**
   * The new picture, ready to be sent; a large photo takes a moment. `undefined` when the stored one stays, and no value at
   * all when the picture can't be read: people have been told.
   */
  getFile(): Observable<File | undefined> {
    return from(this.ready).pipe(catchError(() => EMPTY));
  }

  hasNewPicture(): boolean {
    return !!this.chosenUrl();
  }

  protected openChooser(): void {
    const { nativeElement } = this.chooser();
    nativeElement.value = ''; // so that the same file can be chosen again
    nativeElement.click();
  }

  protected choose({ target }: Event): void {
    const file = (target as HTMLInputElement).files?.[0];
    if (!file) return;
    this.show(URL.createObjectURL(file));
    const ready = this.pictureService.loadEmblem(file);
    this.ready = ready;
    // Few browsers can show what some telephones make.
    const showConverted = (picture: File) => this.ready === ready && this.show(URL.createObjectURL(picture));
    ready.then(showConverted).catch((error: unknown) => {
      if (this.ready !== ready) return;
      this.ready = Promise.resolve(undefined);
      this.show(undefined);
      showFailure(this.toast, 'Das Bild konnte nicht gelesen werden.', error);
    });
  }

  private show(url: string | undefined): void {
    const former = this.chosenUrl();
    if (former) URL.revokeObjectURL(former);
    this.chosenUrl.set(url);
  }
}
