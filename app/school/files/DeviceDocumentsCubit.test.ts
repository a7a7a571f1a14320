import {expect, test} from 'vitest'
import type {DeviceFile, DeviceFiles} from '#/platform/device-files/DeviceFiles'
import {DeviceDocumentsCubit} from '#/school/files/DeviceDocumentsCubit'
import type {RecentDocument, RecentDocumentsStore} from '#/school/files/RecentDocumentsStore'

const file = (uri: string, changedAt = 0): DeviceFile => ({
  uri,
  name: uri.split('/').at(-1)!,
  size: 1,
  changedAt,
  bytes: async () => new Uint8Array(),
})

test('what was picked lately comes first, then the newest documents of the folders, each once', async () => {
  const folders: {[folder: string]: readonly DeviceFile[]} = {
    Download: [
      file('Download/old.pdf', 1),
      file('Download/new.docx', 9),
      file('Download/.hidden.pdf'),
      file('Download/photo.jpg'),
      file('Download/program.apk'),
      file('Download/plan.pdf', 5),
    ],
    Documents: Array.from({length: 120}, (_, day) => file(`Documents/${day}.txt`, -day)),
  }
  const device = {
    hasGrantedFolders: false,
    folders: async () => ['Download', 'Missing', 'Documents'],
    listFolder: async (folder: string) => folders[folder] ?? Promise.reject(new Error('no such folder')),
    find: (uri: string) => (uri.includes('gone') ? undefined : file(uri)),
  }
  const picked = (path: string): RecentDocument => ({
    path,
    filename: path,
    mimeType: 'application/pdf',
    pickedAt: new Date(7),
  })
  const recent = {list: () => [picked('Download/gone.pdf'), picked('Download/plan.pdf')]}
  const documents = new DeviceDocumentsCubit(
    device as unknown as DeviceFiles,
    recent as unknown as RecentDocumentsStore,
  )
  expect(documents.state.documents).toMatchObject([{uri: 'Download/plan.pdf', changedAt: 7}])

  await documents.loadDocuments()
  const found = documents.state.documents.map(({uri}) => uri)
  expect(found.slice(0, 4)).toEqual([
    'Download/plan.pdf',
    'Download/new.docx',
    'Download/old.pdf',
    'Documents/0.txt',
  ])
  expect(found).toHaveLength(100)
})
