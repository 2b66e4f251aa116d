/** The fields of the editor; answers keep what has no field, such as their pictures. */
const known = new WeakMap();

/**
 * Properties are set on the object, not as attributes, hence `className` and `textContent`.
 * Children may be plain strings, which `append` turns into text.
 */
function element(name, properties = {}, ...children) {
  const created = Object.assign(document.createElement(name), properties);
  created.append(...children);
  return created;
}

/**
 * The class name is what `readFields` finds the input by, so both have to change together.
 */
function field(label, className, value) {
  return element('label', {}, label, element('input', { className, value }));
}

/**
 * Keeps the whole answer under its row. `readFields` spreads it first and lays text and tick over
 * it, so a `picture` survives editing. An `undefined` answer becomes an empty, wrong one.
 */
function answerFields(answer = { text: '', correct: false }) {
  const box = element('input', { type: 'checkbox', className: 'correct', checked: !!answer.correct });
  const row = element('div', { className: 'answer' }, field('Antwort', 'text', answer.text), element('label', {}, box, 'Richtig'));
  known.set(row, answer);
  return row;
}

/**
 * A new question starts with two empty answers; they are written out as `undefined` because `map`
 * would skip the holes of `new Array(2)`.
 */
function questionFields({ question = '', answers = [undefined, undefined] } = {}) {
  const more = element('button', { type: 'button', textContent: 'Antwort hinzufügen' });
  more.addEventListener('click', () => more.before(answerFields()));
  return element('fieldset', {}, field('Frage', 'question', question), ...answers.map(answerFields), more);
}

// Replaces all that the body holds, so it must run before `readFields`, which expects the title
// field. Without questions one empty question is drawn.
window.drawFields = (title, questions) => {
  const more = element('button', { type: 'button', textContent: 'Frage hinzufügen' });
  more.addEventListener('click', () => more.before(questionFields()));
  const drawn = questions.length ? questions.map(questionFields) : [questionFields()];
  document.body.replaceChildren(field('Titel', 'title', title), ...drawn, more);
};

/** Without the questions and answers that nobody has filled in. */
window.readFields = () => ({
  title: document.querySelector('.title').value,
  questions: [...document.querySelectorAll('fieldset')]
    .map((place) => ({
      question: place.querySelector('.question').value,
      answers: [...place.querySelectorAll('.answer')]
        .map((row) => ({
          ...known.get(row),
          text: row.querySelector('.text').value,
          correct: row.querySelector('.correct').checked,
        }))
        .filter(({ text }) => text),
    }))
    .filter(({ question, answers }) => question || answers.length),
});
