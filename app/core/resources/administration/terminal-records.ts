/** A registered terminal. */
export interface TerminalRecord {
  id: string;
  name: string;
  description: string;
  location: string;
  registeredAt: Date;
  /** Absent: never. */
  lastAccessAt?: Date;
  probablyRunning: boolean;
  /** It may read the system's data. */
  accessAllowed: boolean;
  hasPin: boolean;
  isMaintainanceAllowed: boolean;
  rootGridId: number;
  /** Seconds. */
  rootGridRedirectTimeOut: number;
}

/** Dates in logs are the texts that the service sends. */
export interface MonitoringLog {
  id: number | string;
  timestamp: string;
  startedAt: string;
  lastRequest: string;
  /** Bytes. */
  memoryUsed: number | string;
  /** The same for people to read. */
  memoryCorrectUnit: string;
  requestTotalSinceLastMonitoring: number;
}

export interface DeviceActionLog {
  id: number | string;
  timestamp: string;
  /** German text, or the code where nobody wrote one. */
  action: string;
  wasSuccessfull: boolean;
}

export interface AdminActionLog {
  id: number | string;
  timestamp: string;
  /** German text, or the code where nobody wrote one. */
  action: string;
  /** Absent: it isn't known who, as with a PIN that was wrong. */
  user?: { firstName: string; lastName: string } | null;
}

/** The spelling is that of the administration service. */
export enum DeviceCommandType {
  Reregistering = 0,
  OpenMaintanance = 1,
  CloseMaintanance = 2,
  Restart = 3,
}

export interface DeviceCommand {
  id: string;
  type: DeviceCommandType;
  created: Date;
  options: string[];
  /** The terminal has fetched it. */
  retrieved: boolean;
}

export interface DeviceCommandRequest {
  commandType: DeviceCommandType;
  options: string[];
  /** The terminal's PIN. */
  authenticationPin: string;
}

/** Clicks on one panel. */
export interface ClickRecord {
  id: number;
  name: string;
  clickCountSelf: number;
  clickCountTotal: number;
  linkedPanelId?: number | null;
  /** Clicks by the name of the panel through which they came. */
  clickCountViaLinkOverview: Record<string, number>;
}

export interface ClickFrequency {
  /** "1:00" to "24:00", "Monday" to "Sunday", "1" to "12" or a year. */
  label: string;
  count: number;
}
