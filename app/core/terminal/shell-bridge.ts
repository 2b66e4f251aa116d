/** What the kiosk shell offers to the application's page; absent in a browser. */
export interface ShellBridge {
  retryCheck(): void;
  onServicesCheckFailed(callback: (message?: string) => void): void;
  quitApp(): void;
  openVpnConnection(): void;
  closeVpnConnection(): void;
  onToggleBorder(callback: (colour: string | null) => void): void;
}
