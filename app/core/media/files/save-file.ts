/** Milliseconds between two downloads: browsers drop what exceeds ten a second, without a word. */
const PAUSE = 150;
/** Milliseconds: some browsers only then begin to fetch the bytes. */
const FETCH_TIME = 100;
let nextDownload = 0;

/** Lets the browser save the bytes as a download. Of many, each waits for its turn. */
export function saveFile(document: Document, bytes: Blob, name: string): void {
  const now = Date.now();
  const start = Math.max(now, nextDownload);
  nextDownload = start + PAUSE;
  if (start > now) setTimeout(() => save(document, bytes, name), start - now);
  else save(document, bytes, name);
}

/** Answers when the browser has all of them. */
export function allSaved(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, nextDownload - Date.now()));
}

function save(document: Document, bytes: Blob, name: string): void {
  const address = URL.createObjectURL(bytes);
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(address), FETCH_TIME);
}
