/*
 * Checks on a checkbox that changes to a copy's location, style and caption leave the original
 * alone, and that a border radius of 80 comes out as 50.
 */
import type { CheckboxContentRequest } from '../../../model/mappers/records/boxed-content.record';
import { BoxedContentStyleService } from './boxed-content-style.service';

describe('BoxedContentStyleService', () => {
  it('gives copies that share nothing with the original', () => {
    const state = {
      borderColor: 'red',
      borderSize: 2,
      borderStyle: 'solid',
      hasShadow: true,
      backgroundColor: '#123456',
      backgroundOpacity: 0.5,
      showAudioIcon: true,
      audioIconPosition: 'center',
    };
    const checkbox: CheckboxContentRequest = {
      location: { x: 1, y: 2, width: 3, height: 4 },
      style: { normal: state, active: { ...state }, borderRadius: 80 },
      caption: { text: 'Ja', position: 2, style: { fontFamily: 'Arial', color: 'black', scale: 1 } },
    };
    // Taken before the copying, so that a change made to the checkbox by the cloning itself would
    // show as well.
    const original = structuredClone(checkbox);
    const copy = new BoxedContentStyleService().clonePutCheckboxContentRequest(checkbox);
    expect(copy).toEqual({ ...original, style: { ...original.style, borderRadius: 50 } });
    copy.location.x = 9;
    copy.style!.normal.borderColor = 'blue';
    copy.caption!.style.scale = 2;
    expect(checkbox).toEqual(original);
  });
});
