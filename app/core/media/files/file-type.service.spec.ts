/*
 * Checks how files are told apart by name or media type, and how their sizes are written.
 */
import type { MediaKind } from '../../../model/media-pool/media-kind';
import { FileTypeDetectionService } from './file-type-detection.service';
import { FileTypeService } from './file-type.service';
import { FormatService } from './format.service';

it('tells kinds of files by their names', () => {
  const service = new FileTypeService();
  const kindsOf = (name: string) => [
    service.checkImageFile(name) && 'picture',
    service.checkAudioFile(name) && 'audio',
    service.checkVideoFile(name) && 'video',
    service.checkDocumentFile(name) && 'presentation',
    service.checkKspFile(name) && 'panel',
  ];
  // The last ending counts, in any case of letters. "webm" is both sound and film, and a name
  // without a dot is compared as a whole.
  const cases: Record<string, string[]> = {
    'Foto.PNG': ['picture'],
    'a.tar.mp3': ['audio'],
    'Film.WEBM': ['audio', 'video'],
    'T.ksp': ['panel'],
    'T.zip': [],
    leer: [],
  };
  for (const [name, kinds] of Object.entries(cases)) expect([name, kindsOf(name).filter(Boolean)]).toEqual([name, kinds]);
});

it('takes a file for what is asked for when its type says otherwise, or nothing', () => {
  const kindOf = (name: string, type: string, ...wanted: MediaKind[]) =>
    new FileTypeDetectionService().detectFileType(new File([], name, { type }), wanted);
  // The type says video, but only sound is wanted, and "webm" is among its endings.
  expect(kindOf('Aufnahme.webm', 'video/webm', 'audio')).toBe('audio');
  // Video is wanted as well, so the type decides before the ending is looked at.
  expect(kindOf('Aufnahme.webm', 'video/webm', 'audio', 'video')).toBe('video');
  expect(kindOf('Foto.CR2', '', 'picture')).toBe('picture');
  expect(kindOf('Film.webm', 'video/webm')).toBe('video');
  // "png" is no ending of sounds, so the kind from the type remains.
  expect(kindOf('Foto.png', 'image/png', 'audio')).toBe('picture');
});

it('writes sizes', () => {
  const format = (bytes: number, decimals?: number) => new FormatService().formatBytes(bytes, decimals);
  // 1000 is less than 1024 and stays in bytes; negative decimals count as 0, which rounds 1.5 to
  // 2.
  expect([format(0), format(1000), format(1536), format(1234567), format(1536, -1)]).toEqual([
    '0 Bytes',
    '1000 Bytes',
    '1.5 KB',
    '1.18 MB',
    '2 KB',
  ]);
});
