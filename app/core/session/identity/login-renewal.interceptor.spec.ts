/*
 * Sends requests through a real HttpClient with the interceptor in place and answers them by hand,
 * so that the order of token and service requests can be followed. Both tests start with a refresh
 * token but no access token, which makes the interceptor renew the login before a request to /core
 * goes out.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { OAuthService, provideOAuthClient } from 'angular-oauth2-oidc';
import { UserService } from '../current-user/user.service';
import { IdentityClient } from './identity-client';
import { loginRenewalInterceptor } from './login-renewal.interceptor';

function setup() {
  sessionStorage.clear();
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
  return { client: TestBed.inject(HttpClient), server: TestBed.inject(HttpTestingController) };
}

it('a renewal of the login that gets no answer keeps nobody waiting for good, nor those who come later', async () => {
  vi.useFakeTimers();
  const { client, server } = setup();
  const answers: unknown[] = [];
  client.get('/core/grids/1').subscribe((board) => answers.push(board));
  const lost = server.expectOne('https://identity/token');
  // The patience with the token request ends within this time. The interceptor swallows the failed
  // renewal and sends the waiting request without a new token.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(lost.cancelled).toBe(true);
  server.expectOne('/core/grids/1').flush(1);

  // IdentityClient has dropped the failed renewal by now. Had it kept the promise, no second token
  // request would go out here.
  client.get('/core/grids/2').subscribe((board) => answers.push(board));
  server.expectOne('https://identity/token').flush({ access_token: 'a', expires_in: 300 });
  await vi.advanceTimersByTimeAsync(0);
  server.expectOne('/core/grids/2').flush(2);
  expect(answers).toEqual([1, 2]);
  sessionStorage.clear();
});

it('a request that was refused while a card logged its owner in again is sent with the new login', async () => {
  const { client, server } = setup();
  const answers: unknown[] = [];
  client.post('/core/answers', 'Hund').subscribe((answer) => answers.push(answer));
  server.expectOne('https://identity/token').flush(null, { status: 400, statusText: 'Bad Request' });
  // The request goes out only after the failed renewal has settled; until then expectOne throws
  // and waitFor tries again. As logIn() is evaluated after expectOne, the new token appears while
  // the request is on its way.
  await vi.waitFor(() => server.expectOne('/core/answers').flush(null, logIn()));
  server.expectOne('/core/answers').flush('stored');
  expect(answers).toEqual(['stored']);
  sessionStorage.clear();

  function logIn() {
    sessionStorage.setItem('access_token', 'new');
    return { status: 401, statusText: 'Unauthorized' };
  }
});
