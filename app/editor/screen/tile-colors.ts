import { Injectable, computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Panel } from '../../model/board/panel';
import type { PanelColor } from '../../model/board/panel-color';
import type { PanelSettings } from '../../model/board/panel-settings';
import { EditorSession } from '../editor-session';
import { EditorService } from '../editor.service';

/** The colours of the tile under work: its own, or those of its place on the board. */
@Injectable()
export class TileColors {
  private readonly session = inject(EditorSession);
  private readonly editorService = inject(EditorService);

  /** What the board's design gives the place. Absent until it is known. */
  readonly inheritedColor = signal<PanelColor | undefined>(undefined);
  readonly color = computed(() => this.session.settings()?.backgroundColor ?? this.inheritedColor());

  async load(panel: Panel): Promise<void> {
    try {
      this.inheritedColor.set(await firstValueFrom(this.editorService.getPanelColor(panel)));
    } catch {
      // Logged with the request. The tile can be edited without.
    }
  }

  /** Absent: those of its place again. */
  change(backgroundColor: PanelColor | undefined): void {
    if (isSame(backgroundColor, this.color())) return; // told by a picker that has just opened
    this.session.settings.update((settings) => settings && { ...settings, backgroundColor });
  }

  /** A tile in the colours of its place follows the board's design when that changes. */
  withoutInherited(settings: PanelSettings): PanelSettings {
    return isSame(settings.backgroundColor, this.inheritedColor()) ? { ...settings, backgroundColor: undefined } : settings;
  }
}

function isSame(one: PanelColor | null | undefined, other: PanelColor | undefined): boolean {
  return !!one && !!other && (['normal', 'hover', 'down'] as const).every((state) => one[state] === other[state]);
}
