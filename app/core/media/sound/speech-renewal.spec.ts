/*
 * Checks first the pure text replacement of `wordsOf`, then `SpeechRenewal.renew` with a mocked
 * speech service and toast. The two mocks are shared by the second group, so the count of warnings
 * holds only because its first test gives no cause for one. What `renew` hands to `take` is
 * collected and compared.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { ToastService } from '../../dialogs/toast/toast.service';
import { type SoundInPlace, SpeechRenewal, type TextChange, wordsOf } from './speech-renewal';
import { TtsService } from './tts.service';

const spoken = (text: string) => ({ transcriptionData: { text, voice: 'de-DE-KatjaNeural', speed: 1.2 } });

describe('speech follows the texts that it says', () => {
  const plan = 'Montag\n\nNudeln\nGuten Appetit';

  // Former texts are first swapped for markers, the longest first, and only then for present ones.
  // So Suppe and Reis can change places without one being replaced twice, and Nudeln isn't taken
  // out of the longer text that contains it.
  it.each([
    ['alone', 'Nudeln', ['Nudeln > Reis'], 'Reis'],
    ['beside others', 'Suppe\nGuten Appetit\nSuppe mit Brot', ['Guten Appetit > Mahlzeit'], 'Suppe\nMahlzeit\nSuppe mit Brot'],
    ['that change places', 'Suppe\nReis', ['Suppe > Reis', 'Reis > Suppe'], 'Reis\nSuppe'],
    ['of which one goes', plan, ['Guten Appetit > '], 'Montag\n\nNudeln'],
    ['of which one is written anew', plan, ['Guten Appetit > ', ' > Mahlzeit'], 'Montag\n\nNudeln\nMahlzeit'],
    ['but not a line of another', plan, ['Nudeln > Reis', 'Montag\n\nNudeln > Dienstag\n\nNudeln'], 'Dienstag\n\nNudeln\nGuten Appetit'],
    ['but stays when all have gone', 'Nudeln', ['Nudeln > '], 'Nudeln'],
    ['but keeps a sentence of one’s own', 'Heute gibt es Nudeln', ['Nudeln > Reis', ' > Guten Appetit'], 'Heute gibt es Nudeln'],
  ])('%s', (_, words, changes, expected) => {
    // An empty side of the arrow gives an empty string: nothing before means a new text, nothing
    // after means one that has gone.
    const texts = changes.map((change) => change.split(' > ') as [string, string]);
    expect(wordsOf({ sound: spoken(words), texts })).toBe(expected);
  });
});

describe('speech that is made anew', () => {
  const warn = vi.fn();
  const createTTSAudio = vi.fn();

  const renew = async (...sounds: Omit<SoundInPlace, 'take'>[]) => {
    const taken: unknown[] = [];
    TestBed.configureTestingModule({
      providers: [
        { provide: TtsService, useValue: { createTTSAudio, isValidText: Boolean } },
        { provide: ToastService, useValue: { warn } },
      ],
    });
    const take = (_: File, transcription: unknown) => taken.push(transcription);
    await TestBed.inject(SpeechRenewal).renew(sounds.map((sound) => ({ ...sound, take })));
    return taken;
  };

  it('has the old voice; recordings and what hasn’t changed stay', async () => {
    createTTSAudio.mockReturnValue(of(new Blob(['speech'])));
    const texts: TextChange[] = [['Nudeln', 'Suppe']];
    // Only the first has a line that changed: two have no transcription, and Reis doesn't contain
    // the text Nudeln.
    const sounds = [spoken('Nudeln'), {}, undefined, spoken('Reis')].map((sound) => ({ sound, texts }));
    expect(await renew(...sounds)).toEqual([spoken('Suppe').transcriptionData]);
  });

  it('and fails is told once, by its texts', async () => {
    // The sounds are requested in list order, so the failure meets Eins and the speech goes to
    // Zwei.
    createTTSAudio.mockReturnValueOnce(throwError(() => new Error('offline'))).mockReturnValue(of(new Blob(['speech'])));
    const [first, second] = [spoken('Eins'), spoken('Zwei')];
    expect(await renew({ sound: first, texts: [['Eins', 'Drei']] }, { sound: second, texts: [['Zwei', 'Vier']] })).toHaveLength(1);
    expect(warn).toHaveBeenCalledTimes(1);
    expect(warn.mock.lastCall?.[1]).toContain('„Drei“');
    expect(first).toEqual(spoken('Eins')); // tried again when the page is saved again
  });
});
