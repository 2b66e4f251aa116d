/** Abilities that an installation may lack. */
export enum FeatureFlag {
  isAiConfigured = 0,
}
