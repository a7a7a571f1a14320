import type {LocationObject} from 'expo-location'
import type {Position} from '#/platform/geolocation/Geolocation'

export function positionOf({coords, timestamp}: LocationObject): Position {
  const {latitude, longitude, accuracy, speed, heading} = coords
  return {
    latitude,
    longitude,
    accuracy: accuracy ?? undefined,
    speed: speed ?? undefined,
    heading: heading ?? undefined,
    time: new Date(timestamp),
  }
}
