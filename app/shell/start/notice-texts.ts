/*
 * Holds the wording of the notices shown in place of a screen, or over one. Most of it is fixed
 * and looked up by the kind of notice; the text about missing settings is built by a function,
 * because it can name what is lacking.
 */
import type { ScreenNotice } from '../../core/dialogs/screen-notice';

export interface NoticeText {
  title: string;
  /** What happened and what to do now. */
  text: string;
  /**
   * The label of the button that leads on.
   */
  action: string;
}

/** @param names what the file lacks; none when it can't be read at all */
export function settingsMissing(names: readonly string[] = []): NoticeText {
  // Two names, a and b, become „a“, „b“. Without names the result is empty, and the text below
  // says instead that the file is missing or damaged.
  const lack = names.map((name) => `„${name}“`).join(', ');
  return {
    title: 'Dadez findet seine Einstellungen nicht',
    text:
      'Bitte versuchen Sie es gleich noch einmal. Bleibt es dabei, sagen Sie Ihrer Systemverwaltung: ' +
      (lack ? `In der Datei „assets/appsettings.json“ fehlt ${lack}.` : 'Die Datei „assets/appsettings.json“ fehlt oder ist beschädigt.'),
    action: 'Erneut versuchen',
  };
}

/**
 * The Record type demands a text for each kind of notice except signingIn, so a new kind doesn't
 * compile until it has one here. The settingsMissing entry is the version without names;
 * ScreenNoticeComponent calls the function itself to include them.
 */
export const NOTICE_TEXTS: Readonly<Record<Exclude<ScreenNotice, 'signingIn'>, NoticeText>> = {
  settingsMissing: settingsMissing(),
  loginUnavailable: {
    title: 'Die Anmeldung ist gerade nicht möglich',
    text: 'Der Anmeldedienst antwortet nicht wie erwartet. Bitte prüfen Sie die Internetverbindung und versuchen Sie es noch einmal.',
    action: 'Erneut versuchen',
  },
  outdated: {
    title: 'Bitte laden Sie die Seite neu',
    text: 'Ein Teil von Dadez ließ sich nicht laden. Meist liegt das an einer neuen Version oder an der Internetverbindung.',
    action: 'Seite neu laden',
  },
  loginEnded: {
    title: 'Ihre Anmeldung ist beendet',
    text: 'Was Sie noch nicht gespeichert haben, ist noch da. Melden Sie sich wieder an, dann geht es hier weiter.',
    action: 'Anmelden',
  },
  notFound: {
    title: 'Diese Seite lässt sich nicht öffnen',
    text: 'Vielleicht ist die Adresse veraltet, oder die Anmeldung ist abgelaufen. Auf der Startseite geht es weiter.',
    action: 'Zur Startseite',
  },
};
