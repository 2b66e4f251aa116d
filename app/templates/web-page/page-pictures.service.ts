import { Injectable, inject } from '@angular/core';
import { type Observable, defer, map } from 'rxjs';
import { CoreHttpService } from '../../core/platform/http/core-http.service';

const SVG_DATA = /^data:image\/svg\+xml/i;

/** Finds the pictures of a web page, and fetches them: browsers may only show what lies on other sites. */
@Injectable({ providedIn: 'root' })
export class PagePictures {
  private readonly coreHttpService = inject(CoreHttpService);

  /** Gives their addresses. */
  find(url: string): Observable<string[]> {
    return this.coreHttpService.postData<string[]>('files/htmls/websites', { url });
  }

  /** @param name of the file that is made of it */
  fetch(url: string, name: string): Observable<File> {
    if (SVG_DATA.test(url)) {
      const read = async () => new File([await (await fetch(url)).blob()], 'image.svg', { type: 'image/svg+xml' });
      return defer(read);
    }
    return this.coreHttpService
      .postDataWithBlobResponse('files/htmls/image', { url })
      .pipe(map((picture) => new File([picture], name || 'download.jpg', { type: picture.type })));
  }
}
