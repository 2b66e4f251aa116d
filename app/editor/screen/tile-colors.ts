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

  change(backgroundColor: PanelColor | undefined): void {
    this.session.settings.update((settings) => settings && { ...settings, backgroundColor });
  }

  /** A tile in the colours of its place follows the board's design when that changes. */
  withoutInherited(settings: PanelSettings): PanelSettings {
    const [own, inherited] = [settings.backgroundColor, this.inheritedColor()];
    const isSame = !!own && !!inherited && (['normal', 'hover', 'down'] as const).every((state) => own[state] === inherited[state]);
    return isSame ? { ...settings, backgroundColor: undefined } : settings;
  }
}
