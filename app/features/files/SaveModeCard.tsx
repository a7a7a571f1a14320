import {DownloadSettingCard} from '#/features/files/DownloadSettingCard'
import {cloudArrowDownIcon} from '#/icons/cloudArrowDownIcon'
import {handTapIcon} from '#/icons/handTapIcon'
import {wifiHighIcon} from '#/icons/wifiHighIcon'
import {connectivity} from '#/platform/connectivity'
import {LocalFileStore} from '#/school/files/LocalFileStore'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState} from '#/state/useHolder'

const modes = [
  {value: 'auto', icon: cloudArrowDownIcon, text: 'dl.saveMode.auto'},
  {value: 'wifiOnly', icon: wifiHighIcon, text: 'dl.saveMode.wifi'},
  {value: 'ask', icon: handTapIcon, text: 'dl.saveMode.ask'},
] as const

const modesWithoutWifi = [
  {value: 'auto', icon: cloudArrowDownIcon, text: 'dl.saveMode.photos'},
  {value: 'ask', icon: handTapIcon, text: 'dl.saveMode.ask'},
] as const

/** Whether attachments are fetched ahead of time. */
export function SaveModeCard() {
  const {t} = useTexts()
  const store = service(LocalFileStore)
  const {saveMode, isOnWifi} = useHolderState(store)
  const options = connectivity.isKindHidden ? modesWithoutWifi : modes
  return (
    <DownloadSettingCard
      heading={t('dl.saveMode.title')}
      sheet={{
        title: t('dl.saveMode.choose'),
        selected: saveMode,
        options: options.map(({text, ...mode}) => ({...mode, title: t(text), subtitle: t(`${text}.desc`)})),
      }}
      onChange={mode => store.setSaveMode(mode)}
      notice={saveMode === 'wifiOnly' && !isOnWifi ? t('dl.saveMode.wifi.paused') : undefined}
    />
  )
}
