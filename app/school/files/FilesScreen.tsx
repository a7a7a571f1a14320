/*
 * Lets the user pick files to attach, from a searchable and sortable list of the device's
 * documents or through the system's document and gallery pickers. DeviceDocumentsCubit holds the
 * list and the granted folders; the search text and the order live in the screen and are applied
 * when the list is drawn. Whatever the source, the choice leaves through `onPick`, which is not
 * called for a failed or empty pick.
 */
import {useState} from 'react'
import {useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {formatNumericDate} from '#/components/format/dates'
import {formatByteSize} from '#/components/format/formatByteSize'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {checkIcon} from '#/icons/checkIcon'
import {circleIcon} from '#/icons/circleIcon'
import {folderOpenIcon} from '#/icons/folderOpenIcon'
import {imagesIcon} from '#/icons/imagesIcon'
import {magnifyingGlassIcon} from '#/icons/magnifyingGlassIcon'
import type {DeviceFile} from '#/platform/device-files/DeviceFiles'
import type {AttachmentPick} from '#/school/files/AttachmentSourceSheet'
import {documentLimit} from '#/school/files/AttachmentUploadService'
import {attachmentTypeIcon} from '#/school/files/attachmentTypeIcon'
import {DeviceDocumentsCubit} from '#/school/files/DeviceDocumentsCubit'
import {mimeTypeForFileName} from '#/school/files/fileNames'
import {PickSourceTile} from '#/school/files/PickSourceTile'
import {pickDocuments} from '#/school/files/pickDocuments'
import {pickGalleryMedia} from '#/school/files/pickGalleryMedia'
import {useTexts} from '#/shell/texts/useTexts'
import {runSingleFlight} from '#/state/runSingleFlight'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/**
 * Comparators for `sort`: a positive result puts `b` first. Sizes 5 and 9 give 9 - 5 = 4, so the
 * larger file leads, and in the same way the latest change does.
 */
const orders = {
  date: (a: DeviceFile, b: DeviceFile) => b.changedAt - a.changedAt,
  name: (a: DeviceFile, b: DeviceFile) => (a.name.toLowerCase() < b.name.toLowerCase() ? -1 : 1),
  size: (a: DeviceFile, b: DeviceFile) => b.size - a.size,
}
/**
 * The order of the entries in the menu. `as const` keeps the literal names, so that each one fits
 * both the keys of `orders` and the text keys `files.sort.…`.
 */
const orderNames = ['date', 'name', 'size'] as const

interface FilesScreenProps {
  /** How many more files can be attached. */
  limit: number
  /**
   * Gets at least one file. `asDocuments` is false for what comes from the gallery and true for an
   * entry of the list.
   */
  onPick: (pick: AttachmentPick) => void
}

/** The device's documents, to attach one of them, and the system's own ways to find others. */
export function FilesScreen({limit, onPick}: FilesScreenProps) {
  const {t} = useTexts()
  // The hook follows changes of the window, so the screen keeps to 80% of the height after a
  // rotation too: 640 of 800.
  const {height} = useWindowDimensions()
  const documents = useHolder(DeviceDocumentsCubit)
  // Chooses the label of the folder button and, while nothing is searched for, whether an empty
  // list asks for a folder or just says that it is empty.
  const hasFolders = useHolderState(documents, state => state.hasGrantedFolders)
  const addFolder = () => documents.grantFolder()
  const [search, setSearch] = useState('')
  const [order, setOrder] = useState<keyof typeof orders>('date')
  useLoad(() => documents.loadDocuments())

  // Makes the press handler for one of the system's pickers. The picker starts when the handler
  // runs, not when the screen is drawn.
  const offer = (pick: () => Promise<AttachmentPick>) => async () => {
    // A failed pick becomes undefined, which keeps it apart from a pick without files: the first
    // shows a warning, the second changes nothing.
    const picked = await pick().catch(() => undefined)
    if (!picked) showAppSnackbar(t('Something went wrong'), 'warning')
    else if (picked.files.length > 0) onPick(picked)
  }
  // One file at a time: the device may have to copy it first.
  const openEntry = (document: DeviceFile) =>
    runSingleFlight('pick-device-file', undefined, async () => {
      // Yields a file that can be attached, or nothing when the document can no longer be had. The
      // key above is the same for each row, so the single flight spans the whole list and not one
      // document.
      const file = await documents.materialize(document)
      if (file) return onPick({files: [file], asDocuments: true})
      showAppSnackbar(t('files.missing'), 'warning')
      // The list still shows the document that has just proved missing; loading again brings it up
      // to date.
      void documents.loadDocuments()
    })
  // The names in the list go through the same function before they are compared, so both sides
  // have the same form. An empty search matches each name, since `includes('')` is true.
  const words = normalizeArabicSearchText(search)
  return (
    <View style={{height: height * 0.8}}>
      <View style={{flexDirection: 'row', alignItems: 'center'}}>
        <Text role="heading" variant="title" grow>
          {t('files.title')}
        </Text>
        <MoreOptionsButton
          items={orderNames.map(name => ({
            icon: name === order ? checkIcon : circleIcon,
            label: t(`files.sort.${name}`),
            // The new order takes effect with the next drawing, where `select` sorts again. It
            // sorts the array that `filter` has just made, so the list in the holder keeps its own
            // order.
            onPress: () => setOrder(name),
          }))}
        />
      </View>
      <PickSourceTile
        icon={folderOpenIcon}
        title={t('files.browseDocs')}
        subtitle={t('files.browseDocs.sub', {size: formatByteSize(documentLimit)})}
        onPress={offer(pickDocuments)}
      />
      <PickSourceTile
        icon={imagesIcon}
        title={t('files.fromGallery')}
        subtitle={t('files.fromGallery.sub')}
        onPress={offer(async () => ({files: await pickGalleryMedia(limit), asDocuments: false}))}
      />
      <TextField value={search} onChange={setSearch} hint={t('files.search')} icon={magnifyingGlassIcon} />
      <HolderList
        holder={documents}
        part="documents"
        keyOf={({uri}) => uri}
        select={all =>
          all.filter(({name}) => normalizeArabicSearchText(name).includes(words)).sort(orders[order])
        }
        empty={
          hasFolders || words
            ? 'files.empty'
            : {
                icon: folderOpenIcon,
                message: t('files.allowAll'),
                detail: t('files.allowAll.sub'),
                actionLabel: t('files.allowAll.action'),
                onAction: addFolder,
              }
        }
        gap={0}
        header={
          <View style={{flexDirection: 'row', alignItems: 'center', minHeight: 44}}>
            <Text weight="bold" grow>
              {t('attach.recent.title')}
            </Text>
            <Button
              look="plain"
              icon={folderOpenIcon}
              label={t(hasFolders ? 'files.changeFolder' : 'files.allowAll.action')}
              onPress={addFolder}
            />
          </View>
        }
        row={document => <DeviceFileTile document={document} onPress={() => openEntry(document)} />}
      />
    </View>
  )
}

/**
 * One row of the list. The type is worked out from the file's name, and it serves here only to
 * choose the icon.
 */
function DeviceFileTile({document, onPress}: {document: DeviceFile; onPress: () => void}) {
  const {name, size, changedAt} = document
  return (
    <PickSourceTile
      icon={attachmentTypeIcon(mimeTypeForFileName(name), name).icon}
      title={name}
      subtitle={`${formatByteSize(size)} · ${formatNumericDate(new Date(changedAt))}`}
      onPress={onPress}
    />
  )
}
