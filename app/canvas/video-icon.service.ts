import { Injectable } from '@angular/core';
import type { ContentPage } from '../model/editor/content-page';

const extensions = ['mp4', 'mkv', 'mov', 'webm', 'wmv'];

/** The icon that stands for an area's video on the canvas. */
@Injectable({ providedIn: 'root' })
export class VideoIconService {
  /** The video that was added last counts before the one that the area already has. */
  getVideoIconPath({ layout, nextContentId }: ContentPage, cellIndex: number): string {
    const { newFiles, fileInfos, mainVideo } = layout.cells[cellIndex];
    const added = newFiles[nextContentId - 1];
    const extension =
      added?.type === 'VideoContent' ? added.file.name.split('.').at(-1) : mainVideo && fileInfos[mainVideo.id]?.fileExtension;
    return `/assets/icons/video_${extension && extensions.includes(extension) ? extension : 'mp4'}_colored.svg`;
  }
}
