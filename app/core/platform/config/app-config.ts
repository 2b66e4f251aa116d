/** The deployed configuration file. Base URLs end with "/" and are joined to paths as they are. */
export interface Settings {
  coreUrl?: string;
  adminUrl?: string;
  aiUrl?: string;
  h5pUrl?: string;
  converterUrl?: string;
  localProxyUrl?: string;
  keycloakUrl?: string;
  keycloakRealm?: string;
  qrLoginUrl?: string;
  marketplaceUrl?: string;
  version?: string;
  /** Stands in for the video platform, where that can't be reached. */
  videoPlatformUrl?: string;
  /** Stands in for the public map, where that can't be reached. */
  mapTilesUrl?: string;
  /** The catalogue of games, without a slash at its end. */
  gameRepUrl?: string;
  /** The operator's web page for remote maintenance. */
  remoteMaintenanceUrl?: string;
  /** Stands before the version. */
  operatorNotice?: string;
}

/** The checked configuration. The set-up QR code of new devices writes the fields in exactly this order. */
export class AppConfig {
  readonly converterUrl?: string;
  readonly coreUrl?: string;
  readonly keycloakUrl?: string;
  readonly keycloakRealm?: string;
  readonly adminUrl?: string;
  readonly localProxyUrl?: string;
  readonly h5pUrl?: string;
  readonly qrLoginUrl?: string;
  readonly marketplaceUrl?: string;
  readonly version: string;
  readonly aiUrl?: string;
  readonly videoPlatformUrl?: string;
  readonly mapTilesUrl?: string;
  readonly gameRepUrl?: string;
  readonly remoteMaintenanceUrl?: string;
  readonly operatorNotice?: string;

  constructor(settings: Settings, version: string) {
    this.converterUrl = settings.converterUrl;
    this.coreUrl = settings.coreUrl;
    this.keycloakUrl = settings.keycloakUrl;
    this.keycloakRealm = settings.keycloakRealm;
    this.adminUrl = settings.adminUrl;
    this.localProxyUrl = settings.localProxyUrl;
    this.h5pUrl = settings.h5pUrl;
    this.qrLoginUrl = settings.qrLoginUrl;
    this.marketplaceUrl = settings.marketplaceUrl;
    this.version = version;
    this.aiUrl = settings.aiUrl;
    this.videoPlatformUrl = settings.videoPlatformUrl;
    this.mapTilesUrl = settings.mapTilesUrl;
    this.gameRepUrl = settings.gameRepUrl;
    this.remoteMaintenanceUrl = settings.remoteMaintenanceUrl;
    this.operatorNotice = settings.operatorNotice;
  }
}
