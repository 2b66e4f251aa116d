import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';

/** The logo that every bar shows. It outlives them, so that the next screen has it at once. */
@Injectable({ providedIn: 'root' })
export class LogoService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly address = signal<string | undefined>(undefined);
  /** Shown before an administrator has saved it. */
  readonly preview$ = new BehaviorSubject<string | undefined>(undefined);

  /** Address of the operator's own logo; "" stands for the standard one, nothing for "not known yet". */
  readonly customLogo = this.address.asReadonly();

  constructor() {
    this.preview$.subscribe((preview) => {
      if (this.address() !== undefined) this.address.set(preview ?? '');
    });
  }

  /** Asks for the stored logo. Nobody is left without one, or without the way back that hangs on it, by a failure. */
  refresh(): void {
    // Not by `PictureService`: everybody would load its tools for pictures, which only staff need.
    this.coreHttpService.getText('systemvariables/custom-logo').subscribe({
      next: (id) => this.address.set(id ? `${this.coreHttpService.PictureUrl}/${id}` : (this.preview$.value ?? '')),
      error: () => this.address.update((address) => address ?? this.preview$.value ?? ''),
    });
  }
}
