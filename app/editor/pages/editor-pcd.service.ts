import { Injectable, inject } from '@angular/core';
import { KonvaScalingConfigService } from '../../canvas/konva-scaling-config.service';
import { type ContentPage, createEditorPage } from '../../model/editor/content-page';
import type { ContentDescriptorRequest } from '../../model/mappers/records/content-descriptor.record';
import { readPage } from './read-page';

/** Makes the editor's pages from those of a panel. */
@Injectable({ providedIn: 'root' })
export class EditorPCDService {
  private readonly konvaScalingConfigService = inject(KonvaScalingConfigService);

  /**
   * A panel without pages gets an empty one.
   * @param stage in which the canvas will lie
   */
  processContentDescriptors(requests: readonly ContentDescriptorRequest[], stage: Element): ContentPage[] {
    const pages = requests.length ? requests.map(readPage) : [createEditorPage()];
    for (const page of pages) this.konvaScalingConfigService.autoSetConfigs(page, stage.clientWidth, stage.clientHeight);
    return pages;
  }
}
