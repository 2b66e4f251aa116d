/** What the identity client must know about the application. */
export interface OidcOptions {
  clientId: string;
  /** Configuration keys of the services that receive the user's access token. Nobody else does. */
  tokenReceivers: readonly ('adminUrl' | 'coreUrl' | 'h5pUrl' | 'aiUrl')[];
}
