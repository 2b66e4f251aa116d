import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { SecureSrcDirective } from '../pictures/secure-src.directive';

/** A person as a circle: the picture, else a few letters, else the outline of a head. */
@Component({
  selector: 'frontend-legacy-avatar',
  imports: [SecureSrcDirective],
  template: `
    @if (image()) {
      <img alt="" [secureSrc]="image()" />
    } @else {
      {{ label() }}
    }
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
      width: 100%;
      height: auto;
      aspect-ratio: 1;
      overflow: hidden;
      border-radius: var(--radius-round);
      background-color: var(--dadez-blue-tint);
      background-size: 60%;
      color: var(--dadez-blue-dark);
      font-size: var(--font-size-large);
      font-weight: var(--font-weight-strong);
      forced-color-adjust: none;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
  host: { '[class.custom-icon-user]': '!label()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AvatarComponent {
  readonly label = input('');
  /** Address of a stored picture. */
  readonly image = input<string>();
}
