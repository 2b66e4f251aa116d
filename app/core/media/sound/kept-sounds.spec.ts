/*
 * Runs a series of sounds through `KeptSounds` over a fake HTTP service and checks which of them
 * had to be asked for again.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { KeptSounds } from './kept-sounds';

it('keeps what was wanted last, and gives nothing up for a sound that is too long to be kept', () => {
  const asked: string[] = [];
  /** Sounds are named by their size in megabytes. */
  const getBlobResponse = (file: string) => {
    asked.push(file);
    return of({ size: parseInt(file) * 1e6 } as Blob);
  };
  TestBed.configureTestingModule({
    providers: [{ provide: CoreHttpService, useValue: { createAudioUrl: (file: string) => file, getBlobResponse } }],
  });
  const keptSounds = TestBed.inject(KeptSounds);
  // 15 brings 35 MB into room for 30, so 10b goes, as 10a was wanted again after it. 31 is passed
  // on but not kept; the last 10b pushes out 10a.
  for (const file of ['10a', '10b', '10a', '15', '31', '10a', '15', '10b']) keptSounds.fetch(file).subscribe();
  expect(asked).toEqual(['10a', '10b', '15', '31', '10b']);
});
