import {useState} from 'react'
import {useWindowDimensions, View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {FilterPill} from '#/components/FilterPill'
import {Screen} from '#/components/Screen'
import {SkeletonList} from '#/components/SkeletonList'
import {usePageInset, usePagePadding} from '#/components/screenSize'
import {inLines, TileLine} from '#/components/TileLine'
import {DownloadQualityCard} from '#/features/files/DownloadQualityCard'
import {SaveModeCard} from '#/features/files/SaveModeCard'
import {StorageUsageCard} from '#/features/files/StorageUsageCard'
import {StoredFileTile} from '#/features/files/StoredFileTile'
import {downloadSimpleIcon} from '#/icons/downloadSimpleIcon'
import {LongList} from '#/platform/long-list'
import {isMedia, isPhoto, isVideo} from '#/school/files/fileNames'
import {LocalFileStore, listSaved} from '#/school/files/LocalFileStore'
import type {SavedAttachment} from '#/school/files/localFileIndex'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState} from '#/state/useHolder'

const widest = 720
const gap = 8
const widestTile = 130

const filters = [
  {label: 'Photos', has: ({mimeType}: SavedAttachment) => isPhoto(mimeType)},
  {label: 'Videos', has: ({mimeType}: SavedAttachment) => isVideo(mimeType)},
  {label: 'dl.filter.docs', has: ({mimeType}: SavedAttachment) => !isMedia(mimeType)},
] as const
type DownloadsFilter = (typeof filters)[number]

/** The files on this device, and the settings for fetching more. */
export function DownloadsScreen() {
  const {t} = useTexts()
  const colors = useColors()
  const padding = usePagePadding()
  const room = Math.min(useWindowDimensions().width - 2 * usePageInset(), widest)
  const columns = Math.max(3, Math.ceil((room + gap) / (widestTile + gap)))
  const store = service(LocalFileStore)
  const saved = listSaved(useHolderState(store, ({files}) => files))
  const status = useHolderState(store, state => state.status)
  const [chosen, setChosen] = useState<DownloadsFilter>()
  // The last video may just have been deleted.
  const filter = chosen && saved.some(chosen.has) ? chosen : undefined

  return (
    <Screen title={t('dl.title')}>
      <LongList
        items={inLines(filter ? saved.filter(filter.has) : saved, columns)}
        keyOf={([first]) => first!.fileId}
        row={line => (
          <TileLine
            line={line}
            row={attachment => <StoredFileTile attachment={attachment} />}
            keyOf={({fileId}) => fileId}
            nameOf={({filename}) => filename}
            columns={columns}
            gap={gap}
          />
        )}
        gap={gap}
        rowHeight={room / columns + 40}
        contentStyle={{...padding, maxWidth: widest + 2 * gap}}
        accent={colors.brand}
        waitText={t('Please Wait')}
        header={
          <View style={{gap: space.medium, marginBottom: space.medium}}>
            <SaveModeCard />
            <DownloadQualityCard />
            {saved.length > 0 ? <StorageUsageCard saved={saved} /> : null}
            <FilterPills saved={saved} selected={filter} onChange={setChosen} />
          </View>
        }
        empty={
          status === 'open' ? (
            <EmptyListView icon={downloadSimpleIcon} message={t('dl.empty')} />
          ) : status === 'opening' ? (
            <SkeletonList />
          ) : (
            <ErrorView error={undefined} onRetry={() => void store.init().catch(() => {})} />
          )
        }
      />
    </Screen>
  )
}

interface FilterPillsProps {
  saved: readonly SavedAttachment[]
  /** Undefined for all of them. */
  selected: DownloadsFilter | undefined
  onChange: (filter: DownloadsFilter | undefined) => void
}

function FilterPills({saved, selected, onChange}: FilterPillsProps) {
  const {t} = useTexts()
  const present = filters.filter(({has}) => saved.some(has))
  if (present.length < 2) return null
  return (
    <View style={wrapped.small}>
      {[undefined, ...present].map(filter => (
        <FilterPill
          key={filter?.label ?? 'all'}
          label={`${t(filter?.label ?? 'dl.filter.all')} (${filter ? saved.filter(filter.has).length : saved.length})`}
          isSelected={filter === selected}
          onPress={() => onChange(filter)}
        />
      ))}
    </View>
  )
}
