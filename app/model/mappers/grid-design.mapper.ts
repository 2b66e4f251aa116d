/*
 * Converts the colours and backgrounds of a board between the service's record and the model.
 * Reading goes through one helper for the main and the vertical background: it names a fallback
 * for each absent basic value, lower-cases colour codes and runs the picture's address through
 * `prefixFileReference`. Writing mirrors this with a second helper, which runs the address through
 * `fileReference` instead.
 */
import { ColorConfig } from '../board/color-config';
import { type BackgroundType, GradientConfig, GridBackground, ImageConfig } from '../board/grid-background';
import { GridDesign } from '../board/grid-design';
import { fromPanelColorDtos } from './color-config.mapper';
import { fileReference, prefixFileReference } from './file-reference';
import { type Incomplete, given, readEach } from './reading';
import type { GridBackgroundRecord, GridDesignRecord, GridDesignRequest } from './records/grid-design.record';

export function fromGridDesignDto(record: Incomplete<GridDesignRecord>, picturePrefix: string): GridDesign {
  // The vertical background is optional and stays `undefined` when absent or null. The main one is
  // not: its fallback is an empty record, from which the helper builds a solid `#ffffff`
  // background.
  const { verticalGridBackground } = record;
  return new GridDesign(
    new ColorConfig(
      fromPanelColorDtos(record.colors),
      record.secondaryEnabled ?? false,
      '',
      given(record.templateId, -1, 'colour template of a grid design'),
      record.columnColored ?? false,
    ),
    fromGridBackgroundDto(given(record.gridBackground, {}, 'background of a grid design'), picturePrefix),
    given(record.gridId, 0, 'grid of a grid design'),
    verticalGridBackground ? fromGridBackgroundDto(verticalGridBackground, picturePrefix) : undefined,
  );
}

function fromGridBackgroundDto(record: Incomplete<GridBackgroundRecord>, picturePrefix: string): GridBackground {
  // Gradient and picture are read whatever the type says, so a solid background still carries both
  // parts. The empty fallback records let the fields below be read without a null check.
  const gradient = given(record.gradientConfig, {}, 'gradient of a grid background');
  const image = given(record.imageConfig, {}, 'picture of a grid background');
  return new GridBackground(
    given(record.type, 'solid', 'type of a grid background') as BackgroundType,
    given(record.solidColor, '#ffffff', 'colour of a grid background').toLowerCase(),
    new GradientConfig(
      gradient.direction ?? 'to bottom',
      readEach(gradient.gradientColors ?? [], 'colours of a gradient', ({ color, percentage }) => ({
        color: given(color, '#ffffff', 'colour in a gradient').toLowerCase(),
        percentage: given(percentage, 0, 'place of a colour in a gradient'),
      })),
    ),
    new ImageConfig(
      prefixFileReference(image.url, picturePrefix),
      image.opacity ?? 0,
      image.state ?? undefined,
      image.position ?? undefined,
    ),
  );
}

/** The colours are known by their template alone. */
export function toGridDesignRequest(design: GridDesign): GridDesignRequest {
  // Without a vertical background `&&` passes `undefined` on, so the request doesn't turn a
  // missing background into a default one.
  return {
    templateId: design.colorConfig.templateId,
    gridBackground: toGridBackgroundRequest(design.gridBackground),
    verticalGridBackground: design.verticalGridBackground && toGridBackgroundRequest(design.verticalGridBackground),
  };
}

/**
 * Sends all parts, not just the one the type selects, so the gradient and picture settings of a
 * solid background survive saving.
 */
function toGridBackgroundRequest({ backgroundType, solidColor, gradientConfig, imageConfig }: GridBackground): GridBackgroundRecord {
  return {
    type: backgroundType,
    solidColor,
    gradientConfig: {
      direction: gradientConfig.direction,
      gradientColors: gradientConfig.colors.map(({ color, percentage }) => ({ color, percentage })),
    },
    imageConfig: {
      url: fileReference(imageConfig.url),
      opacity: imageConfig.opacity,
      state: imageConfig.state,
      position: imageConfig.position,
    },
  };
}
