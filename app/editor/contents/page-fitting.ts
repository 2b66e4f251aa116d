import { Injectable, inject } from '@angular/core';
import { KonvaScalingConfigService } from '../../canvas/konva-scaling-config.service';
import { KonvaScalingService } from '../../canvas/konva-scaling.service';
import type { CanvasEditorState } from '../../model/canvas/canvas-editor-state';
import type { ContentPage } from '../../model/editor/content-page';

/** After contents came, went or changed their height: shares the room of each area among them anew. */
@Injectable({ providedIn: 'root' })
export class PageFitting {
  private readonly scalingConfigs = inject(KonvaScalingConfigService);
  private readonly scaling = inject(KonvaScalingService);

  fit(canvas: CanvasEditorState, page: ContentPage): void {
    const { clientWidth, clientHeight } = canvas.stage.container();
    this.scalingConfigs.autoSetConfigs(page, clientWidth, clientHeight);
    this.scaling.rescaleAll(canvas);
  }
}
