import { DOCUMENT, Injectable, inject } from '@angular/core';
import { OAuthService } from 'angular-oauth2-oidc';

/** Logs somebody in beside a page that must stay as it is. The page takes the new tokens over. */
@Injectable({ providedIn: 'root' })
export class LoginWindow {
  private readonly oauthService = inject(OAuthService);
  private readonly document = inject(DOCUMENT);

  /** Call it when somebody presses a button: browsers keep other windows from opening. Fails when he closes the window. */
  async logIn(): Promise<void> {
    const { oauthService } = this;
    const [width, height] = [520, 720];
    const place = `left=${screenX + (outerWidth - width) / 2},top=${screenY + (outerHeight - height) / 2}`;
    // At once; the address of the login page takes a moment.
    const windowRef = window.open('', 'dadez-login', `popup,width=${width},height=${height},${place}`) ?? undefined;
    const { customQueryParams } = oauthService;
    oauthService.silentRefreshRedirectUri = new URL('assets/login-window.html', this.document.baseURI).href;
    // Whoever sits here now must say who he is, also where the identity server still knows somebody.
    oauthService.customQueryParams = { ...customQueryParams, prompt: 'login' };
    try {
      await oauthService.initLoginFlowInPopup({ windowRef });
    } finally {
      oauthService.customQueryParams = customQueryParams;
    }
  }
}
