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

it('writes sizes', () => {
  const format = (bytes: number, decimals?: number) => new FormatService().formatBytes(bytes, decimals);
  expect([format(0), format(1000), format(1536), format(1234567), format(1536, -1)]).toEqual([
    '0 Bytes',
    '1000 Bytes',
    '1.5 KB',
    '1.18 MB',
    '2 KB',
  ]);
});
