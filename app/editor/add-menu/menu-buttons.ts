/*
 * Builds the list of buttons for adding contents and leaves the work itself to the commands it is
 * given. Plain buttons run one command; split ones also open entries, and their main part borrows
 * the command of one entry. Entries that need a maker go through make and are disabled while
 * contentMakers has none under that name. Whether a button can be pressed isn't decided here: it
 * carries a rule for canAdd and a width for countFitting.
 */
import type { MenuItem } from 'primeng/api';
import type { MediaFileKind } from '../../editing/files/file.service';
import type { DrawingTool } from '../pictures/tools/box-tools';
import type { Rule } from './button-rules';
import { type ContentMakerName, contentMakers } from './content-makers';

/** What the entries of the menu do. */
export interface AddCommands {
  /**
   * Without asBox the file becomes a content of the area itself, with true a box on its picture.
   */
  chooseFile(kind: MediaFileKind, asBox?: boolean): void;
  choosePdfAsPictures(): void;
  takePhoto(asBox?: boolean): void;
  speak(asBox?: boolean): void;
  record(asBox?: boolean): void;
  addText(): void;
  addCheckbox(): void;
  addInputbox(): void;
  addBoxedLink(): void;
  make(name: ContentMakerName): void;
  /** Somebody draws the new box onto the picture. */
  draw(tool: DrawingTool): void;
}

export interface MenuButton {
  /** Also its key. */
  label: string;
  /** Style class. */
  icon: string;
  /** What the place needs for it. */
  rule: Rule;
  /** Pixels. */
  width: number;
  /** Of the button itself, or of its main part. */
  command: () => void;
  /**
   * Set by split alone; a button without them has just its command.
   */
  entries?: MenuItem[];
  /** There is nothing yet that it could open. */
  isMissing?: boolean;
}

