import { DOCUMENT, inject, Injectable } from '@angular/core';
import { withComposedName } from './composed-name';

/** The system's file chooser. */
@Injectable({ providedIn: 'root' })
export class FileSelectionService {
  private readonly input = hiddenFileInput(inject(DOCUMENT));
  private finishPending: (files: File[]) => void = () => undefined;

  /** The chosen files; none when somebody cancels, or chooses elsewhere meanwhile. */
  selectFiles(accept: string, multiple: boolean): Promise<File[]> {
    this.finishPending([]);
    const { input } = this;
    input.accept = withEndings(accept);
    input.multiple = multiple;
    input.value = ''; // else the same file couldn't be chosen again
    return new Promise((resolve) => {
      const listeners = new AbortController();
      this.finishPending = (files) => {
        listeners.abort();
        resolve(files);
      };
      input.addEventListener('change', () => this.finishPending([...(input.files ?? [])].map(withComposedName)), {
        signal: listeners.signal,
      });
      input.addEventListener('cancel', () => this.finishPending([]), { signal: listeners.signal });
      input.click();
    });
  }
}

/** Some media types are known to no browser, or not to all: Firefox would hide an MP3 file from staff who need "audio/mp3". */
function withEndings(accept: string): string {
  return accept.replace(/\/(\w+)(?=,|$)/g, '$&,.$1');
}

function hiddenFileInput(document: Document): HTMLInputElement {
  const input = document.createElement('input');
  input.type = 'file';
  input.tabIndex = -1;
  input.setAttribute('aria-hidden', 'true');
  // Some browsers open no chooser for an input that isn't on the page.
  Object.assign(input.style, { position: 'fixed', top: '0', left: '0', opacity: '0', pointerEvents: 'none' });
  document.body.append(input);
  return input;
}
