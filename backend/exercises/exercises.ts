/*
 * Builds what a browser needs to play or edit an exercise with H5P. Libraries lie in folders named
 * after name and version, and their `library.json` tells which scripts and styles to load.
 * `playModel` first refuses libraries that have no folder, then collects the files of the library
 * and of those it depends on. `editModel` names the editor's files instead and passes on an
 * exercise if there is one.
 */
import { readFileSync, readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { H5pEditModel } from '../../app/core/resources/tasks/h5p-edit-model';
import type { H5pPlayModel } from '../../app/core/resources/tasks/h5p-play-model';
import { Refusal } from '../store/refusal';
import type { Exercise } from './exercise';

/**
 * The part of a `library.json` that is read here; a library may leave out any of the three lists.
 */
interface Library {
  preloadedJs?: { path: string }[];
  preloadedCss?: { path: string }[];
  preloadedDependencies?: { machineName: string; majorVersion: number; minorVersion: number }[];
}

/**
 * Found from the place of this module, so it doesn't matter in which folder the program is
 * started.
 */
export const librariesFolder = fileURLToPath(new URL('libraries', import.meta.url));
export const editorFolder = fileURLToPath(new URL('editor', import.meta.url));
/** The real H5P runtime. */
export const runtimeFolder = fileURLToPath(new URL('../../node_modules/h5p-standalone/dist', import.meta.url));

/** The runtime takes any function of its window for a library, so only those are named that there are. */
export function refuseForeignLibraries(exercise: Pick<Exercise, 'library' | 'params'>): void {
  const known = libraryNames();
  // Serves only to walk through the exercise, and the text is thrown away. The function is called
  // for keys at any depth, so a question within a set is checked like the set itself. It has to
  // return the value, or the walk wouldn't go deeper.
  JSON.stringify(exercise, (key, value: unknown) => {
    if (key === 'library' && !known.includes(String(value))) throw new Refusal(400, 'Diese Art von Übung gibt es hier nicht.');
    return value;
  });
}

export function playModel({ id, title, library, params }: Exercise, serviceUrl: string): H5pPlayModel {
  // Must come before `filesOf`, which makes a path of the name and reads from it.
  refuseForeignLibraries({ library, params });
  const files = filesOf(library.replace(' ', '-'));
  const nothing = { frame: false, export: false, embed: false, copyright: false, icon: false, copy: false };
  const integration = {
    url: serviceUrl,
    urlLibraries: `${serviceUrl}/libraries`,
    ajax: {},
    // Without it the runtime restores no state.
    saveFreq: 60,
    postUserStatistics: false,
    l10n: { H5P: {} },
    contents: {
      [`cid-${id}`]: {
        library,
        jsonContent: JSON.stringify(params),
        url: `${serviceUrl}/${id}`,
        metadata: { title },
        displayOptions: nothing,
        fullScreen: false,
        contentUserData: [],
      },
    },
  };
  // The runtime comes first because libraries use `H5P` as soon as they load. Paths are relative
  // to the address of the service.
  return {
    contentId: id,
    integration,
    scripts: ['runtime/frame.bundle.js', ...files.scripts],
    styles: ['runtime/styles/h5p.css', ...files.styles],
  };
}

/** @param exercise absent: a new one */
export function editModel(exercise: Exercise | undefined, serviceUrl: string): H5pEditModel {
  const { library, params, title } = exercise ?? {};
  const integration = {
    url: serviceUrl,
    ajax: {},
    saveFreq: false,
    l10n: { H5P: {} },
    contents: {},
    editor: {
      assets: { css: ['editor/fields.css'], js: ['editor/fields.js'] },
      ajaxPath: `${serviceUrl}/editor/ajax?action=`,
      libraryUrl: `${serviceUrl}/editor/`,
      filesPath: `${serviceUrl}/editor/files`,
      language: 'de',
    },
  };
  // Without an exercise the spread adds nothing, so a new one has no `library`, `params` or
  // `metadata`.
  return {
    integration,
    scripts: ['runtime/frame.bundle.js', 'editor/editor.js'],
    styles: [],
    ...(exercise && { library, params, metadata: { title } }),
  };
}

/** Their names and versions. */
export function libraryNames(): string[] {
  // Only the first hyphen is replaced: `Dadez.Choice-1.0` becomes `Dadez.Choice 1.0`. `playModel`
  // goes the other way with the first space, so names themselves can't contain either.
  return readdirSync(librariesFolder).map((folder) => folder.replace('-', ' '));
}

/** Those of a library, behind those that it builds on. */
function filesOf(folder: string): { scripts: string[]; styles: string[] } {
  const library = JSON.parse(readFileSync(`${librariesFolder}/${folder}/library.json`, 'utf8')) as Library;
  // Calls itself for each dependency, whose own dependencies thus come still earlier. They must
  // not lead back to a library that is being collected.
  const needed = (library.preloadedDependencies ?? []).map(({ machineName, majorVersion, minorVersion }) =>
    filesOf(`${machineName}-${majorVersion}.${minorVersion}`),
  );
  const own = (files: { path: string }[] = []) => files.map(({ path }) => `libraries/${folder}/${path}`);
  return {
    scripts: [...needed.flatMap(({ scripts }) => scripts), ...own(library.preloadedJs)],
    styles: [...needed.flatMap(({ styles }) => styles), ...own(library.preloadedCss)],
  };
}
