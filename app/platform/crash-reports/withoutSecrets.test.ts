import {expect, test} from 'vitest'
import {withoutSecrets} from '#/platform/crash-reports/withoutSecrets'

test.each([
  ['https://school.example/graphql', 'https://school.example/graphql'],
  ['https://files.example/a/file-1.jpg?X-Amz-Signature=4f', 'https://files.example/a/file-1.jpg'],
  [
    'https://roads.example/route/v1/driving/36.28,33.51;36.3,33.5?overview=full',
    'https://roads.example/route/v1/driving',
  ],
  ['https://places.example/api/?q=Malki&lat=33.5', 'https://places.example/api'],
  ['data:image/png;base64,iVBORw0KGgo', 'data:'],
  ['/_expo/static/js/web/main-96.js', '/_expo/static/js/web/main-96.js'],
])('%s leaves the device as %s', (url, reported) => {
  expect(withoutSecrets({category: 'fetch', data: {url}})).toEqual({category: 'fetch', data: {url: reported}})
})
