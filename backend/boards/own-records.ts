import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import type { CalendarRecord, CalendarViewRecord } from '../../app/model/mappers/records/calendar.record';
import type { CompositionContentRecord } from '../../app/model/mappers/records/composition-content.record';
import type { ContentDescriptorRecord } from '../../app/model/mappers/records/content-descriptor.record';
import type { AudioContentRecord } from '../../app/model/mappers/records/media.record';
import type { AttachmentRecord } from '../../app/model/mappers/records/panel.record';
import type { Exercise } from '../exercises/exercise';
import type { Store } from '../store/store';

/** A sound that is stored by itself, such as the one behind a panel's pages. */
export interface StoredAudio {
  id: number;
  content: AudioContentRecord;
}

/** With its calendars, which belong to all who use them. */
export interface PackedCalendarView {
  view: CalendarViewRecord;
  calendars: CalendarRecord[];
}

/**
 * What panels and pages only name by an id. Copies get records of their own, so that whoever changes a copy leaves the
 * original alone. Files are shared: they never change, and go when nobody needs them any more.
 */
export class OwnRecords {
  readonly audios;
  private readonly calendarViews;
  private readonly calendars;
  private readonly attachments;
  private readonly exercises;
  private readonly contents;

  constructor(store: Store) {
    this.audios = store.records<StoredAudio>('audio contents');
    this.calendarViews = store.records<CalendarViewRecord>('calendar views');
    this.calendars = store.records<CalendarRecord>('calendars');
    this.attachments = store.records<{ id: number; panelId: number }>('attachments');
    this.exercises = store.records<Exercise>('exercises');
    this.contents = store.records<CompositionContentRecord>('contents');
  }

  /** In the same order. */
  ofAttachments(attachments: readonly AttachmentRecord[], panelId: number): AttachmentRecord[] {
    return attachments.map((attachment) => ({
      ...attachment,
      id: this.attachments.put({ id: this.attachments.nextId(), panelId }).id,
    }));
  }

  calendarView(id: number): PackedCalendarView | undefined {
    const view = this.calendarViews.get(id);
    return view && { view, calendars: [view.calendarId, ...view.additionalCalendarIds].flatMap((each) => this.calendars.get(each) ?? []) };
  }

  /** Gives its id. On another machine its calendars have other ids, or are missing: then their events stayed behind. */
  ofCalendarView({ view, calendars }: PackedCalendarView): number {
    const ownId = (id: number) => {
      const calendar = calendars.find((each) => each.id === id);
      if (!calendar || this.calendars.get(id)?.createdAt === calendar.createdAt) return id;
      return (this.calendars.where('name', calendar.name)[0] ?? this.calendars.put({ ...calendar, id: this.calendars.nextId() })).id;
    };
    const additionalCalendarIds = view.additionalCalendarIds.map(ownId);
    return this.calendarViews.put({ ...view, id: this.calendarViews.nextId(), calendarId: ownId(view.calendarId), additionalCalendarIds })
      .id;
  }

  exercisesOf(pages: readonly ContentDescriptorRecord[]): Exercise[] {
    const contents = pages.flatMap(({ layoutContent }) => layoutContent.cells.map(({ content }) => content));
    return contents.flatMap(({ h5pTaskContent }) => (h5pTaskContent && this.exercises.get(h5pTaskContent.h5pContentId)) ?? []);
  }

  /**
   * @param attached to the panel of these pages; their links lead to those of the copy
   * @param brought exercises that come with the pages and may be unknown here
   */
  ofPages(
    pages: readonly ContentDescriptorRecord[],
    attached: { from: readonly AttachmentRecord[]; to: readonly AttachmentRecord[] } = { from: [], to: [] },
    brought: readonly Exercise[] = [],
  ): ContentDescriptorRecord[] {
    const attachmentIds = new Map(attached.from.map(({ id }, index) => [id, attached.to[index]!.id]));
    return pages.map((page) => ({
      ...page,
      layoutContent: {
        ...page.layoutContent,
        cells: page.layoutContent.cells.map((cell) => ({
          ...cell,
          content: this.withOwnId(this.withOwnExercise(withOwnLinks(cell.content, attachmentIds), brought)),
        })),
      },
    }));
  }

  private withOwnExercise(content: CompositionContentRecord, brought: readonly Exercise[]): CompositionContentRecord {
    const { h5pTaskContent: task } = content;
    const exercise = task && (brought.find(({ id }) => id === task.h5pContentId) ?? this.exercises.get(task.h5pContentId));
    if (!exercise) return content;
    const { id: h5pContentId } = this.exercises.put({ ...exercise, id: randomUUID() });
    return { ...content, h5pTaskContent: { ...task, h5pContentId } };
  }

  /** Answers find their task by the content's id. A changed copy is another content, and so is one from another machine. */
  private withOwnId(content: CompositionContentRecord): CompositionContentRecord {
    const isStored = isDeepStrictEqual(this.contents.get(content.id), content);
    return isStored ? content : this.contents.put({ ...content, id: this.contents.nextId() });
  }
}

function withOwnLinks(content: CompositionContentRecord, attachmentIds: ReadonlyMap<number, number>): CompositionContentRecord {
  return JSON.parse(
    JSON.stringify(content),
    (key, value: unknown) => (key === 'attachmentId' && attachmentIds.get(value as number)) || value,
  ) as CompositionContentRecord;
}
