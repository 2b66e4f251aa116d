/*
 * Tests the control from outside: text goes in through real DOM events or the palette's model
 * event, and what counts is the list of colours handed out and the text left in the field. A small
 * owner is played by the subscription, which feeds each colour back as input.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ColorPicker } from 'primeng/colorpicker';
import { AdvancedColorPickerComponent } from './advanced-color-picker.component';

describe('the colour control', () => {
  async function show(color: string, disabled = false) {
    const fixture = TestBed.createComponent(AdvancedColorPickerComponent);
    const chosen: string[] = [];
    fixture.componentInstance.colorChange.subscribe((value) => {
      chosen.push(value);
      fixture.componentRef.setInput('color', value); // as every owner does
    });
    fixture.componentRef.setInput('color', color);
    fixture.componentRef.setInput('disabled', disabled);
    fixture.autoDetectChanges();
    await fixture.whenStable();
    // The palette has an input too; the length limit tells the code field from it.
    const field = fixture.nativeElement.querySelector('input[maxlength]') as HTMLInputElement;
    const type = async (text: string) => {
      // Setting the value from code fires no event, so the component hears of it only through the
      // next line.
      field.value = text;
      field.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    };
    const leave = async () => {
      field.dispatchEvent(new Event('blur'));
      await fixture.whenStable();
    };
    return { fixture, chosen, field, type, leave };
  }

  it('hands out the stored form of the colour that it got', async () => {
    const { chosen, field } = await show('FFAA00');
    // "FFAA00" differs from its stored form, so the control emits once before anybody has typed.
    expect(chosen).toEqual(['#ffaa00']);
    expect(field.value).toBe('#ffaa00');
  });

  // Typed text, what the field shows at once, and what has been handed out after leaving. "c"
  // becomes "#cccccc" only on leaving; "FFFFFFBF" is complete while typing, and leaving adds no
  // second entry. Five digits are neither a short form nor a whole code.
  it.each([
    ['c', '#c', ['#cccccc']],
    ['1af', '#1af', ['#11aaff']],
    ['#12345', '#12345', []],
    ['FFFFFFBF', '#ffffffbf', ['#ffffffbf']],
    ['', '#', []],
  ])('takes "%s" over once it is a whole code', async (typed, shown, expected) => {
    const { chosen, field, type, leave } = await show('#000000');
    await type(typed);
    expect(field.value).toBe(shown);
    await leave();
    expect(chosen).toEqual(expected);
    // Where nothing was handed out, the unfinished text stays in the field.
    expect(field.value).toBe(expected[0] ?? shown);
  });

  it('refuses keys that are no digits of a colour, but not those that edit', async () => {
    const { field } = await show('#000000');
    // dispatchEvent returns false once preventDefault was called, which has an effect only on a
    // cancelable event.
    const isRefused = (key: string, ctrlKey = false) =>
      !field.dispatchEvent(new KeyboardEvent('keydown', { key, ctrlKey, cancelable: true }));
    expect(['#', 'g', ' '].map((key) => isRefused(key))).toEqual([true, true, true]);
    expect(['a', 'F', '7', 'Backspace', 'Tab'].map((key) => isRefused(key))).toEqual([false, false, false, false, false]);
    // With Ctrl held, "v" is a shortcut for pasting, not a letter.
    expect(isRefused('v', true)).toBe(false);
  });

  it('shows a partly transparent colour on its palette, and takes what is picked there', async () => {
    const { fixture, chosen, field } = await show('#ff8000bf');
    const palette = fixture.debugElement.query(By.directive(ColorPicker));
    // The last two digits are cut off for the palette: "#ff8000bf" becomes "#ff8000", which is
    // 255, 128, 0.
    expect(palette.nativeElement.querySelector('input').style.backgroundColor).toBe('rgb(255, 128, 0)');
    palette.triggerEventHandler('ngModelChange', '#00ff00');
    await fixture.whenStable();
    // The picked colour replaces the old one whole, so the former transparency "bf" is gone.
    expect(chosen).toEqual(['#00ff00']);
    expect(field.value).toBe('#00ff00');
  });

  it('can be switched off', async () => {
    const { fixture } = await show('#000000', true);
    const inputs: HTMLInputElement[] = [...fixture.nativeElement.querySelectorAll('input')];
    // One is the palette's, the other the code field.
    expect(inputs.map(({ disabled }) => disabled)).toEqual([true, true]);
  });
});
