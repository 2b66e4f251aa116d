import { TestBed } from '@angular/core/testing';
import { OAuthService } from 'angular-oauth2-oidc';
import { of, throwError } from 'rxjs';
import { PanelService } from '../../core/boards/panel.service';
import { aPanel } from '../../testing/a-panel';
import { fakeServices } from '../../testing/core-service';
import { FakeOAuthService } from '../../testing/fake-oauth-service';
import { PanelCreation } from './panel-creation';

it('leaves no empty panel behind when a package cannot be read', () => {
  const deletePanelByID = vi.fn(() => of(undefined));
  const importKspPackage = () => throwError(() => new Error('no package'));
  const panelService = { createPanel: () => of(aPanel({ id: 12 })), importKspPackage, deletePanelByID };
  fakeServices([
    { provide: PanelService, useValue: panelService },
    { provide: OAuthService, useClass: FakeOAuthService },
  ]);
  const failed = vi.fn();
  const spot = { row: 0, column: 1, parentGridId: 1 };
  TestBed.inject(PanelCreation).unpack(new File([], 'Haus.ksp'), spot).subscribe({ error: failed });
  expect(deletePanelByID).toHaveBeenCalledWith(12);
  expect(failed).toHaveBeenCalledWith(new Error('no package'));
});
