/*
 * Shows a picture whose address follows the `customLogo` signal, which the constructor asks the
 * service to refresh. An address is loaded through `SharedPictures`; an empty one, or a load that
 * fails, leads to the bundled picture. Until the first result there is no image at all.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, filter, of, switchMap } from 'rxjs';
import { LogoService } from '../../core/resources/administration/logo.service';
import { SharedPictures } from '../../core/media/pictures/shared-pictures';
import { ShellPathPipe } from '../../core/platform/terminal/shell-path.pipe';

/** The operator's logo, or the standard one. It fills its surroundings. */
@Component({
  selector: 'frontend-logo',
  template: `
    @if (address(); as address) {
      <img alt="" crossorigin="anonymous" [src]="address" />
    }
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
      height: 100%;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
      object-position: left;
    }
  `,
  providers: [ShellPathPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogoComponent {
  private readonly logoService = inject(LogoService);
  private readonly sharedPictures = inject(SharedPictures);
  private readonly standardLogo = inject(ShellPathPipe).transform('/assets/res/dadez_logo.png');

  /**
   * While `customLogo` is undefined nothing passes, so the standard logo doesn't flash up first. A
   * newer address drops a load still under way.
   */
  protected readonly address = toSignal(
    toObservable(this.logoService.customLogo).pipe(
      filter((address) => address !== undefined),
      switchMap((address) => (address ? this.load(address) : of(this.standardLogo))),
    ),
  );

  constructor() {
    this.logoService.refresh();
  }

  /**
   * Errors are caught here, within the inner stream: caught further out, one failed load would end
   * the signal's source and later addresses would be ignored.
   */
  private load(address: string) {
    return this.sharedPictures.load(address).pipe(catchError(() => of(this.standardLogo)));
  }
}
