/* global H5PEditor */
/**
 * Stands for the H5P editor: is called in the same way, keeps what it knows in the window, as that does, and draws its
 * fields in a frame within. It edits our own exercises, which are questions with answers to choose from.
 */
window.H5PEditor = {
  /** @param {HTMLElement} place is replaced by the editor */
  Editor: function (library, json, place) {
    const { params = {}, metadata = {} } = json ? JSON.parse(json) : {};
    const frame = Object.assign(document.createElement('iframe'), { className: 'h5p-editor-iframe', title: 'Aufgabe' });
    frame.style.cssText = 'display: block; width: 100%; height: 100vh; border: 0';
    document.body.style.margin = 0;
    place.replaceWith(frame);

    const { css, js } = H5PEditor.assets;
    const files = [
      ...css.map((address) => `<link rel="stylesheet" href="${address}">`),
      ...js.map((address) => `<script src="${address}"></script>`),
    ];
    frame.addEventListener('load', () => {
      const questions = params.questions?.map((part) => part.params) ?? (params.question ? [params] : []);
      frame.contentWindow.drawFields(metadata.title ?? '', questions);
    });
    frame.contentDocument.open();
    frame.contentDocument.write(`<!doctype html><html lang="de"><head>${files.join('')}</head><body></body></html>`);
    frame.contentDocument.close();

    const libraries = fetch(H5PEditor.getAjaxUrl('libraries', { language: H5PEditor.contentLanguage })).then((answer) => answer.json());
    this.getContent = async (done, failed) => {
      const { title, questions } = frame.contentWindow.readFields();
      const isComplete =
        title && questions.length && questions.every(({ question, answers }) => question && answers.some(({ correct }) => correct));
      if (!isComplete) return failed('missing-fields');
      const find = (await libraries).find.bind(await libraries);
      const choice = find((name) => name.startsWith('Dadez.Choice'));
      const isSet = questions.length > 1;
      const parts = questions.map((each, index) => ({ library: choice, params: each, subContentId: `${Date.now()}-${index}` }));
      done({
        title,
        library: isSet ? find((name) => name.startsWith('Dadez.QuestionSet')) : choice,
        params: JSON.stringify({ params: isSet ? { questions: parts } : questions[0], metadata: { title } }),
      });
    };
  },
};
