import type {Breadcrumb} from '@sentry/react-native'

/** An address up to its query, or to a part that is more than a word, such as a place on the map. */
const harmless = /^(?:[a-z]+:)?(?:\/\/[^/?#]+)?(?:\/[\w.-]+(?=[/?#]|$))*/i

/**
 * The library writes down by itself which buttons were tapped and which addresses were asked for. A button may be named
 * after a child, a file's address opens the file, and that of a road says where somebody lives.
 */
export function withoutSecrets(breadcrumb: Breadcrumb): Breadcrumb | null {
  const {category, data} = breadcrumb
  if (category?.startsWith('ui.')) return null
  if (typeof data?.url !== 'string') return breadcrumb
  return {...breadcrumb, data: {...data, url: harmless.exec(data.url)![0]}}
}
