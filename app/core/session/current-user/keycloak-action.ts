/** What the identity server can be asked to do after a login, as the login parameter `kc_action`. */
export enum KeycloakAction {
  ChangeProfileSettings = 'UPDATE_PROFILE',
  ChangePassword = 'UPDATE_PASSWORD',
  Configure2FA = 'CONFIGURE_TOTP',
  ConfigurePasswordlessRegistration = 'webauthn-register-passwordless',
  VerifyEmail = 'VERIFY_EMAIL',
  TermAndConditions = 'TERMS_AND_CONDITIONS',
  UpdateEmail = 'UPDATE_EMAIL',
  ConfigureAuthNRecoveryCodes = 'CONFIGURE_RECOVERY_AUTHN_CODES',
  VerifyProfile = 'VERIFY_PROFILE',
}
