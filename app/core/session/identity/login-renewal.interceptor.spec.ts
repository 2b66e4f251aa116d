import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { OAuthService, provideOAuthClient } from 'angular-oauth2-oidc';
import { UserService } from '../current-user/user.service';
import { IdentityClient } from './identity-client';
import { loginRenewalInterceptor } from './login-renewal.interceptor';

it('a renewal of the login that gets no answer keeps nobody waiting for good, nor those who come later', async () => {
  vi.useFakeTimers();
  sessionStorage.setItem('refresh_token', 'r');
  TestBed.configureTestingModule({
    providers: [
      provideOAuthClient({ resourceServer: { sendAccessToken: true, allowedUrls: ['/core'] } }),
      { provide: OAuthService, useClass: IdentityClient },
      { provide: UserService, useValue: {} },
      provideHttpClient(withInterceptors([loginRenewalInterceptor])),
      provideHttpClientTesting(),
    ],
  });
  TestBed.inject(OAuthService).tokenEndpoint = 'https://identity/token';
  const [client, server] = [TestBed.inject(HttpClient), TestBed.inject(HttpTestingController)];
  const answers: unknown[] = [];
  client.get('/core/grids/1').subscribe((board) => answers.push(board));
  const lost = server.expectOne('https://identity/token');
  await vi.advanceTimersByTimeAsync(20_000);
  expect(lost.cancelled).toBe(true);
  server.expectOne('/core/grids/1').flush(1);

  client.get('/core/grids/2').subscribe((board) => answers.push(board));
  server.expectOne('https://identity/token').flush({ access_token: 'a', expires_in: 300 });
  await vi.advanceTimersByTimeAsync(0);
  server.expectOne('/core/grids/2').flush(2);
  expect(answers).toEqual([1, 2]);
  sessionStorage.clear();
});
