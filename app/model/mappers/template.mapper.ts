/*
 * Turns template answers of the service into the model, a class instance for pages and a plain
 * object for certificates. Both unpack `data` and `meta`, and hand each required field to `given`
 * with a fallback and a label.
 */
import { emptyCreateInformation } from '../board/create-information';
import type { CertificationTemplate } from '../templates/certification-template';
import { PageTemplate } from '../templates/page-template';
import { fromCreateInformationDto, fromEditInformationDto } from './meta.mapper';
import { type Incomplete, given } from './reading';
import type { CertificationTemplateAnswer, PageTemplateAnswer } from './records/template.record';

export function fromPageTemplateDto({ data, meta }: Incomplete<PageTemplateAnswer>): PageTemplate {
  // With `{}` in place of missing data, the reads below don't throw; each field then gets its own
  // fallback, such as 0 for an id.
  const template = given(data, {}, 'page template');
  return new PageTemplate(
    given(template.id, 0, 'id of a page template'),
    given(template.name, '', 'name of a page template'),
    given(template.contentReferenceId, 0, 'content reference of a page template'),
    given(template.contentId, 0, 'content of a page template'),
    template.isShared ?? false,
    meta ? fromCreateInformationDto(meta.createInformation) : emptyCreateInformation(),
  );
}

/**
 * Missing `meta` is passed on as undefined to the information mappers, whereas page templates
 * choose the empty creation information here.
 */
export function fromCertificationTemplateDto({ data, meta }: Incomplete<CertificationTemplateAnswer>): CertificationTemplate {
  const template = given(data, {}, 'certificate template');
  return {
    id: given(template.id, 0, 'id of a certificate template'),
    name: given(template.name, '', 'name of a certificate template'),
    fileGuid: given(template.fileGuid, '', 'file of a certificate template'),
    createInformation: fromCreateInformationDto(meta?.createInformation),
    editInformation: fromEditInformationDto(meta?.lastEditInformation),
  };
}
