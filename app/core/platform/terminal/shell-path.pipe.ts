import { Pipe, type PipeTransform, inject } from '@angular/core';
import { DesktopShellService } from './desktop-shell.service';

/** Makes an absolute asset path resolve beside the start page inside the kiosk shell. */
@Pipe({ name: 'shellPath' })
export class ShellPathPipe implements PipeTransform {
  private readonly desktopShellService = inject(DesktopShellService);

  transform(path: string): string {
    return this.desktopShellService.isDesktopShell ? `./${path}` : path;
  }
}
