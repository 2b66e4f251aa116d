/*
 * Checks that grid designs, colour templates and accessibility configurations survive reading and
 * writing, and that gaps in a design are filled. Grid records are built by aBackground and
 * aDesign, where a test overrides just the fields it is about.
 */
import { fromAccessibilityConfigDto, toAccessibilityConfigRequest } from './accessibility-config.mapper';
import { fromColorConfigDto, toColorConfigRequest } from './color-config.mapper';
import { fromGridDesignDto, toGridDesignRequest } from './grid-design.mapper';
import type { GridBackgroundRecord, GridDesignRecord } from './records/grid-design.record';

const prefix = 'https://core/files/pictures/';

function aBackground(fields: Partial<GridBackgroundRecord> = {}): GridBackgroundRecord {
  return {
    type: 'linear',
    solidColor: '#ffffff',
    gradientConfig: { direction: 'to top', gradientColors: [{ color: '#123456', percentage: 40 }] },
    imageConfig: { url: 'abc', opacity: 0.5, state: 'contain', position: 'top left' },
    ...fields,
  };
}

/**
 * The normal colour is in capitals, which lets a test see that reading turns it into lower case.
 */
function aDesign(fields: Partial<GridDesignRecord> = {}): GridDesignRecord {
  return {
    colors: [{ normal: '#FFAA00FF', hover: '#BBBBBB', down: '#cccccc' }],
    secondaryEnabled: true,
    columnColored: true,
    templateId: 9,
    gridId: 3,
    gridBackground: aBackground(),
    ...fields,
  };
}

describe('grid designs', () => {
  it.each([
    ['one background', aDesign()],
    ['a background for portrait screens', aDesign({ verticalGridBackground: aBackground({ type: 'radial' }) })],
    [
      'no picture',
      aDesign({ gridBackground: aBackground({ imageConfig: { url: '', opacity: 1, state: 'cover', position: 'center top' } }) }),
    ],
  ])('go back as they came, with %s', (_case, record) => {
    const { gridBackground, verticalGridBackground, templateId } = record;
    // Only the template's id and the backgrounds are sent; colours, switches and gridId stay
    // behind. toEqual treats an undefined verticalGridBackground like an absent one, so designs
    // without it need no special handling.
    expect(toGridDesignRequest(fromGridDesignDto(record, prefix))).toEqual({ templateId, gridBackground, verticalGridBackground });
  });

  it('hold picture addresses, colours in lower case and no template name', () => {
    // The record holds just the template's id, so the name is empty. toMatchObject compares the
    // listed fields and leaves the pressed colour out.
    const design = fromGridDesignDto(aDesign(), prefix);
    expect(design.gridBackground.imageConfig.url).toBe(`${prefix}abc`);
    expect(design.colorConfig).toMatchObject({ name: '', templateId: 9, colors: [{ normal: '#ffaa00ff', hover: '#bbbbbb' }] });
  });

  it('arrive although half of the record is missing', () => {
    // The spy keeps the expected warnings out of the output and proves that the gaps were
    // reported.
    const log = vi.spyOn(console, 'warn').mockReturnValue();
    const design = fromGridDesignDto({ gridId: 3, gridBackground: { type: 'solid', solidColor: '#123456' } }, prefix);
    expect(design.gridBackground.solidColor).toBe('#123456');
    // Without a picture the URL is empty, not the bare prefix.
    expect(design.gridBackground.imageConfig.url).toBe('');
    expect(log).toHaveBeenCalled();
    log.mockRestore();
  });
});

it('colour templates go back as they came, without their id', () => {
  const colors = [{ normal: '#aaaaaa', hover: '#bbbbbb', down: '#cccccc' }];
  // Taking the id out leaves exactly the fields that the request should hold.
  const { id, ...fields } = { id: 4, name: 'Meer', colors, secondaryEnabled: true, columnColored: false };
  const config = fromColorConfigDto({ id, ...fields });
  expect(config.templateId).toBe(4);
  expect(toColorConfigRequest(config)).toEqual(fields);
});

it('accessibility configurations go back as they came, without their id', () => {
  // The id 5 is added only for reading, so its absence from the request is checked too.
  const fields = {
    isAvailable: true,
    isAutoActivate: true,
    activationWord: 'Hallo',
    disableTimeOut: 30,
    voiceOutput: { ttsVoiceName: 'de-DE-KatjaNeural', ttsVoiceSpeed: 1.2, readAdditionalInfo: true },
    voiceControl: { enabled: true },
    gestureControl: { enabled: true },
    accessibleNavigation: { enabled: true, wheelchairModeVisible: true },
  };
  expect(toAccessibilityConfigRequest(fromAccessibilityConfigDto({ id: 5, ...fields }))).toEqual(fields);
});
