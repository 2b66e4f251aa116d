/*
 * Drives the colour picker through its input, its fields and its output, and hands each palette it
 * tells back as start data. This shows that the echo sets off no further telling, and that the
 * palette given at first stays unchanged.
 */
import { TestBed } from '@angular/core/testing';
import { PanelColor } from '../../model/board/panel-color';
import { PanelColorPickerComponent } from './panel-color-picker.component';

async function setup(startData?: PanelColor) {
  const fixture = TestBed.createComponent(PanelColorPickerComponent);
  const told: PanelColor[] = [];
  // Subscribed before the first rendering, because the picker tells its first palette from an
  // effect that runs then.
  fixture.componentInstance.colorData.subscribe((palette) => {
    told.push(palette);
    fixture.componentRef.setInput('startData', palette); // as hosts do
  });
  fixture.componentRef.setInput('startData', startData);
  fixture.autoDetectChanges();
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  const [normal] = element.querySelectorAll<HTMLInputElement>('input[maxlength]');
  // Skips the first switch, which belongs to the normal state; the second is for hover.
  const [, hoverSwitch] = element.querySelectorAll<HTMLInputElement>('p-toggleswitch input');
  const type = async (text: string) => {
    normal.value = text;
    normal.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  };
  const toggleHover = async () => {
    hoverSwitch.click();
    await fixture.whenStable();
  };
  return { told, normal, type, toggleHover };
}

describe('colours of a tile', () => {
  it('begin white and are told once', async () => {
    const { told } = await setup();
    expect(told).toEqual([new PanelColor('#ffffffff', '#ffffffff', '#ffffffff')]);
  });

  it('change in copies only, and keep their transparency', async () => {
    const start = new PanelColor('#11223380', '#445566ff', '#778899');
    const { told, normal, type, toggleHover } = await setup(start);
    await type('#abc');
    normal.dispatchEvent(new Event('blur'));
    // Three digits are no full colour, so the starting palette remains the only one told, and
    // leaving the field puts "#112233" back.
    expect([told.length, normal.value]).toEqual([1, '#112233']);
    await type('#abcdef');
    // The typed six digits join the "80" that was there before.
    expect(told.at(-1)).toEqual(new PanelColor('#abcdef80', '#445566ff', '#778899'));
    await toggleHover();
    expect(told.at(-1)?.hover).toBe('#44556600');
    await toggleHover();
    expect(told.at(-1)?.hover).toBe('#445566ff');
    expect(start).toEqual(new PanelColor('#11223380', '#445566ff', '#778899'));
  });
});
