/* global H5P */
window.Dadez ??= {};

/**
 * A question with answers to choose from: one, or several where several are right.
 *
 * @param {{ question: string, answers: { text: string, picture?: string, correct?: boolean }[] }} params pictures are addresses
 * @param {string} contentId
 * @param {{ previousState?: { chosen: number[] } }} extras
 */
Dadez.Choice = function (params, contentId, { previousState } = {}) {
  // Gives each exercise its own listeners; the methods come from the prototype set at the end.
  H5P.EventDispatcher.call(this);
  // Places of the right answers, counted from 0: wrong, right, right gives `[1, 2]`. `chosen`
  // holds places of the same kind, so a saved state depends on the order of the answers.
  const correct = params.answers.flatMap((answer, place) => (answer.correct ? place : []));
  let chosen = previousState?.chosen ?? [];
  let isChecked = false;
  let root;

  const element = (name, className, text = '') => Object.assign(document.createElement(name), { className, textContent: text });
  // Looked up each time: players may put copies in the place of answers, so that they can't be changed any more.
  const answers = () => [...root.querySelectorAll('.h5p-answer')];

  // Brings all answers in line with `chosen` and `isChecked`, so whoever changes these has to call
  // it. It needs `root` with its answers in it.
  const draw = () =>
    answers().forEach((answer, place) => {
      const isChosen = chosen.includes(place);
      const isRight = correct.includes(place);
      answer.setAttribute('aria-checked', isChosen);
      answer.setAttribute('aria-disabled', isChecked);
      answer.classList.toggle('dadez-right', isChecked && isRight);
      answer.classList.toggle('dadez-wrong', isChecked && isChosen && !isRight);
      const mark = answer.querySelector('.dadez-mark');
      // Before the check no mark is shown. Afterwards right answers get one even if they weren't
      // chosen, and wrong ones only if they were.
      mark.hidden = !isChecked || !(isRight || isChosen);
      mark.textContent = isRight ? '✓' : '✗';
      mark.setAttribute('aria-label', isRight ? 'richtig' : 'falsch');
    });

  const choose = (place) => {
    if (isChecked) return;
    // If the place was among the chosen, the list is shorter without it, and the touch takes the
    // choice back. Otherwise it is added where several answers are right, and replaces the earlier
    // choice where one is.
    const others = chosen.filter((each) => each !== place);
    const isChosen = others.length < chosen.length;
    chosen = isChosen ? others : correct.length > 1 ? [...others, place] : [place];
    draw();
    this.triggerXAPI('interacted');
  };

  this.getMaxScore = () => correct.length;
  this.getScore = () => {
    const hits = chosen.filter((place) => correct.includes(place)).length;
    // Each wrong choice takes away a point, but never below 0. With `[1, 2]` right and `[0, 1, 2]`
    // chosen, 2 hits less 1 miss give 1 of 2.
    return Math.max(0, hits - (chosen.length - hits));
  };
  // Has the shape that `previousState` is read in. Whether it was checked isn't kept, so a
  // restored exercise can be checked again.
  this.getCurrentState = () => ({ chosen });

  // Reveals the answers without reporting a score, which only `check` does. It works after
  // `attach` only, and may be called again: the button is then gone already, hence the `?.`.
  this.showSolutions = () => {
    isChecked = true;
    draw();
    const isRight = this.getScore() === this.getMaxScore();
    root.querySelector('.dadez-result').textContent = isRight ? 'Richtig!' : 'Leider nicht ganz.';
    root.querySelector('.h5p-question-check-answer')?.remove();
  };
  // The score is the same before and after the solutions are shown, as `chosen` stays untouched.
  const check = () => {
    this.showSolutions();
    const [score, max] = [this.getScore(), this.getMaxScore()];
    this.triggerXAPIScored(score, max, 'answered', true, score === max);
  };

  this.attach = ($container) => {
    root = element('div', 'dadez-choice');
    const question = element('h2', 'dadez-question', params.question);
    const list = element('div', 'dadez-answers');
    list.setAttribute('role', 'group');
    list.setAttribute('aria-label', params.question);
    params.answers.forEach(({ text, picture }, place) => {
      const answer = element('button', 'h5p-answer');
      answer.type = 'button';
      answer.setAttribute('role', 'checkbox');
      if (picture) answer.append(Object.assign(element('img', ''), { src: picture, alt: '' }));
      answer.append(element('span', 'dadez-text', text));
      const mark = element('span', 'dadez-mark');
      mark.setAttribute('role', 'img');
      answer.append(mark);
      // The place is what `choose`, `correct` and the saved state share, so answers have to be
      // drawn in the order of `params.answers`.
      answer.addEventListener('click', () => choose(place));
      list.append(answer);
    });
    const result = element('p', 'dadez-result');
    result.setAttribute('role', 'status');
    const button = element('button', 'h5p-question-check-answer h5p-joubelui-button', 'Überprüfen');
    button.type = 'button';
    button.addEventListener('click', check);
    root.append(question, list, result, button);
    $container.append(root);
    // Comes after the answers are in `root`, and shows a restored choice at once.
    draw();
    this.setActivityStarted();
  };
};
// Brings `triggerXAPI`, `triggerXAPIScored` and `setActivityStarted`; it has to be set before the
// first exercise is created.
Dadez.Choice.prototype = Object.create(H5P.EventDispatcher.prototype);
