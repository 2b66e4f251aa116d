/*
 * Tests the protocol service together with the table and PDF export behind it. The HTTP layer and
 * the services for panels, contents and pictures are replaced, as is the class that draws a
 * student's document, while progress, file names and messages come from the real code. The PDF
 * tests listen to the progress and to the toasts, because these tell people how an export went.
 */
import { HttpErrorResponse } from '@angular/common/http';
import type { HttpTestingController } from '@angular/common/http/testing';
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of, throwError } from 'rxjs';
import { PanelService } from '../core/boards/panel.service';
import { PictureService } from '../core/media/pictures/picture.service';
import { MappedContents } from '../model/contents/mapped-contents';
import type { TaskResult } from '../model/tasks/task-result';
import { fakeServices } from '../testing/core-service';
import { ToastService } from '../core/dialogs/toast/toast.service';
import { replaceMembers } from '../testing/replace-members';
import { MappedContentService } from './mapped-content.service';
import { PanelLogService } from './panel-log.service';
import { protocolRows } from './protocols/protocol-rows';
import { type ProgressData, ProtocolExportProgress } from './protocols/protocol-pdf-export';
import { STUDENT_PROTOCOL } from './protocols/student-protocol';

/**
 * A finished protocol with points but without an end time; each test changes only what matters to
 * it. Months count from 0, so month 2 is March.
 */
const aLog = (changes: Partial<TaskResult> = {}): TaskResult => ({
  id: 1,
  status: 'ended',
  startedAt: new Date(2024, 2, 5, 7, 8, 9),
  participantId: 'erika',
  panelId: 7,
  result: 66.5,
  totalPoints: 4,
  gainedPoints: 3,
  multipleChoiceGuesses: [],
  orderingTaskGuesses: [],
  categoryAssignmentTaskGuesses: [],
  spotTheErrorsTaskGuesses: [],
  labelingTaskGuesses: [],
  h5pTaskGuesses: [],
  pageInteractions: [],
  openEndedQuestionTextAnswers: [],
  ...changes,
});
/**
 * Only "erika" is known; any other participant id stands for somebody who is gone.
 */
const participants = [{ id: 'erika', firstName: 'Erika', lastName: 'Muster' }];

