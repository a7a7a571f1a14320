import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {FilterPill} from '#/components/FilterPill'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {Screen} from '#/components/Screen'
import {pagePaddingWithBottomSpace, useScreenSize} from '#/components/screenSize'
import {DownloadQualityCard} from '#/features/files/DownloadQualityCard'
import {isMedia, isPhoto, isVideo} from '#/features/files/fileNames'
import {LocalFileStore, listSaved} from '#/features/files/LocalFileStore'
import type {SavedAttachment} from '#/features/files/localFileIndex'
import {SaveModeCard} from '#/features/files/SaveModeCard'
import {StorageUsageCard} from '#/features/files/StorageUsageCard'
import {StoredFileTile} from '#/features/files/StoredFileTile'
import {TileGrid} from '#/features/files/TileGrid'
import {downloadSimpleIcon} from '#/icons/downloadSimpleIcon'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState, usePage} from '#/state/useHolder'

const kinds = [
  {label: 'Photos', matches: isPhoto},
  {label: 'Videos', matches: isVideo},
  {label: 'dl.filter.docs', matches: (mimeType: string) => !isMedia(mimeType)},
] as const

/** What lies on this device, and when more is fetched. */
export function DownloadsScreen() {
  const {t} = useTexts()
  const size = useScreenSize()
  const saved = listSaved(useHolderState(service(LocalFileStore)))
  return (
    <Screen title={t('dl.title')}>
      <ScrollView
        contentContainerStyle={[pagePaddingWithBottomSpace(size), {maxWidth: 720, gap: 12, flexGrow: 1}]}
      >
        <SaveModeCard />
        <DownloadQualityCard />
        {saved.length > 0 ? (
          <SavedFiles saved={saved} />
        ) : (
          <EmptyListView icon={downloadSimpleIcon} message={t('dl.empty')} />
        )}
      </ScrollView>
    </Screen>
  )
}

function SavedFiles({saved}: {saved: readonly SavedAttachment[]}) {
  const {t} = useTexts()
  const page = usePage()
  const [wanted, setWanted] = useState<string>()
  const filters = kinds
    .map(({label, matches}) => ({label, files: saved.filter(({mimeType}) => matches(mimeType))}))
    .filter(({files}) => files.length > 0)
  // The last video may just have been deleted.
  const filter = filters.find(({label}) => label === wanted)

  const deleteAll = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('dl.deleteAll'),
      message: t('dl.deleteAll.confirm'),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) await service(LocalFileStore).deleteAll()
  }
  const pill = (label: 'dl.filter.all' | (typeof kinds)[number]['label'], count: number, key?: string) => (
    <FilterPill
      key={label}
      label={`${t(label)} (${count})`}
      isSelected={filter?.label === key}
      onPress={() => setWanted(key)}
    />
  )
  return (
    <>
      <StorageUsageCard
        count={saved.length}
        totalBytes={saved.reduce((sum, {file}) => sum + file.size, 0)}
        onDeleteAll={deleteAll}
      />
      {filters.length > 1 ? (
        <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: 8}}>
          {pill('dl.filter.all', saved.length)}
          {filters.map(({label, files}) => pill(label, files.length, label))}
        </View>
      ) : null}
      <TileGrid mostWidth={130} leastColumns={3}>
        {(filter?.files ?? saved).map(attachment => (
          <StoredFileTile key={attachment.fileId} attachment={attachment} />
        ))}
      </TileGrid>
    </>
  )
}
