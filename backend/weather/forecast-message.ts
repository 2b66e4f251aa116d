/*
 * Writes a forecast as a size-prefixed FlatBuffers message, with field numbers in place of
 * generated classes. A table can't be begun while another is open, so the message grows from the
 * inside out: values, variables, the hourly table, then the response around it.
 */
import { Builder } from 'flatbuffers';

/** Places of fields in the tables of the forecast service's published schema. */
const responseFields = { latitude: 0, longitude: 1, hourly: 11 };
const hourlyFields = { time: 0, timeEnd: 1, interval: 2, variables: 3 };
const variableFields = { values: 3 };

export interface Forecast {
  latitude: number;
  longitude: number;
  /** Seconds since 1970. */
  start: number;
  /** Seconds. */
  interval: number;
  /** One series for each variable. */
  variables: number[][];
}

/** A forecast in the binary form that the forecast service answers. */
export function forecastMessage({ latitude, longitude, start, interval, variables }: Forecast): Uint8Array {
  const builder = new Builder();
  const series = variables.map((values) => {
    builder.startVector(4, values.length, 4);
    // The builder fills its buffer from the end, so the last value goes in first. Reversing a copy
    // leaves the caller's array as it was.
    for (const value of [...values].reverse()) builder.addFloat32(value);
    const vector = builder.endVector();
    builder.startObject(14);
    builder.addFieldOffset(variableFields.values, vector, 0);
    return builder.endObject();
  });
  builder.startVector(4, series.length, 4);
  for (const offset of series.reverse()) builder.addOffset(offset);
  const all = builder.endVector();

  // The number of slots has to exceed the highest field number used: 4 for fields 0 to 3.
  builder.startObject(4);
  builder.addFieldInt64(hourlyFields.time, BigInt(start), 0n);
  // The end is exclusive: 24 hourly values end 86400 seconds after the start. The first series'
  // length counts for all.
  builder.addFieldInt64(hourlyFields.timeEnd, BigInt(start + (variables[0]?.length ?? 0) * interval), 0n);
  builder.addFieldInt32(hourlyFields.interval, interval, 0);
  builder.addFieldOffset(hourlyFields.variables, all, 0);
  const hourly = builder.endObject();

  builder.startObject(15);
  builder.addFieldFloat32(responseFields.latitude, latitude, 0);
  builder.addFieldFloat32(responseFields.longitude, longitude, 0);
  builder.addFieldOffset(responseFields.hourly, hourly, 0);
  builder.finishSizePrefixed(builder.endObject());
  return builder.asUint8Array();
}
