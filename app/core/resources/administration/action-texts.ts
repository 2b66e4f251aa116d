/** What a terminal did, by the codes of the administration service (spelled as it sends them). */
export const deviceActionTexts = new Map([
  ['ChallangeInitiated', 'Anfrage gestartet'],
  ['ChallengeResponded', 'Anfrage geantwortet '],
  ['MonitoringDataSend', 'Monitoringdaten gesendet'],
  ['Registration', 'Registrierung'],
  ['EnabledMaintainance', 'Fernwartung aktiviert'],
  ['DisabledMaintainance', 'Fernwartung deaktiviert'],
]);

/** What staff did with a terminal. */
export const adminActionTexts = new Map([
  ['AccessRevoked', 'Zugriff widerrufen'],
  ['AccessGranted', 'Zugriff gewährt'],
  ['InformationChanged', 'Informationen geändert'],
  ['PinChanged', 'Pin geändert'],
  ['WrongPinAttempt', 'Falscher Pin-Versuch'],
  ['EnabledMaintainance', 'Fernwartung aktiviert'],
  ['DisabledMaintainance', 'Fernwartung deaktiviert'],
]);
