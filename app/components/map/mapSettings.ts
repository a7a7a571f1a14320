import {settings} from '#/shell/settings'

const withoutSlash = (address: string) => address.replace(/\/+$/, '')

/** The services for maps of this installation. Without a setting, a school service on one's own machine. */
export const mapSettings = {
  /** The address of a MapLibre style. */
  styleUrl: process.env.EXPO_PUBLIC_MAP_STYLE_URL ?? `${settings.apiUrl}/map/style.json`,
  /** Finds ways by road, as OSRM does. */
  routingUrl: withoutSlash(process.env.EXPO_PUBLIC_ROUTING_URL ?? `${settings.apiUrl}/roads`),
  /** Finds places by their names. */
  placeSearchUrl: withoutSlash(process.env.EXPO_PUBLIC_PLACE_SEARCH_URL ?? `${settings.apiUrl}/places`),
}
