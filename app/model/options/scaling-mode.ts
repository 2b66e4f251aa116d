/** How a picture is fitted into its area. Sent as a number. */
export enum ScalingMode {
  RelativeSize = 1,
  ScaleToFit = 2,
  Cover = 3,
}
