import {BrowserFile} from '#/platform/local-files/index.web'
import type {FilePicker} from '#/platform/picker/FilePicker'

/** Browsers clear away a field to which nothing refers, and with it the file that is chosen there. */
const open = new Set<HTMLInputElement>()

/** Opens the browser's file dialog, or the camera of a phone. */
function choose(
  how: Partial<Pick<HTMLInputElement, 'accept' | 'multiple' | 'capture'>>,
): Promise<readonly BrowserFile[]> {
  return new Promise(resolve => {
    const input = document.createElement('input')
    Object.assign(input, {type: 'file', ...how})
    const answer = (files: readonly File[]) => {
      open.delete(input)
      resolve(files.map(file => new BrowserFile(file, file.name)))
    }
    input.onchange = () => answer([...(input.files ?? [])])
    input.oncancel = () => answer([])
    open.add(input)
    input.click()
  })
}

export const picker: FilePicker = {
  pickMedia: ({limit, photosOnly = false}) =>
    choose({accept: photosOnly ? 'image/*' : 'image/*,video/*', multiple: limit > 1}),
  takePhoto: async () => (await choose({accept: 'image/*', capture: 'environment'}))[0],
  // A page that was closed has lost its chosen files.
  takeLost: async () => [],
  pickDocuments: () => choose({multiple: true}),
  pickDocument: async ({extensions}) => (await choose({accept: extensions.join(',')}))[0],
}
