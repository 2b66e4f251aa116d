import { Injectable, inject, signal } from '@angular/core';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { UserService } from './user.service';

export interface UserFace {
  /** Address of the user's picture. */
  picture?: string;
  /** For users without a picture. */
  initials?: string;
}

/** How the user is shown in every bar. It outlives them, so that the next screen has it at once. */
@Injectable({ providedIn: 'root' })
export class UserFaceService {
  private readonly userService = inject(UserService);
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly latest = signal<UserFace>({});

  readonly face = this.latest.asReadonly();

  async refresh(): Promise<void> {
    const answer = await this.userService.getPicturePath().catch(() => undefined);
    // Without a network people keep the face that they know.
    if (!answer && this.latest().picture) return;
    const picturePath = answer?.picturePath;
    if (picturePath) this.latest.set({ picture: `${this.coreHttpService.PictureUrl}/${picturePath}` });
    else this.latest.set({ initials: abbreviate(await this.userService.getName()) });
  }
}

export function abbreviate(name: string | undefined): string {
  const initials = (name ?? '').split(' ').map((word) => word.charAt(0).toUpperCase());
  return initials.join('') || '?';
}
