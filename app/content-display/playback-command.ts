/** What `contentController$` tells a page's display to do. */
export const CMD_PLAY_ALL_BOXES = 'playAllBoxes';
export const CMD_STOP = 'stop';
export const CMD_PAUSE = 'pause';
export const CMD_RESUME = 'resume';
export const CMD_PLAY = 'play';
/** A stopped page stays after all, and can be played again. */
export const CMD_KEEP = 'keep';
