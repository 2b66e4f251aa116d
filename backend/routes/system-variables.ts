/*
 * Reads and writes named settings of the whole system, which lie as single records in one store.
 * Plain ones have a first value that stands in until something is stored and also decides which
 * type is accepted; two routes are made for each of them. Logo, test sounds and legal texts have
 * no first value, so their routes deal with a missing one themselves. Other modules read through
 * systemVariable and defaultPanelSettings.
 */
import type { FastifyInstance } from 'fastify';
import { DefaultBoxedContentStyle } from '../../app/model/options/default-boxed-content-style';
import type { AudioContentRecord } from '../../app/model/mappers/records/media.record';
import type { PanelSettingsRecord } from '../../app/model/mappers/records/panel.record';
import { newPanelSettings } from '../boards/boards';
import { withFileIds } from '../boards/contents';
import { found, Refusal } from '../store/refusal';
import type { Services } from '../server';
import type { Store } from '../store/store';

type Value = number | boolean | string | object;

/** Every plain variable with its value on the first day. A new value must be of the same type. */
const firstValues: Record<string, Value> = {
  autologout: 0,
  'inactivity-timeout': 120,
  'jump-to-active-page': false,
  'dynamic-Mode': false,
  'new-panel-marking-time': 0,
  'panel-settings/log-activity': false,
  'panel-settings/show-each-result-immediately': false,
  'panel-settings/enable-task-picture-zoom': true,
  'panel-settings/page-interval': 0,
  'panel-settings/enable-font-size-slider': true,
  'panel-settings/enable-volume-slider': true,
  'panel-settings/boxed-content-style': DefaultBoxedContentStyle,
  'panel-text-style/color': '',
  'panel-text-style/font-family': '',
  'panel-text-style/font-scale': 0,
  'page-text-style/color': '',
  'page-text-style/font-family': '',
  'page-text-style/font-scale': 0,
};

function variables(store: Store) {
  const records = store.records<{ id: string; value: Value }>('system variables');
  return {
    // A stored false, 0 or empty text counts as chosen; only a missing record falls back. Removing
    // a record therefore brings the first value back, or undefined for names without one.
    get: (name: string): Value | undefined => records.get(name)?.value ?? firstValues[name],
    set: (name: string, value: Value) => void records.put({ id: name, value }),
    remove: (name: string) => void records.remove(name),
  };
}

export function systemVariable(store: Store, name: string): Value | undefined {
  return variables(store).get(name);
}

/** What the administration has chosen for new panels. */
export function defaultPanelSettings(store: Store): PanelSettingsRecord {
  // The cast is not checked here. It holds as long as the first value has the field's type, since
  // the route accepts no other.
  const get = <T>(name: string) => variables(store).get(`panel-settings/${name}`) as T;
  return {
    ...newPanelSettings,
    logActivity: get('log-activity'),
    showEachResultImmediately: get('show-each-result-immediately'),
    enableTaskPictureZoom: get('enable-task-picture-zoom'),
    pageInterval: get('page-interval'),
    enableFontSizeSlider: get('enable-font-size-slider'),
    enableVolumeSlider: get('enable-volume-slider'),
  };
}

/** Settings of the whole system, its logo and its legal texts. */
export function systemVariableRoutes(core: FastifyInstance, { store }: Services): void {
  const { get, set, remove } = variables(store);

  // Names with a slash become longer paths, as in /systemvariables/panel-settings/page-interval. A
  // new entry in firstValues gets its routes here without further code.
  for (const name of Object.keys(firstValues)) {
    core.get(`/systemvariables/${name}`, async () => get(name));
    core.put<{ Body: Value }>(`/systemvariables/${name}`, async ({ body }) => {
      const first = firstValues[name];
      // Texts come wrapped, as { "value": "red" }, while numbers, booleans and objects are the
      // body itself.
      const value = typeof first === 'string' ? (body as { value?: string } | null)?.value : body;
      // For autologout 5 is accepted and "5" refused. Null needs its own check, since its typeof
      // is 'object' like that of the boxed content style. An empty text passes.
      if (typeof value !== typeof first || value == null) throw new Refusal(400, 'Dieser Wert passt hier nicht.');
      set(name, value);
    });
  }

  core.get('/systemvariables/custom-logo', async () => get('custom-logo') ?? '');
  core.put<{ Body: { fileId: string } }>('/systemvariables/custom-logo', async ({ body }) => {
    // The file must be known before the logo may refer to it.
    found(store.records('files').get(body.fileId));
    set('custom-logo', body.fileId);
  });
  core.delete('/systemvariables/custom-logo/reset', async () => remove('custom-logo'));

  for (const kind of ['Correct', 'Partial', 'Wrong']) {
    const name = `testaudio/${kind}`;
    core.get(`/systemvariables/${name}`, async () => get(name));
    core.put<{ Body: AudioContentRecord }>(`/systemvariables/${name}`, async ({ body }) => set(name, withFileIds(body)));
    core.delete(`/systemvariables/${name}`, async () => remove(name));
  }

  for (const name of ['imprint', 'privacy']) {
    core.get(`/systemvariables/${name}`, async (_request, reply) => {
      const text = get(name);
      // Only a text that was never stored gives 204; an empty one is sent as it is.
      return text === undefined ? reply.code(204).send() : reply.type('text/plain; charset=utf-8').send(text);
    });
    core.put(`/systemvariables/${name}`, async (request) => {
      const file = await request.file();
      if (!file) throw new Refusal(400, 'Es wurde kein Text gesendet.');
      // Read as UTF-8 because it is sent with that charset.
      set(name, (await file.toBuffer()).toString('utf8'));
    });
  }
}
