/**
 * The buttons of H5P contents, by their classes. People don't see them: the page's own buttons press them, so that every page
 * is played in the same way.
 */
export const h5pButtons = {
  check: 'h5p-question-check-answer h5p-joubelui-button',
  finish: 'h5p-question-finish h5p-joubelui-button',
  next: 'h5p-question-next h5p-joubelui-button',
  previous: 'h5p-question-prev h5p-joubelui-button',
  solution: 'qs-solutionbutton h5p-joubelui-button',
};

type Place = Document | HTMLElement;

/** A list of its own: many buttons go when they are pressed. */
export function withClass(place: Place, classes: string): HTMLElement[] {
  return [...place.getElementsByClassName(classes)] as HTMLElement[];
}

export function submitElement(place: Place): HTMLElement | null {
  return place.querySelector<HTMLElement>('[title="submit"]');
}

/** Shows the result, whatever kind of exercise it is. */
export function showResult(place: Place): void {
  const { next, check, finish, solution } = h5pButtons;
  for (const classes of ['h5p-question-prev', next, check, finish, solution]) {
    for (const button of withClass(place, classes)) button.click();
  }
  submitElement(place)?.click();
  const video = withClass(place, 'h5p-video')[0]?.firstElementChild as HTMLElement | null | undefined;
  if (video) video.style.width = '50%';
}

/** @param isAnswered there is nothing more to answer: people may look around */
export function hideButtons(place: Place, isAnswered: boolean): void {
  for (const button of withClass(place, 'h5p-joubelui-button')) {
    button.classList.add('always-hide');
    button.style.visibility = 'hidden';
  }
  // Nobody jumps between the questions of a set.
  for (const progress of withClass(place, 'qs-progress')) removeHandlers(progress);
  for (const dot of withClass(place, 'progress-dot')) dot.style.pointerEvents = 'none';
  if (!isAnswered) return;
  for (const classes of ['qs-solutionbutton', 'h5p-question-next', 'h5p-question-prev']) {
    for (const button of withClass(place, classes)) button.style.visibility = 'visible';
  }
}

export function removeHandlers(element: HTMLElement): void {
  element.replaceWith(element.cloneNode(true));
}

const answerVideo = 'video-answer';

/** Beside the result, a video takes half the width. */
export function markAnswerVideo(place: Place): void {
  withClass(place, 'h5p-video')[0]?.firstElementChild?.classList.add(answerVideo);
}

export function unmarkAnswerVideos(place: Place): void {
  for (const video of withClass(place, answerVideo)) video.classList.remove(answerVideo);
}
