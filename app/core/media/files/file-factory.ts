import { Injectable } from '@angular/core';

/** Makes files with a name, as uploads need them. */
@Injectable({ providedIn: 'root' })
export class FileFactory {
  create(bytes: BlobPart, name: string, options?: FilePropertyBag): File {
    return new File([bytes], name, options);
  }

  createFromString(text: string, name: string, options?: FilePropertyBag): File {
    return this.create(new TextEncoder().encode(text), name, options);
  }
}
