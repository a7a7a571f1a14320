import {DownloadSettingCard} from '#/features/files/DownloadSettingCard'
import {highDefinitionIcon} from '#/icons/highDefinitionIcon'
import {standardDefinitionIcon} from '#/icons/standardDefinitionIcon'
import {LocalFileStore} from '#/school/files/LocalFileStore'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolderState} from '#/state/useHolder'

const qualities = [
  {value: 'standard', icon: standardDefinitionIcon},
  {value: 'high', icon: highDefinitionIcon},
] as const

export function DownloadQualityCard() {
  const {t} = useTexts()
  const store = service(LocalFileStore)
  const selected = useHolderState(store, state => state.downloadQuality)
  return (
    <DownloadSettingCard
      heading={t('dl.quality.title')}
      sheet={{
        title: t('dl.quality.choose'),
        footnotes: [t('dl.quality.note')],
        selected,
        options: qualities.map(({value, icon}) => ({
          value,
          icon,
          title: t(`media.quality.${value}`),
          subtitle: t(`dl.quality.${value}.desc`),
        })),
      }}
      onChange={quality => store.setDownloadQuality(quality)}
    />
  )
}
