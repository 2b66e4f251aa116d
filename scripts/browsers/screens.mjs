/** The screens that are compared: for each person their names, and how to get there. */
export function screensOf(store) {
  // The first record with this name counts. The pages are looked up while the list is built, so a
  // missing one throws before a browser starts.
  const panel = (name) => store.records('panels').where('name', name)[0];
  const page = (name, words) => open(`/menu/${panel(name).parentGridId}/${panel(name).id}`, words);
  return {
    'Tom Krause': {
      'home board': waitFor('Haus und Wege'),
      'board with a learning path': open(`/menu/${panel('Arbeit').navigationGridId}`, 'Frühstück machen'),
      'learning path': async (browser) => {
        // Continues on the board that the previous screen has opened, so these two must keep their
        // order.
        await browser.press('Frühstück machen');
        await waitFor('Tisch decken')(browser);
      },
      'page with boxes': page('Mein Arbeitstag', 'Jacke aufgehängt'),
      'task with answers': page('Auswählen', 'Wer bellt?'),
      'task on a picture': page('Beschriften', 'Was siehst du?'),
      results: async (browser) => {
        // Starts from the first page of the quiz; each round of the loop then turns one page and
        // waits for words that show the new one.
        await page('Quiz', 'Wer bellt?')(browser);
        for (const words of ['Was kommt zuerst?', 'Im Wasser', 'Ergebnisse']) {
          await new Promise((resolve) => setTimeout(resolve, 500)); // people look before they turn the page
          await browser.press('Nächste Seite');
          await waitFor(words)(browser);
        }
      },
    },
    'Anna Berg': {
      'tile editor': open(`/panel/${panel('Mein Arbeitstag').id}/edit`, 'Seitenbearbeitung'),
      'page editor': open(`/panel/${panel('Mein Arbeitstag').id}/content/edit`, 'Inhalte'),
      'board editor': open(`/grid/${panel('Arbeit').navigationGridId}/edit`, 'Zusatzzeilen'),
      people: open('/user-management', 'oskar-lindner'),
    },
  };
}

/** Without loading the application anew, which would forget the errors. */
function open(address, words) {
  // Gives a function, so nothing is opened until the visit is called with a browser.
  return async (browser) => {
    await browser.ask((to) => {
      // pushState changes the address without telling anyone; the popstate event sent after it is
      // what lets the application notice.
      history.pushState({}, '', to);
      dispatchEvent(new PopStateEvent('popstate', { state: {} }));
    }, address);
    await waitFor(words)(browser);
  };
}

function waitFor(words) {
  // The words go along as an argument, since the inner function runs in the page and can't see
  // `words`.
  return (browser) => browser.waitFor((expected) => document.body.innerText.includes(expected), words);
}
