import {useState} from 'react'
import {openSheet} from '#/components/floating/openSheet'
import {HolderList} from '#/components/HolderList'
import {SearchSheet} from '#/components/SearchSheet'
import {busIcon} from '#/icons/busIcon'
import {BusListCubit} from '#/school/transport/BusListCubit'
import {BusRow} from '#/school/transport/BusRow'
import type {BusListItemFields} from '#/school/transport/fragments.generated'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useLoad, useOwnHolder} from '#/state/useHolder'

/** Lets the user pick one of the school's buses; undefined when the sheet is left. */
export const showChooseBusSheet = (page: PageScope): Promise<BusListItemFields | undefined> =>
  openSheet<BusListItemFields>(page, close => <ChooseBusSheet onPick={close} />)

function ChooseBusSheet({onPick}: {onPick: (bus: BusListItemFields) => void}) {
  const {t} = useTexts()
  const holder = useOwnHolder(() => new BusListCubit())
  const [search, setSearch] = useState('')
  useLoad(() => holder.loadBuses(search), [search])
  return (
    <SearchSheet title={t('Choose bus')} hint={t('Search')} onSearch={setSearch}>
      <HolderList
        holder={holder}
        part="buses"
        search={search}
        isInSheet
        empty={{icon: busIcon, message: t(search.trim() ? 'No results' : 'No buses yet')}}
        row={bus => <BusRow bus={bus} onPress={() => onPick(bus)} />}
      />
    </SearchSheet>
  )
}
