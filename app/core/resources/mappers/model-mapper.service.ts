/*
 * Turns answers of the core service into models by handing them to the mapper functions of the
 * model layer. Those functions get no services: what they need beyond the record, such as address
 * prefixes for files or a way to read nested panels, is passed in from here. Reading a panel also
 * has a side effect, since its attachments are put into the shared `AttachmentService`, and panels
 * within calendars take the same path. The lists of choices for policy rules come from fixed
 * tables and need no answer at all.
 */
import { Injectable, inject } from '@angular/core';
import type { ColorConfig } from '../../../model/board/color-config';
import type { Grid } from '../../../model/board/grid';
import type { NameTreeNode } from '../../../model/board/name-tree-node';
import type { Panel } from '../../../model/board/panel';
import type { PanelContentDescriptor } from '../../../model/board/panel-content-descriptor';
import type { Calendar } from '../../../model/calendars/calendar';
import type { CalendarDayPanel } from '../../../model/calendars/calendar-day-panel';
import type { CalendarEvent } from '../../../model/calendars/calendar-event';
import type { AudioContent } from '../../../model/contents/audio-content';
import type { CompositionContent } from '../../../model/contents/composition-content';
import type { MappedContents } from '../../../model/contents/mapped-contents';
import type { Favorite } from '../../../model/favorites/favorite';
import { fromAudioContentDto } from '../../../model/mappers/audio-content.mapper';
import { fromCalendarDayPanelDto, fromCalendarDto, fromCalendarEventDto } from '../../../model/mappers/calendar.mapper';
import { fromColorConfigDto } from '../../../model/mappers/color-config.mapper';
import { fromCompositionContentDto, fromMappedContents } from '../../../model/mappers/composition-content.mapper';
import { fromContentDescriptorDto } from '../../../model/mappers/content-descriptor.mapper';
import { fromFavoriteDto } from '../../../model/mappers/favorite.mapper';
import { fromGridDto } from '../../../model/mappers/grid.mapper';
import { fromLayoutTemplateDto } from '../../../model/mappers/layout-template.mapper';
import { fromGridMetaDto, fromPanelMetaDto } from '../../../model/mappers/meta.mapper';
import { fromNameTreeDto } from '../../../model/mappers/name-tree.mapper';
import { fromPanelDto } from '../../../model/mappers/panel.mapper';
import { fromPolicyRuleDto } from '../../../model/mappers/policy-rule.mapper';
import type { Incomplete } from '../../../model/mappers/reading';
import type { CalendarDayPanelRecord, CalendarEventRecord, CalendarRecord } from '../../../model/mappers/records/calendar.record';
import type { ColorConfigRecord } from '../../../model/mappers/records/color-config.record';
import type { CompositionContentRecord, MappedContentsRecord } from '../../../model/mappers/records/composition-content.record';
import type { ContentDescriptorRecord } from '../../../model/mappers/records/content-descriptor.record';
import type { FavoriteRecord } from '../../../model/mappers/records/favorite.record';
import type { GridAnswer } from '../../../model/mappers/records/grid.record';
import type { AudioContentRecord } from '../../../model/mappers/records/media.record';
import type { NameTreeRecord } from '../../../model/mappers/records/name-tree.record';
import type { PanelAnswer } from '../../../model/mappers/records/panel.record';
import type { PolicyRuleAnswer } from '../../../model/mappers/records/policy-rule.record';
import type { SurveyAnswerRecord, SurveyResponse } from '../../../model/mappers/records/survey.record';
import type { CertificationTemplateAnswer, LayoutTemplateAnswer, PageTemplateAnswer } from '../../../model/mappers/records/template.record';
import { fromSurveyAnswerDto, fromSurveyDto } from '../../../model/mappers/survey.mapper';
import { fromCertificationTemplateDto, fromPageTemplateDto } from '../../../model/mappers/template.mapper';
import type { Survey, SurveyAnswer } from '../../../model/surveys/survey';
import type { CertificationTemplate } from '../../../model/templates/certification-template';
import type { LayoutTemplate } from '../../../model/templates/layout-template';
import type { PageTemplate } from '../../../model/templates/page-template';
import type { PolicyRule } from '../../../model/users/policy-rule';
import {
  PolicyActionTable,
  PolicyApprovalTable,
  PolicyInheritanceTable,
  gridActionIds,
  panelActionIds,
} from '../../../model/users/policy-tables';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { AttachmentService } from './attachment.service';

/** Turns the core service's answers into models; the addresses of stored files come from here. */
@Injectable({ providedIn: 'root' })
export class ModelMapperService {
  private readonly coreHttpService = inject(CoreHttpService);
  /**
   * Provided in root, so what is put in here is found by whoever else injects the same service.
   */
  private readonly attachmentService = inject(AttachmentService);

  /**
   * An answer that is a string, such as an HTML page, can be taken apart without an error and
   * merely has no `data`; the check turns that into a failure instead of an empty board. Null or
   * undefined would already fail in the parameter list.
   */
  fromGridResponse({ data, meta }: GridAnswer): Grid {
    if (!data) throw new Error('The answer holds no grid');
    // The four prefixes fill the parameters between the data and the meta data, so their number
    // and order must match what `fromGridDto` expects. Nothing is put into `AttachmentService`
    // here.
    return fromGridDto(data, ...this.filePrefixes(), fromGridMetaDto(meta));
  }

