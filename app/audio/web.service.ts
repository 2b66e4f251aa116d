import { Injectable, inject } from '@angular/core';
import { YtService } from './yt.service';

/** A web content as pages hold it, or as the editor does (`file`). */
interface WebItem {
  url?: string | null;
  filePath?: string | null;
  file?: string | null;
}

const kinds = {
  page: { name: 'Webseite', icon: 'captive_portal', konvaIcon: '/assets/icons/captive_portal_konva.svg' },
  document: { name: 'HTML', icon: 'code', konvaIcon: '/assets/icons/code_konva.svg' },
  unknown: { name: '', icon: '', konvaIcon: '' },
};

/** Names web contents and tells which of them are clips of the video platform. */
@Injectable({ providedIn: 'root' })
export class WebService {
  private readonly ytService = inject(YtService);

  getName(item: WebItem): string {
    return kindOf(item).name;
  }

  getIcon(item: WebItem): string {
    return kindOf(item).icon;
  }

  /** The icon's file for the editor's canvas. */
  getKonvaIcon(item: WebItem): string {
    return kindOf(item).konvaIcon;
  }

  detectSnippet({ url }: WebItem): { type: 'yt'; url: string } | undefined {
    return url && this.ytService.getYTVideoId(url) ? { type: 'yt', url } : undefined;
  }
}

function kindOf({ url, filePath, file }: WebItem): (typeof kinds)[keyof typeof kinds] {
  const hasFile = !!(filePath || file);
  if (!!url === hasFile) return kinds.unknown;
  return hasFile ? kinds.document : kinds.page;
}
