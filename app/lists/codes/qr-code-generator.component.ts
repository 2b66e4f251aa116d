/*
 * Draws a QR code from a first and a last name while they are typed, and saves it as a picture
 * with the name written below. Each change of a name queues a new drawing on the visible canvas.
 * Saving waits for that queue, then copies the canvas into a larger one and stores it as PNG. The
 * queue is a single promise that drawing and saving share.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  type ElementRef,
  afterRenderEffect,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Button } from 'primeng/button';
import { InputText } from 'primeng/inputtext';
import { saveFile } from '../../core/media/files/save-file';
import type { PersonQrCode } from '../../model/lists/person-qr-code';

/** Makes the code that somebody holds before the camera of a page to sign in. */
@Component({
  selector: 'frontend-qr-code-generator',
  imports: [Button, FormsModule, InputText],
  template: `
    <form (ngSubmit)="exportQRCode()">
      <h2>QR-Code erstellen</h2>
      <p>
        Mit diesem Code meldet sich jemand vor der Kamera bei einer Liste an oder ab. Im gespeicherten Bild steht der Name unter dem Code.
      </p>
      <div class="name">
        <label for="qr-first-name">Vorname:</label>
        <input pInputText id="qr-first-name" name="firstname" autocomplete="off" required [(ngModel)]="firstname" />
      </div>
      <div class="name">
        <label for="qr-last-name">Nachname:</label>
        <input pInputText id="qr-last-name" name="lastname" autocomplete="off" required [(ngModel)]="lastname" />
      </div>
      <canvas
        #canvas
        role="img"
        [attr.aria-label]="validData() ? 'QR-Code von ' + firstname() + ' ' + lastname() : 'Noch kein QR-Code'"
      ></canvas>
      <p-button icon="custom-icon-save" label="Speichern" severity="secondary" type="submit" [disabled]="!validData()" [raised]="true" />
    </form>
  `,
  styles: `
    form {
      display: flex;
      flex-direction: column;
      gap: var(--space-2);
      width: min(32rem, 100%);
      margin: var(--space-3) auto;
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-tile);
    }
    .name {
      display: flex;
      align-items: center;
      gap: var(--space);
    }
    label {
      flex: none;
      width: 7rem;
      font-weight: 700;
    }
    input {
      flex: 1;
      min-width: 0;
    }
    canvas {
      align-self: center;
      width: 256px;
      height: 256px;
      border: 1px solid var(--line);
    }
    p-button {
      align-self: flex-end;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrCodeGeneratorComponent {
  private readonly document = inject(DOCUMENT);

  protected readonly firstname = signal('');
  protected readonly lastname = signal('');
  protected readonly validData = computed(() => !!this.firstname() && !!this.lastname());
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  /** Ready once the code shows the names as they are now. */
  private drawing: Promise<void> = Promise.resolve();

  constructor() {
    // Runs after rendering, when the canvas is in place, and again whenever a name changes.
    afterRenderEffect(() => {
      // The names are read here and not inside `then`, where the effect would no longer notice
      // them and typing would not redraw the code.
      const code: PersonQrCode = { firstname: this.firstname(), lastname: this.lastname() };
      const canvas = this.canvas().nativeElement;
      // Each drawing starts only after the one before has ended. Typing A, AB, ABC thus always
      // leaves ABC on the canvas, even if the first drawing takes longest because the library is
      // still loading.
      this.drawing = this.drawing.then(() => this.updateQRCode(canvas, code));
    });
  }

  protected exportQRCode(): void {
    if (!this.validData()) return;
    const name = `${this.firstname()}_${this.lastname()}.png`;
    // `toBlob` passes null when no picture could be made, and then nothing is saved.
    void this.drawing.then(() => this.withName().toBlob((picture) => picture && saveFile(this.document, picture, name)));
  }

  /** Many codes look alike: each says whose it is. */
  private withName(): HTMLCanvasElement {
    const code = this.canvas().nativeElement;
    // A separate canvas keeps the text off the one on the screen.
    const picture = this.document.createElement('canvas');
    picture.width = code.width;
    // Leaves room for two lines of text. Under a code 256 high their baselines lie at 268 and 294,
    // and the picture ends at 312. The size is set before drawing because setting it clears a
    // canvas.
    picture.height = code.height + 56;
    const context = picture.getContext('2d')!;
    context.fillStyle = 'white';
    // A new canvas is transparent, and the black text needs a light ground in whatever program
    // shows the picture.
    context.fillRect(0, 0, picture.width, picture.height);
    context.drawImage(code, 0, 0);
    context.fillStyle = 'black';
    context.font = '500 20px Roboto, sans-serif';
    context.textAlign = 'center';
    // The last argument is the greatest width: longer names are squeezed to fit, which leaves 8
    // pixels free on either side.
    [this.firstname(), this.lastname()].forEach((name, line) =>
      context.fillText(name, picture.width / 2, code.height + 12 + 26 * line, picture.width - 16),
    );
    return picture;
  }

  /**
   * Handles its own errors, as a rejected promise in `drawing` would skip every later drawing and
   * saving. After a failure the next change of a name simply tries again.
   */
  private async updateQRCode(canvas: HTMLCanvasElement, { firstname, lastname }: PersonQrCode): Promise<void> {
    try {
      const { default: qrCode } = await import('qrcode'); // the built application knows no other export
      await qrCode.toCanvas(canvas, JSON.stringify({ firstname, lastname }), { width: 256, errorCorrectionLevel: 'M' });
    } catch (error) {
      console.error('The QR code could not be drawn', error);
    }
  }
}
