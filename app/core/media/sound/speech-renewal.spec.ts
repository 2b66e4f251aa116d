import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { ToastService } from '../../dialogs/toast/toast.service';
import { SpeechRenewal, copyNewWords, followText, followTyping } from './speech-renewal';
import { TtsService } from './tts.service';

describe('speech that is made anew', () => {
  const spoken = (text: string) => ({ transcriptionData: { text, voice: 'de-DE-KatjaNeural', speed: 1.2 } });
  const warn = vi.fn();
  const createTTSAudio = vi.fn();

  const renew = async (...sounds: Parameters<typeof followText>[0][]) => {
    const taken: unknown[] = [];
    TestBed.configureTestingModule({
      providers: [
        { provide: TtsService, useValue: { createTTSAudio, isValidText: Boolean } },
        { provide: ToastService, useValue: { warn } },
      ],
    });
    const inPlace = sounds.map((sound) => ({ sound, take: (_: File, transcription: unknown) => taken.push(transcription) }));
    await TestBed.inject(SpeechRenewal).renew(inPlace);
    return taken;
  };

  it('says the last text, with its voice; recordings and sentences of one’s own stay', async () => {
    createTTSAudio.mockReturnValue(of(new Blob(['speech'])));
    const [speech, ownSentence, recording] = [spoken('Nudeln'), spoken('Heute gibt es Nudeln'), {}];
    for (const sound of [speech, ownSentence, recording]) {
      followText(sound, 'Nudeln', 'Reis');
      followText(sound, 'Reis', 'Suppe');
    }
    const copy = structuredClone(speech);
    copyNewWords(speech, copy);
    const suppe = spoken('Suppe').transcriptionData;
    expect(await renew(speech, ownSentence, recording, copy)).toEqual([suppe, suppe]);
  });

  it('says the new text beside others, and keeps a sentence that the text only matches while somebody types', async () => {
    createTTSAudio.mockReturnValue(of(new Blob(['speech'])));
    const [several, own] = [spoken('Suppe\nGuten Appetit\nSuppe mit Brot'), spoken('Hund')];
    followText(several, 'Guten Appetit', 'Mahlzeit');
    const typed = ['Katze', '', 'H', 'Hund', 'Hunde'];
    typed.slice(1).forEach((text, index) => followTyping(own, typed[index], text));
    expect(await renew(several, own)).toEqual([spoken('Suppe\nMahlzeit\nSuppe mit Brot').transcriptionData]);
  });

  it('that fails is told once, by its texts', async () => {
    createTTSAudio.mockReturnValueOnce(throwError(() => new Error('offline'))).mockReturnValue(of(new Blob(['speech'])));
    const [first, second] = [spoken('Eins'), spoken('Zwei')];
    followText(first, 'Eins', 'Drei');
    followText(second, 'Zwei', 'Vier');
    expect(await renew(first, second)).toHaveLength(1);
    expect(warn).toHaveBeenCalledTimes(1);
    expect(warn.mock.lastCall?.[1]).toContain('„Drei“');
  });
});
