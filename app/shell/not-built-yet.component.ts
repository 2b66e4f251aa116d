/*
 * Shows a fixed notice with a link to the start page, and hands the case of nobody following it to
 * `returnHomeWhenLeftStanding`.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { returnHomeWhenLeftStanding } from '../core/session/activity/return-home';

/** Stands in for screens that are still to come. */
@Component({
  selector: 'frontend-not-built-yet',
  imports: [RouterLink],
  template: `
    <h1>Dieser Bereich ist noch im Aufbau</h1>
    <p>Hier entsteht gerade ein neuer Teil von Dadez.</p>
    <a routerLink="/" class="notice-button">Zur Startseite</a>
  `,
  host: { class: 'notice' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotBuiltYetComponent {
  constructor() {
    // Called from the constructor, where an injection context exists, once per instance.
    returnHomeWhenLeftStanding();
  }
}