  /**
   * Also called for the panels inside calendar records, whose answers may lack parts; without
   * `data` it throws, and so does the reading of a record whose mapper passes such a panel on.
   */
  fromPanelResponse({ data, meta }: Incomplete<PanelAnswer>): Panel {
    if (!data) throw new Error('The answer holds no panel');
    const panel = fromPanelDto(data, ...this.filePrefixes(), fromPanelMetaDto(meta));
    // Called for an empty list too: that deletes the entry of an earlier reading, so a panel that
    // lost its last attachment does not go on showing it.
    this.attachmentService.setData(panel.id, panel.attachments);
    return panel;
  }

  fromCalendarEventResponse(record: CalendarEventRecord): CalendarEvent {
    // The arrow function keeps `this`; the bare method handed over would lose it and fail at
    // `filePrefixes`. Going through `fromPanelResponse` rather than `fromPanelDto` is what gets
    // the nested panel's attachments stored.
    return fromCalendarEventDto(record, (panel) => this.fromPanelResponse(panel));
  }

  fromCalendarDayPanelResponse(record: CalendarDayPanelRecord): CalendarDayPanel {
    return fromCalendarDayPanelDto(record, (panel) => this.fromPanelResponse(panel));
  }

  fromCalendarResponse(record: CalendarRecord): Calendar {
    return fromCalendarDto(record, (panel) => this.fromPanelResponse(panel));
  }

  fromContentDescriptorResponse(record: ContentDescriptorRecord): PanelContentDescriptor {
    // A descriptor read by itself leaves the stored attachments as they are, since those are kept
    // by panel.
    return fromContentDescriptorDto(record, ...this.filePrefixes());
  }

  fromCompositionContentResponse(record: CompositionContentRecord): CompositionContent {
    return fromCompositionContentDto(record, ...this.filePrefixes());
  }

  fromMappedCompositionContentResponse(record: MappedContentsRecord): MappedContents {
    return fromMappedContents(record, ...this.filePrefixes());
  }

  fromFavoriteResponse(record: FavoriteRecord): Favorite {
    return fromFavoriteDto(record);
  }

  fromNameTreeResponse(record: NameTreeRecord): NameTreeNode {
    return fromNameTreeDto(record);
  }

  fromRuleResponse(answer: PolicyRuleAnswer): PolicyRule {
    return fromPolicyRuleDto(answer);
  }

  /**
   * An absent record is allowed, and the result may be undefined, so callers have to handle a
   * missing sound.
   */
  fromAudioContentResponse(record: AudioContentRecord | null | undefined): AudioContent | undefined {
    return fromAudioContentDto(record);
  }

  fromPageTemplateResponse(answer: PageTemplateAnswer): PageTemplate {
    return fromPageTemplateDto(answer);
  }

  /**
   * What goes in and what comes out is a color configuration, not a `Panel`.
   */
  fromPanelTemplateResponse(record: ColorConfigRecord): ColorConfig {
    return fromColorConfigDto(record);
  }

  fromLayoutTemplateResponse(answer: LayoutTemplateAnswer): LayoutTemplate {
    return fromLayoutTemplateDto(answer);
  }

  fromSurveyResponse(answer: SurveyResponse): Survey {
    // Surveys need the picture prefix only. It is taken by position, so it has to stay first in
    // `filePrefixes`.
    return fromSurveyDto(answer, this.filePrefixes()[0]);
  }

  fromSurveyAnswerResponse(record: SurveyAnswerRecord): SurveyAnswer {
    return fromSurveyAnswerDto(record);
  }

  fromCertificationTemplateResponse(answer: CertificationTemplateAnswer): CertificationTemplate {
    return fromCertificationTemplateDto(answer);
  }

  getApprovalTypes() {
    // A copy, so that a caller may sort or shorten its list without changing the table for
    // everybody else. The entries themselves are shared and must not be altered.
    return [...PolicyApprovalTable];
  }

  getInheritanceTypes() {
    return [...PolicyInheritanceTable];
  }

  /** Actions that rules on grids offer. */
  getGridActions() {
    // The order is that of the table, not of the id list, and an id without an entry in the table
    // is left out silently. The array is new, its entries are the table's own.
    return PolicyActionTable.filter(({ id }) => gridActionIds.includes(id));
  }

  /** Actions that rules on panels offer. */
  getPanelActions() {
    // Uses the same table as `getGridActions`, so an action whose id is in both lists is offered
    // for both.
    return PolicyActionTable.filter(({ id }) => panelActionIds.includes(id));
  }

  /**
   * The order is a contract with the mappers that get these spread as arguments. All four are
   * strings, so the compiler would not notice two of them swapped, and pictures would get the
   * address of videos.
   */
  private filePrefixes(): [picture: string, video: string, pdf: string, html: string] {
    // Read anew on each call, so nothing here holds on to an older address.
    const { PictureUrl, VideoUrl, PdfUrl, HtmlUrl } = this.coreHttpService;
    // The slash belongs to the prefix, so mappers can simply put the file name behind it:
    // `c/pictures` becomes `c/pictures/`, and with `abc` that gives `c/pictures/abc`.
    return [`${PictureUrl}/`, `${VideoUrl}/`, `${PdfUrl}/`, `${HtmlUrl}/`];
  }
}
