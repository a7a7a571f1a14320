import type {Breadcrumb} from '@sentry/react-native'

/** An address up to its query, or to a part that is more than a word: a place on the map, a whole picture. */
const harmless = /^(?:[a-z]+:)?(?:\/\/[^/?#]+)?(?:\/[\w.-]+(?=[/?#]|$))*/i

/**
 * The library writes down by itself what was tapped on and which addresses were asked for. A control may be named after
 * a child, a file's address opens the file, and that of a road says where somebody lives.
 */
export function withoutSecrets(breadcrumb: Breadcrumb): Breadcrumb | null {
  const {category, data} = breadcrumb
  if (category?.startsWith('ui.')) return null
  if (typeof data?.url !== 'string') return breadcrumb
  return {...breadcrumb, data: {...data, url: harmless.exec(data.url)![0]}}
}