/** @param soundSource which of the three ways to a sound somebody prefers */
export function createMenuButtons(commands: AddCommands, soundSource: number): MenuButton[] {
  const entry = (label: string, icon: string, command: () => void): MenuItem => ({ label, icon: `custom-icon-${icon}`, command });
  const maker = (label: string, icon: string, name: ContentMakerName): MenuItem => ({
    ...entry(label, icon, () => commands.make(name)),
    disabled: !contentMakers[name],
  });
  // A group has no command of its own, it just opens its items.
  const group = (label: string, icon: string, items: MenuItem[]): MenuItem => ({ label, icon: `custom-icon-${icon}`, items });
  // Takes an entry apart into a button. Label and icon are optional in a MenuItem, hence the empty
  // defaults.
  const button = (rule: Rule, width: number, { label = '', icon = '', command, disabled }: MenuItem): MenuButton => ({
    label,
    icon,
    rule,
    width,
    // A MenuItem's command expects an event. The entries made here ignore it, so an empty object
    // does.
    command: () => command?.({}),
    isMissing: disabled,
  });
  /** Its main part does what one of its entries does, too. */
  const split = (rule: Rule, width: number, label: string, icon: string, entries: MenuItem[], main = entries[0]): MenuButton => ({
    ...button(rule, width, { ...main, label, icon: `custom-icon-${icon}` }),
    entries,
  });

  // Called once for the page and once for the boxes, since each entry keeps the asBox it was made
  // with.
  const pictures = (asBox?: boolean) => [
    entry('Datei auswählen', 'upload-file', () => commands.chooseFile('picture', asBox)),
    entry('Foto aufnehmen', 'image-cam-add', () => commands.takePhoto(asBox)),
  ];
  // The order counts: soundSource is an index into this list, 0 for a file, 1 for speech, 2 for a
  // recording.
  const sounds = (asBox?: boolean) => [
    entry('Datei auswählen', 'audio-file', () => commands.chooseFile('audio', asBox)),
    entry('Versprachlichung', 'transcribe', () => commands.speak(asBox)),
    entry('Audio aufnehmen', 'mic', () => commands.record(asBox)),
  ];
  // With soundSource 1 the main part of the audio button speaks a text. A number beyond the list
  // gives undefined, and split then falls back to the first entry, choosing a file.
  const pageSounds = sounds();
  // The additional entry stands last, so that soundSource means the same here as in pageSounds.
  const boxSounds = [...sounds(true), entry('Texterkennung', 'ocr', () => commands.draw('text'))];
  const videos = [
    entry('Datei auswählen', 'video-file', () => commands.chooseFile('video')),
    maker('Video aufnehmen', 'video-cam', 'video'),
    maker('YouTube Video', 'yt', 'clip'),
  ];
  // Same ways as for the page, but with makers that put the video onto the picture.
  const boxVideos = [
    entry('Datei auswählen', 'video-file', () => commands.chooseFile('video', true)),
    maker('Video aufnehmen', 'video-cam', 'boxedVideo'),
    maker('Externes Video hinzufügen', 'video', 'boxedClip'),
  ];
  // Used twice: as the second entry of the PDF button and as what its main part does.
  const pdfAsPictures = entry('zu Bildern', 'picture', () => commands.choosePdfAsPictures());

  // The order is that of the bar, where buttons are counted from the left. Labels serve as keys,
  // so renaming one means changing tileButtons too, and the widths have to follow the length of
  // the labels.
  return [
    split('picture', 126, 'Bild', 'picture', pictures()),
    button(
      'text',
      88,
      entry('Text', 'text', () => commands.addText()),
    ),
    split('audio', 140, 'Audio', 'audio', pageSounds, pageSounds[soundSource]),
    split('main', 140, 'Video', 'video', videos),
    split(
      'main',
      123,
      'Pdf',
      'pdf-colored',
      [entry('Datei auswählen', 'pdf-colored', () => commands.chooseFile('pdf')), pdfAsPictures],
      pdfAsPictures,
    ),
    split(
      'box',
      223,
      'Interaktive\u00a0Boxen',
      'boxed-audio',
      [
        group('Audiobox', 'boxed-audio', boxSounds),
        group('Videobox', 'boxed-video', boxVideos),
        group('Bilderbox', 'boxed-picture', [...pictures(true), entry('Bild ausschneiden', 'cutout-image', () => commands.draw('cutout'))]),
        entry('Checkbox', 'select-check-box', () => commands.addCheckbox()),
        entry('Eingabefeld', 'edit-square', () => commands.addInputbox()),
        entry('Linkbox', 'link', () => commands.addBoxedLink()),
      ],
      boxSounds[soundSource],
    ),
    split('main', 132, 'Web', 'captive-portal', [maker('Webseite (URL)', 'captive-portal', 'webPage'), maker('HTML', 'code', 'htmlPage')]),
    split('alone', 167, 'Aufgaben', 'task-alt', [
      maker('Multiple Choice Test', 'quiz', 'multipleChoice'),
      maker('Sortieraufgabe', 'swap-horiz', 'ordering'),
      maker('Kategoriezuordnung', 'category', 'categoryAssignment'),
      maker('Finde die Fehler', 'universal-local', 'spotTheErrors'),
      maker('Beschriftung', 'label', 'labeling'),
      maker('Freitext', 'text', 'openEndedQuestion'),
      maker('H5P', 'web-asset', 'h5p'),
    ]),
    button('alone', 103, maker('Spiele', 'stadia-controller', 'game')),
    button('alone', 129, maker('Umfragen', 'survey', 'survey')),
    split('main', 157, 'Widgets', 'widgets', [
      maker('Wetter', 'wb-sunny', 'weatherWidget'),
      maker('Datum & Zeit', 'schedule', 'dateTimeWidget'),
    ]),
    button('alone', 101, maker('Listen', 'list-check', 'list')),
  ];
}

/** A tile has only some of them. */
export const tileButtons = ['Bild', 'Text', 'Audio', 'Video', 'Pdf', 'Web', 'Widgets'];
