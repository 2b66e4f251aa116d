/*
 * Starts the application: German locale data first, then the first screen for the current path,
 * then the root component, whose failed start is logged and shown.
 */
import { registerLocaleData } from '@angular/common';
import german from '@angular/common/locales/de';
import { bootstrapApplication } from '@angular/platform-browser';
import dayjs from 'dayjs';
import 'dayjs/locale/de';
import { appConfig } from './app.config';
import { loadFirstScreen } from './first-screen';
import { AppComponent } from './shell/app.component';
import { showStartFailure } from './shell/start/start-picture';

registerLocaleData(german);
// Takes effect because the import above has registered "de".
dayjs.locale('de');

loadFirstScreen(location.pathname);
bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => {
  console.error(error);
  showStartFailure(error);
});
