import { TestBed } from '@angular/core/testing';
import { AppComponent } from './app.component';

it('shows the screen of the current route', () => {
  const fixture = TestBed.createComponent(AppComponent);
  expect(fixture.nativeElement.querySelector('router-outlet')).not.toBeNull();
});
