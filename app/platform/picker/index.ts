import {localFileAt} from '#/platform/local-files'
import type {FilePicker} from '#/platform/picker/FilePicker'

// Loaded when first used: few people who open the program pick a file.
const imagePicker = () => import('expo-image-picker')

interface Asset {
  readonly uri: string
  readonly fileName?: string | null
}

const filesOf = (assets: readonly Asset[] | null) =>
  (assets ?? []).map(({uri, fileName}) => localFileAt(uri, fileName ?? undefined))

export const picker: FilePicker = {
  async pickMedia({limit, photosOnly = false}) {
    const {launchImageLibraryAsync, UIImagePickerPreferredAssetRepresentationMode: form} = await imagePicker()
    const {assets} = await launchImageLibraryAsync({
      mediaTypes: photosOnly ? ['images'] : ['images', 'videos'],
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      orderedSelection: true,
      quality: 1,
      // iPhones keep photos and videos in formats that many other phones and browsers cannot show. They would convert a
      // long video for minutes before anybody sees that it was chosen: the program does so later.
      preferredAssetRepresentationMode: photosOnly ? form.Compatible : form.Current,
    })
    return filesOf(assets)
  },
  async takePhoto() {
    const {launchCameraAsync, requestCameraPermissionsAsync} = await imagePicker()
    const {granted} = await requestCameraPermissionsAsync()
    if (!granted) throw new Error('The camera may not be used')
    const {assets} = await launchCameraAsync({mediaTypes: ['images'], quality: 1})
    return filesOf(assets)[0]
  },
  async takeLost() {
    const {getPendingResultAsync} = await imagePicker()
    const result = await getPendingResultAsync()
    return result && 'assets' in result ? filesOf(result.assets) : []
  },
  async pickDocuments() {
    const {getDocumentAsync} = await import('expo-document-picker')
    const {assets} = await getDocumentAsync({multiple: true})
    return (assets ?? []).map(({uri, name}) => localFileAt(uri, name))
  },
  async pickDocument({mimeTypes}) {
    const {getDocumentAsync} = await import('expo-document-picker')
    const {assets} = await getDocumentAsync({type: [...mimeTypes]})
    return (assets ?? []).map(({uri, name}) => localFileAt(uri, name))[0]
  },
}
