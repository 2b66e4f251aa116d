/** Spoken slowly in simple words, or with an interpreter of sign language. Stored documents are told apart by this class. */
export type NewsVariant = 'tagesschau-simple-speech' | 'tagesschau-sign-language';

/** What a news player says to the page around it. */
export const newsAnnouncement = 'tagesschau-iframe';
export const newsProgress = 'PROGRESS';

/**
 * A news player says when it has ended, but not whether it gets on. Besides, iPhones would fill the screen with it, and with
 * it the page's own way out. Other documents stay as they are.
 */
export function withProgress(documentText: string): string {
  if (!documentText.includes(newsAnnouncement)) return documentText;
  return `${documentText}<script>
document.getElementById('tagesschau')?.addEventListener('timeupdate', () => window.parent.postMessage('${newsProgress}', '*'));
document.getElementById('tagesschau')?.setAttribute('playsinline', '');
</script>`;
}

/** An HTML document with a news player that announces itself to the page around it and obeys its messages. */
export function newsPage(variant: NewsVariant): string {
  return `<style>body { margin: 0 }</style>
<video id="tagesschau" class="${variant}" autoplay style="width: 100%; height: calc(100vh - 1rem)"></video>
<div style="text-align: right; font: 0.75rem/1rem sans-serif">Quelle: www.tagesschau.de</div>
<script>
const video = document.getElementById('tagesschau');
const end = () => window.parent.postMessage('END', '*');
video.addEventListener('ended', end);
video.addEventListener('error', end);
window.addEventListener('message', ({ source, data }) => {
  if (source !== window.parent || typeof data !== 'string') return;
  if (data.startsWith('URL=')) video.src = data.slice(4);
  else if (data.startsWith('VOLUME=')) {
    video.volume = Number(data.slice(7));
    video.muted = data === 'VOLUME=0'; // iPhones take notice of nothing else
  }
  else if (data === 'PAUSE') video.pause();
  else if (data === 'PLAY') video.play();
});
window.parent.postMessage('${newsAnnouncement}', '*');
</script>`;
}
