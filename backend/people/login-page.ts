/*
 * Builds whole HTML pages as strings: the choice of a person, the profile form and the password
 * notice. Each exported page function puts together its own content and hands it to page, which
 * adds the head, the shared style and a single posting form. Values taken from a person pass
 * through escape where they enter the markup, because page inserts title, explanation and content
 * as they are. The order of the keys in explanations also ranks the roles, which decides both a
 * person's main role and the place of the card.
 */
import { fullName, type Person } from './people';

/** What each role may do, in the words of somebody who sees the system for the first time. */
const explanations: Record<string, string> = {
  Administrator: 'Sieht alles und darf alles: ein guter Anfang',
  Koordinator: 'Verwaltet Menschen, Rechte und Einstellungen',
  Bearbeiter: 'Gestaltet Ebenen, Seiten und Aufgaben',
  'Restriktierter Bearbeiter': 'Gestaltet, was für diese Person freigegeben ist',
  Bildungsbegleiter: 'Begleitet Teilnehmer beim Lernen',
  Betrachter: 'Schaut sich Ebenen an, hört zu und antwortet',
  Teilnehmer: 'Lernt auf den eigenen Ebenen',
};
/**
 * String keys keep the order in which they are written, so moving a line above changes who comes
 * first and which of several roles counts.
 */
const roleOrder = Object.keys(explanations);

/** What somebody mostly is here. */
export function mainRole(person: Person): string {
  // The kind decides before any role is looked at: a student who also has the role Bearbeiter
  // remains a Teilnehmer.
  if (person.kind === 'student') return 'Teilnehmer';
  // The search walks the ranking, not the person's list, so the order of the roles there is
  // irrelevant: Betrachter and Koordinator together give Koordinator. Without a known role the
  // result is Betrachter, so it can be found in roleOrder in each case.
  return roleOrder.find((role) => person.roles.some(({ name }) => name === role)) ?? 'Betrachter';
}

/**
 * The page on which people choose who they are.
 * @param portrait gives a person's picture as an address that needs no login
 * @param logo the operator's own, as such an address
 */
export function loginPage(people: Person[], portrait: (person: Person) => string | undefined, logo?: string): string {
  // Filtering makes a new array, so sorting leaves the caller's list alone. The sort is stable:
  // within one role people keep the order in which they were given.
  const cards = people
    .filter((person) => person.enabled)
    .map((person) => ({ person, role: mainRole(person) }))
    .sort((a, b) => roleOrder.indexOf(a.role) - roleOrder.indexOf(b.role))
    .map(({ person, role }) => {
      const picture = portrait(person);
      // Without a picture the initial stands in. It is cut off before escaping, since the first
      // character of an escaped "<" would be a mere "&". An empty first name leaves the circle
      // empty.
      const face = picture
        ? `<img loading="lazy" src="${escape(picture)}" alt="">`
        : `<span>${escape(person.firstName.slice(0, 1))}</span>`;
      // Only the pressed button adds its value to the form, so the post carries a single person
      // with the chosen id.
      return `
        <li><button name="person" value="${escape(person.id)}">
          <i aria-hidden="true">${face}</i>
          <strong>${escape(fullName(person))}</strong>
          <em>${escape(role)}</em>
          <small>${escape(explanations[role] ?? '')}</small>
        </button></li>`;
    });
  return page('Willkommen! Wer möchten Sie sein?', `Eine Berührung genügt. ${noPasswords}`, `<ul>${cards.join('')}</ul>`, logo);
}

/**
 * Read only when a page is built; calling loginPage while this module is still loading would fail,
 * as the constant has no value yet.
 */
const noPasswords = 'Auf diesem Rechner braucht niemand ein Passwort.';

/** Where people change what the identity server knows of them. */
export function profilePage({ firstName, lastName, eMail }: Person): string {
  // Only the value is escaped, so label and name must be fixed texts as below. Text fields are
  // required, whereas the e-mail may stay empty.
  const field = (label: string, name: string, value: string, type = 'text') =>
    `<label>${label}<input name="${name}" type="${type}" value="${escape(value)}" ${type === 'text' ? 'required' : ''}></label>`;
  const fields = [
    field('Vorname', 'firstName', firstName),
    field('Nachname', 'lastName', lastName),
    field('E-Mail', 'eMail', eMail ?? '', 'email'),
  ];
  return page(
    'Ihr Profil',
    'So erscheinen Sie in Dadez.',
    `<fieldset>${fields.join('')}<button class="main">Speichern</button></fieldset>`,
  );
}