describe('protocols', () => {
  let http: HttpTestingController;
  let protocols: PanelLogService;
  const getMappedContents = vi.fn();
  const createPDF = vi.fn();

  // Takes the place of the class that the export loads through STUDENT_PROTOCOL, so no real PDF is
  // drawn.
  @Injectable()
  class FakeStudentProtocol {
    createPDF = createPDF;
  }

  // getMappedContents is reset here, but createPDF isn't: each PDF test has to give it its own
  // behaviour first.
  beforeEach(() => {
    // Panel 7 exists and every other one answers 404. The slash in its name is there to show what
    // file names make of it.
    const getById = (id: number) => (id === 7 ? of({ name: 'Brot/Käse' }) : throwError(() => new HttpErrorResponse({ status: 404 })));
    // An empty map means that no content is found, whatever ids are asked for.
    getMappedContents.mockReset().mockReturnValue(of(new MappedContents(new Map())));
    http = fakeServices([
      FakeStudentProtocol,
      { provide: PanelService, useValue: { getById } },
      { provide: MappedContentService, useValue: { getMappedContents } },
      { provide: PictureService, useValue: {} },
      { provide: STUDENT_PROTOCOL, useValue: async () => FakeStudentProtocol },
    ]);
    protocols = TestBed.inject(PanelLogService);
  });

  // Lists become repeated parameters, and the empty orderBy is left out while page 0 is kept: zero
  // counts as given. The time has no zone, so the expected text holds in whatever zone the test
  // runs.
  it('are searched by what is given, in the time that the clock on the wall shows', () => {
    const startTime = new Date(2024, 2, 5);
    protocols
      .getLogs({ groups: ['a', 'b'], userType: 'student', page: 0, pageSize: 20, orderBy: '', orderDirection: 'desc', startTime })
      .subscribe();
    http.expectOne(
      'http://core/panel-logs?groups=a&groups=b&userType=student&page=0&pageSize=20&orderDirection=desc&startTime=2024-03-05T00:00:00.000',
    );
  });

  // Panel 7 occurs twice in the logs but once in the result, and the 404 for panel 8 becomes a
  // name instead of an error.
  it('name their panels, also those that are gone', async () => {
    const logs = [aLog(), aLog({ panelId: 8 }), aLog()];
    expect([...(await firstValueFrom(protocols.getPanelNamesFromPanelLogs(logs)))]).toEqual([
      [7, 'Brot/Käse'],
      [8, 'Gelöschte Taste (8)'],
    ]);
  });

  // Yellow lies in the middle. Up to 50 green rises, from there on red falls: 75 is halfway down
  // from 255 to 0, hence 127.5.
  it.each([
    [0, 'rgba(255, 0, 0, 0.8)'],
    [50, 'rgba(255, 255, 0, 0.8)'],
    [75, 'rgba(127.5, 255, 0, 0.8)'],
    [100, 'rgba(0, 255, 0, 0.8)'],
  ])('show %s percent in %s', (result, color) => {
    expect(protocols.getColorForResult(result)).toBe(color);
  });

  // The first row has the titles. 66.5 is rounded to 67%, and a total of 0 points gives "Keine
  // Aufgabe" instead of a percentage. The end is read from endedAt alone, so a protocol can be
  // "Beendet" and still show "Nicht beendet" as its time.
  it('become a table that says what is missing', () => {
    const panelNames = new Map([
      [7, 'Brot'],
      [8, 'Käse'],
    ]);
    // The first has an end but no points to gain; the second has a panel and a participant that
    // nobody knows.
    const others = [
      aLog({ panelId: 8, endedAt: new Date(2024, 2, 5, 17, 0, 0), totalPoints: 0 }),
      aLog({ panelId: 9, participantId: 'x', status: 'canceled' }),
    ];
    expect(protocolRows([aLog(), ...others], { participants, panelNames }).map((fields) => fields.join(';'))).toEqual([
      'Tastenname;Gestartet;Beendet;Status;Teilnehmer;Ergebnis',
      'Brot;05.03.2024 07:08:09;Nicht beendet;Beendet;Muster_Erika;67%',
      'Käse;05.03.2024 07:08:09;05.03.2024 17:00:00;Beendet;Muster_Erika;Keine Aufgabe',
      'Unbekannte Taste;05.03.2024 07:08:09;Nicht beendet;Abgebrochen;Unbekannter Teilnehmer;67%',
    ]);
  });

  describe('as PDF documents', () => {
    const panelNames = new Map([[7, 'Brot/Käse']]);
    // Each progress report in order, where undefined means that nothing is shown any more.
    let shown: (ProgressData | undefined)[];

    // Subscribes before the export starts, so that no report is missed.
    beforeEach(() => {
      shown = [];
      TestBed.inject(ProtocolExportProgress)
        .currentProgress$()
        .subscribe((progress) => shown.push(progress));
    });

    // Both protocols have the same panel and participant and differ only in their start, so the
    // time in the file name keeps them apart. Slashes turn into underscores, as they would
    // otherwise separate folders.
    it('are packed without one taking the place of another', async () => {
      createPDF.mockImplementation(async () => ({ getBlob: async () => new Blob() }));
      const logs = [aLog(), aLog({ startedAt: new Date(2024, 2, 6) })];
      const saved = protocols.exportLogsToPDF(logs, participants, panelNames, false);
      // The documents are made asynchronously first, and expectOne throws until the request is
      // there, so it is tried again and again.
      const request = await vi.waitFor(() => http.expectOne('http://core/files/zips/compress?filename=Protokolle.zip'));
      expect(request.request.body.getAll('files').map(({ name }: File) => name)).toEqual([
        'Brot_Käse-Muster_Erika-2024-03-05-07-08-09.pdf',
        'Brot_Käse-Muster_Erika-2024-03-06-00-00-00.pdf',
      ]);
      // All documents are done by now, yet the progress stays visible until the archive has
      // arrived.
      expect(shown.at(-1)).toMatchObject({ percentage: 100, progressDescription: 'ZIP-Datei wird generiert' });
      // Saving needs an object URL and a click on a link; both are replaced so that nothing is
      // really downloaded.
      replaceMembers(URL, { createObjectURL: () => 'blob:zip', revokeObjectURL: () => undefined });
      vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
      // The export waits for this answer, so awaiting it any earlier would never end.
      request.flush(new Blob());
      await saved;
      expect(shown.at(-1)).toBeUndefined();
    });

    // One protocol fails and the other lacks its content, yet the export as a whole succeeds. A
    // single document is left, so it is saved directly, without a zip request.
    it('come without what is gone or closed, and say whose', async () => {
      const written = async () => ({ getBlob: async () => new Blob() });
      // The first call fails and later ones succeed, so the order of the logs decides that panel 8
      // is the one that is lost.
      createPDF.mockRejectedValueOnce(new Error('Aufgabe fehlt')).mockImplementation(written);
      replaceMembers(URL, { createObjectURL: () => 'blob:pdf', revokeObjectURL: () => undefined });
      const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue();
      const told: (string | undefined)[] = [];
      TestBed.inject(ToastService).toast$.subscribe((toast) => told.push(toast?.detail));
      // Refers to content 3, which the empty map doesn't have.
      const log = aLog({ pageInteractions: [{ contentReferenceId: 3, checkboxInteractions: [], inputboxInteractions: [] }] });
      await protocols.exportLogsToPDF([aLog({ panelId: 8 }), log], participants, panelNames, false);
      expect(getMappedContents).toHaveBeenCalledWith([3]);
      const name = expect.stringContaining('Muster_Erika_Brot_Käse.pdf') as string;
      await vi.waitFor(() => expect(save.mock.contexts).toMatchObject([{ download: name }]));
      // The lost protocol is called "Unbekannte Taste" because panelNames knows only panel 7. The
      // other one was saved, but is named for its missing pictures.
      expect(told).toEqual([
        'Es fehlen Bilder bei: Muster Erika (Brot/Käse)',
        'Diese Protokolle konnten nicht erstellt werden: Muster Erika (Unbekannte Taste)',
      ]);
    });

    // When no document at all can be made, the export rejects with the original error. The last
    // progress report then holds the reason instead of being cleared.
    it('leave the reason on the screen when they fail', async () => {
      createPDF.mockRejectedValue(new Error('Zu groß'));
      await expect(protocols.exportLogsToPDF([aLog()], participants, panelNames, false)).rejects.toThrow('Zu groß');
      expect(shown.at(-1)).toMatchObject({
        errorReason: 'Die PDF-Dokumente konnten nicht erstellt werden',
        detailedErrorReason: 'Zu groß',
      });
    });
  });
});
