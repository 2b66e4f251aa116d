import type { BoxedContentStyle } from '../boxed-contents/boxed-content-style';

const state = {
  borderSize: 3,
  borderStyle: 'solid',
  hasShadow: true,
  backgroundColor: '#ffffff',
  backgroundOpacity: 0,
  showAudioIcon: false,
  audioIconPosition: 'bottom-right',
};

/** The frame of boxes on a picture where neither the box, its panel nor the system has one of its own. Copy it before changing it. */
export const DefaultBoxedContentStyle: BoxedContentStyle = {
  normal: { ...state, borderColor: '#808080' },
  active: { ...state, borderColor: '#ff0000' },
  borderRadius: 5,
};
