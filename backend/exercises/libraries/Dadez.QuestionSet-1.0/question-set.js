/* global H5P */
window.Dadez ??= {};

/**
 * Several questions, one after the other, and how many points they brought.
 *
 * @param {{ questions: { library: string, params: object, subContentId: string }[] }} params
 * @param {string} contentId
 * @param {{ previousState?: { questions: object[] } }} extras
 */
Dadez.QuestionSet = function (params, contentId, { previousState } = {}) {
  // The constructor sets up this instance's own event state, while the prototype assigned below
  // the function supplies the inherited methods such as triggerXAPICompleted; both halves are
  // needed.
  H5P.EventDispatcher.call(this);
  this.contentId = contentId; // the questions name it as the whole they belong to
  const count = params.questions.length;
  const questions = params.questions.map((question, place) =>
    H5P.newRunnable(question, contentId, undefined, true, { parent: this, previousState: previousState?.questions[place] }),
  );
  /** Behind the last question comes the result. */
  let current = 0;
  let root;

  // Starts from 0, so a set without questions scores 0 of 0 instead of throwing.
  const sum = (points) => points.reduce((total, each) => total + each, 0);
  this.getScore = () => sum(questions.map((question) => question.getScore()));
  this.getMaxScore = () => sum(questions.map((question) => question.getMaxScore()));
  this.getCurrentState = () => ({ questions: questions.map((question) => question.getCurrentState()) });

  // Steps are counted in document order, and the result is one step more than there are questions.
  // With 3 questions, place 3 shows the result, and as there are only dots 0 to 2, none is marked
  // then.
  const show = (place) => {
    current = place;
    [...root.querySelectorAll('.dadez-step')].forEach((step, index) => (step.hidden = index !== place));
    [...root.querySelectorAll('.progress-dot')].forEach((dot, index) => dot.classList.toggle('current', index === place));
  };
  // Leaves early when the result is already on show, so that completion isn't reported twice in a
  // row. The points are read at this moment, as answers may have changed until now.
  const end = () => {
    if (current === count) return;
    const [score, max] = [this.getScore(), this.getMaxScore()];
    root.querySelector('.dadez-points').textContent = `${score} von ${max} ${max === 1 ? 'Punkt' : 'Punkten'}`;
    show(count);
    this.triggerXAPICompleted(score, max, score === max);
  };
  // Keeps the place within its range: from 0 a step back stays at 0, and with 3 questions a step
  // on from 2 leads to the result.
  const move = (steps) => {
    const place = Math.max(0, current + steps);
    if (place >= count) end();
    else show(place);
  };
  this.showSolutions = () => {
    for (const question of questions) question.showSolutions();
    show(0);
  };

  const button = (className, text, press) => {
    const made = Object.assign(document.createElement('button'), { type: 'button', textContent: text });
    made.className = `${className} h5p-joubelui-button`;
    made.addEventListener('click', press);
    return made;
  };
  const step = (...contents) => {
    const made = document.createElement('section');
    made.className = 'dadez-step';
    made.append(...contents);
    return made;
  };

  // Has to run before showSolutions, because show searches the steps below root. The order of
  // appending matters too: question steps first, the result last, so that a step's index equals
  // its question's place.
  this.attach = ($container) => {
    root = document.createElement('div');
    root.className = 'dadez-question-set';
    questions.forEach((question, place) => {
      const area = document.createElement('div');
      question.attach(H5P.jQuery(area));
      const buttons = document.createElement('div');
      buttons.className = 'dadez-buttons';
      if (place > 0) buttons.append(button('h5p-question-prev', 'Zurück', () => move(-1)));
      if (place < count - 1) buttons.append(button('h5p-question-next', 'Weiter', () => move(1)));
      else buttons.append(button('h5p-question-finish', 'Fertig', end));
      root.append(step(area, buttons));
    });
    // Stays empty until the end; as a status, its text is then announced by screen readers.
    const points = document.createElement('p');
    points.className = 'dadez-points';
    points.setAttribute('role', 'status');
    root.append(step(points, button('qs-solutionbutton', 'Lösung ansehen', this.showSolutions)));

    const progress = document.createElement('div');
    progress.className = 'qs-progress';
    progress.setAttribute('aria-hidden', true);
    progress.append(...questions.map(() => Object.assign(document.createElement('span'), { className: 'progress-dot' })));
    root.append(progress);
    $container.append(root);
    show(0);
    this.setActivityStarted();
  };
};
Dadez.QuestionSet.prototype = Object.create(H5P.EventDispatcher.prototype);
