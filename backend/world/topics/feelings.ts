/*
 * Builds the feelings topic: tiles that name a mood, and a nested board of things that may help.
 * The breathing exercise is the one entry with pages; it is put together first, as a spread of the
 * built tile plus settings, and then listed in the nested board beside spoken wishes.
 */
import { leads, shows, speaks } from '../tiles';

/** Breathes with whoever looks: the pages turn by themselves. */
const breathing = {
  ...shows(
    'Tief atmen',
    'wind-face',
    { picture: 'balloon', text: 'Atme ein.' },
    { picture: 'leaf-fluttering-in-wind', text: 'Atme aus.' },
    { picture: 'balloon', text: 'Atme ein.' },
    { picture: 'leaf-fluttering-in-wind', text: 'Atme aus.' },
    { picture: 'relieved-face', text: 'Gut gemacht.', interval: 0 },
  ),
  // Holds for the tile as a whole, while the closing page sets its own interval of 0. The four
  // pages before it set none, so the rhythm of in, out, in, out is changed here in one place.
  settings: () => ({ pageInterval: 4 }),
};

/**
 * The eleven moods and the nested board fill three rows of four.
 */
export const feelings = leads('Gefühle', 'smiling-face-with-smiling-eyes', {
  color: 'feelings',
  columns: 4,
  tiles: [
    speaks('Mir geht es gut', 'beaming-face-with-smiling-eyes'),
    speaks('Ich bin traurig', 'crying-face'),
    speaks('Ich bin müde', 'sleeping-face'),
    speaks('Ich bin wütend', 'pouting-face'),
    speaks('Ich freue mich', 'partying-face'),
    speaks('Ich habe Angst', 'anxious-face-with-sweat'),
    speaks('Mir ist langweilig', 'face-with-rolling-eyes'),
    speaks('Ich bin stolz', 'smiling-face-with-sunglasses'),
    speaks('Ich bin verliebt', 'smiling-face-with-hearts'),
    speaks('Das ist lustig', 'rolling-on-the-floor-laughing'),
    speaks('Ich brauche Ruhe', 'shushing-face'),
    leads('Was hilft mir?', 'heart-hands', {
      tiles: [
        breathing,
        speaks('Musik hören', 'headphone', 'Ich möchte Musik hören.'),
        speaks('Nach draußen', 'deciduous-tree', 'Ich möchte nach draußen gehen.'),
        speaks('Eine Umarmung', 'people-hugging', 'Bitte nimm mich in den Arm.'),
        speaks('Reden', 'speech-balloon', 'Ich möchte mit jemandem reden.'),
        speaks('Allein sein', 'couch-and-lamp', 'Ich möchte kurz allein sein.'),
      ],
    }),
  ],
});