export function passwordPage(): string {
  // The form has no named fields, so the button posts an empty form.
  return page('Passwort ändern', noPasswords, '<fieldset><button class="main">Zurück</button></fieldset>');
}

/** A page with one form, which is sent to the page's own address. */
function page(title: string, explanation: string, content: string, logo = '/assets/res/dadez_logo.png'): string {
  // The empty data address for the icon spares a request for one. If the logo can't be loaded, its
  // alternative text takes its place.
  return `<!doctype html>
<html lang="de">
<head>
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width, initial-scale=1">
  <title>${title} – Dadez</title>
  <link rel="icon" href="data:,">
  <style>${style}</style>
</head>
<body>
  <main>
    <header>
      <img src="${escape(logo)}" alt="Dadez" onerror="this.replaceWith('Dadez')">
      <h1>${title}</h1>
      <p>${explanation}</p>
    </header>
    <form method="post">${content}</form>
  </main>
</body>
</html>`;
}

function escape(text: string): string {
  // One pass replaces each character by its numeric reference, so the "&" of a new reference isn't
  // escaped again: "<" becomes "&#60;". Both kinds of quotes are covered, which attribute values
  // need.
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}

/**
 * The area names in the button's grid template must match those given to i, strong, em and small
 * further down.
 */
const style = `
  @font-face { font-family: Roboto; font-weight: 400; src: url(/realms/dadez/fonts/roboto-latin-400-normal.woff2) format("woff2"); }
  @font-face { font-family: Roboto; font-weight: 500; src: url(/realms/dadez/fonts/roboto-latin-500-normal.woff2) format("woff2"); }
  :root { --blue: #0f70b7; --text: #1d2733; --quiet: #566270; }
  * { box-sizing: border-box; margin: 0; }
  body { min-height: 100vh; display: grid; place-items: center; padding: 32px 24px;
    background: linear-gradient(#fff, #eaf3f9) fixed; color: var(--text); font: 400 18px/1.45 Roboto, sans-serif; }
  main { width: 100%; max-width: 1024px; }
  header { text-align: center; margin-bottom: 40px; color: var(--blue); font-size: 40px; font-weight: 500; }
  header img { height: 72px; max-width: 100%; }
  h1 { margin-top: 16px; color: var(--text); font-size: 32px; font-weight: 500; line-height: 1.25; }
  header p { margin-top: 8px; color: var(--quiet); font-size: 18px; font-weight: 400; }
  ul { display: flex; flex-wrap: wrap; justify-content: center; gap: 24px; padding: 0; list-style: none; }
  li { flex: 0 1 320px; display: flex; }
  li button { width: 100%; display: grid; grid-template: "face name" auto "face role" auto "text text" 1fr / 72px 1fr;
    gap: 0 16px; padding: 24px; text-align: left; font: inherit; color: inherit; cursor: pointer;
    background: #fff; border: 2px solid #d5e3ed; border-radius: 16px; transition: border-color .15s, background-color .15s; }
  li button:hover { border-color: var(--blue); }
  li button:active { background: #eaf3f9; }
  fieldset { display: grid; gap: 24px; max-width: 480px; margin: 0 auto; padding: 0; border: 0; }
  label { display: grid; gap: 8px; font-weight: 500; }
  input { height: 56px; padding: 0 16px; font: inherit; font-weight: 400; color: inherit; background: #fff; border: 2px solid #8796a5; border-radius: 8px; }
  .main { height: 56px; font: inherit; font-weight: 500; cursor: pointer; color: #fff; background: var(--blue); border: 0; border-radius: 8px; }
  input:focus-visible, button:focus-visible { outline: 4px solid var(--blue); outline-offset: 3px; }
  i { grid-area: face; width: 72px; height: 72px; display: grid; place-items: center; overflow: hidden;
    border-radius: 50%; background: #eaf3f9; color: var(--blue); font-style: normal; font-size: 32px; font-weight: 500; }
  i img { width: 100%; height: 100%; object-fit: cover; }
  strong { grid-area: name; align-self: end; font-size: 20px; font-weight: 500; }
  em { grid-area: role; color: var(--blue); font-style: normal; font-weight: 500; }
  small { grid-area: text; margin-top: 16px; color: var(--quiet); font-size: 16px; }
  @media (prefers-reduced-motion: reduce) { * { transition: none !important; } }
`;
