import { news, video } from '../pictures';
import { leads, shows } from '../tiles';
import { garden } from './garden';

const clip = {
  videoId: 'sonnenlicht',
  enhancedPrivacyMode: true,
  autoplay: false,
  mute: false,
  showControls: true,
  forceClosedCaptions: false,
  closedCaptionsLanguage: '',
};

export const leisure = leads('Freizeit', 'soccer-ball', {
  color: 'leisure',
  tiles: [
    shows(
      'Videos',
      'television',
      { text: 'So geht die Sonne auf.', content: (store) => ({ videoContents: [{ manifestFile: video(store), volume: 1, startsAt: 0 }] }) },
      { text: 'Das ist ein Clip aus dem Internet.', content: () => ({ youTubeContents: [clip] }) },
    ),
    shows('Nachrichten', 'newspaper', {
      text: 'Das ist heute passiert.',
      content: (store) => ({ webContents: [{ file: news(store, 'tagesschau-simple-speech'), restrictionType: 'CurrentSite', whitelist: [] }] }),
    }),
    garden,
  ],
});
