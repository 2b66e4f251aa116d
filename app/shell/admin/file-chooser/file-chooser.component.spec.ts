/*
 * Plays uploads through the file chooser without a server: a file is dropped on the component, and
 * the test then sends progress, completion or failure by hand through a `Subject`. What counts is
 * the progress bar, the buttons and the `uploaded` output, which fires on completion only.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { ToastService } from '../../../core/dialogs/toast/toast.service';
import type { UploadProgress } from '../../../core/platform/http/upload-progress';
import { FileChooserComponent, type UploadedFile } from './file-chooser.component';

function setup() {
  const uploads: Subject<UploadProgress>[] = [];
  const fixture = TestBed.createComponent(FileChooserComponent);
  // Each upload gets a subject of its own, so `uploads[1]` belongs to the second file that was
  // taken.
  const start = () => {
    uploads.push(new Subject());
    return uploads[uploads.length - 1];
  };
  fixture.componentRef.setInput('upload', start);
  fixture.detectChanges();
  const uploaded: UploadedFile[] = [];
  fixture.componentInstance.uploaded.subscribe((file) => uploaded.push(file));
  const page = fixture.nativeElement as HTMLElement;
  const drop = (name: string) => {
    const event = Object.assign(new Event('drop', { cancelable: true }), { dataTransfer: { files: [new File([], name)] } });
    // The drop listener sits on the component's host element, so the event has to reach that one.
    page.dispatchEvent(event);
    fixture.detectChanges();
    return event;
  };
  // Gives undefined, not null, once there is no progress bar in the page.
  const percentage = () => {
    fixture.detectChanges();
    return page.querySelector('[role=progressbar]')?.getAttribute('aria-valuenow');
  };
  const button = (name: string) => [...page.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name);
  return { uploads, uploaded, drop, percentage, button, fixture };
}

describe('a file that is chosen', () => {
  it('shows how far its upload is, which never goes back, and ends with its place', () => {
    const { uploads, uploaded, drop, percentage } = setup();
    expect(drop('hund.png').defaultPrevented).toBe(true);
    uploads[0].next({ percentage: 60 });
    expect(percentage()).toBe('60');
    // A later report may begin at 0 again; the component keeps the larger of both values, here 60.
    uploads[0].next({ percentage: 0 });
    expect(percentage()).toBe('60');
    uploads[0].next({ percentage: 100, fileId: 'files/7' });
    uploads[0].complete();
    expect(percentage()).toBeUndefined();
    expect(uploaded).toEqual([{ file: expect.any(File), location: 'files/7' }]);
  });

  it('can be taken back, and another one chosen after a failure', () => {
    const { uploads, uploaded, drop, button, fixture } = setup();
    const told = vi.spyOn(TestBed.inject(ToastService), 'error');
    drop('a.png');
    button('Abbrechen')?.click();
    // Taking a file back unsubscribes from its upload. It also clears the progress, without which
    // the next drop would be ignored.
    expect(uploads[0].observed).toBe(false);
    drop('b.png');
    uploads[1].error(new HttpErrorResponse({ status: 413 }));
    expect(told).toHaveBeenCalledOnce();
    fixture.detectChanges();
    expect(button('Datei auswählen')).toBeDefined();
    expect(uploaded).toEqual([]);
  });
});
