import type Konva from 'konva';
import { audioIconPositionOf, backgroundFill, showsAudioIcon } from '../../model/boxed-contents/box-frame';
import type { BoxedContentStateStyle } from '../../model/boxed-contents/boxed-content-style';

/** How the frame of a box is drawn; its corners are rounded with `setBoxBorderRadius`. */
export function frameLook(state: BoxedContentStateStyle): Konva.ShapeConfig {
  const isDotted = state.borderStyle === 'dotted';
  return {
    stroke: state.borderColor,
    strokeWidth: state.borderSize,
    dash: [state.borderSize / 4, 1.5 * state.borderSize],
    dashEnabled: isDotted,
    lineCap: isDotted ? 'round' : 'butt',
    lineJoin: isDotted ? 'round' : 'miter',
    fill: backgroundFill(state),
  };
}

/** How the loudspeaker of a sound's box is drawn. */
export function speakerLook(state: BoxedContentStateStyle): { visible: boolean; audioIconPosition: string } {
  return { visible: showsAudioIcon(state), audioIconPosition: audioIconPositionOf(state) };
}
