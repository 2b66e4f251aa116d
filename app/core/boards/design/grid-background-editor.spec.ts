/*
 * Checks that settings of a type outlive a change to another type, and that unknown stored values
 * are replaced. Both tests read background$, which gives the present state to whoever subscribes.
 */
import { firstValueFrom } from 'rxjs';
import { type BackgroundType, GradientConfig, GridBackground, ImageConfig } from '../../../model/board/grid-background';
import { GridBackgroundEditor } from './grid-background-editor';

/**
 * The type is a plain string here so that a test can pass one that BackgroundType doesn't have,
 * such as 'video'.
 */
const background = (type: string, direction: string, image = new ImageConfig('', 0)) =>
  new GridBackground(type as BackgroundType, '#ffffff', new GradientConfig(direction, [{ color: '#ffffff', percentage: 100 }]), image);

describe('a background that is being edited', () => {
  it('keeps the settings of each type while others are tried', async () => {
    const editor = new GridBackgroundEditor(background('radial', 'circle at top'));
    editor.type$.next('linear');
    editor.gradientBackground.linearGradient$.next('to left');
    editor.solidBackground$.next('#ff0000');
    expect(await firstValueFrom(editor.background$)).toMatchObject({
      backgroundType: 'linear',
      solidColor: '#ff0000',
      gradientConfig: { direction: 'to left' },
    });
    editor.type$.next('radial');
    // The radial position has a subject of its own, which 'to left' never reached.
    expect((await firstValueFrom(editor.background$)).gradientConfig.direction).toBe('circle at top');
  });

  it('takes the first choice where a stored value is unknown', async () => {
    const editor = new GridBackgroundEditor(background('video', 'diagonal', new ImageConfig('', 0, 'tiled', 'somewhere')));
    // The type becomes 'solid', and for all types but 'radial' the direction is that of the linear
    // gradient, hence 'to top'.
    expect(await firstValueFrom(editor.background$)).toMatchObject({
      backgroundType: 'solid',
      gradientConfig: { direction: 'to top' },
      imageConfig: { state: 'cover', position: 'center center' },
    });
  });
});
