import type { StoredFile } from '../media/files';
import type { Store } from '../store/store';
import { picture } from './pictures';

/** What gathers in a system over the years: pictures that no tile shows any more, and words that needed help to be spoken. */
export function fillLeftovers(store: Store): void {
  const files = store.records<StoredFile>('files');
  for (const name of ['fax-machine', 'floppy-disk', 'pager', 'videocassette'])
    files.change(picture(store, name), { uploadedAt: '2024-03-01T09:00:00Z' });
  store.records<{ id: string; replacements: Record<string, string> }>('word replacements').put({
    id: 'global',
    replacements: { GaLaBau: 'Garten- und Landschaftsbau', 'z. B.': 'zum Beispiel', Smoothie: 'Smusi' },
  });
}
