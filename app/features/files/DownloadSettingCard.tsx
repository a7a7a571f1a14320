import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {SurfaceCard} from '#/components/SurfaceCard'
import {type OptionSheetProps, showOptionSheet} from '#/components/showOptionSheet'
import {Text} from '#/components/Text'
import {infoIcon} from '#/icons/infoIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface DownloadSettingCardProps<Value> {
  heading: string
  /** What there is to choose from, and what is chosen. */
  sheet: OptionSheetProps<Value>
  onChange: (value: Value) => void
  /** What the user should know about the present choice. */
  notice?: string | undefined
}

export function DownloadSettingCard<Value>({
  heading,
  sheet,
  onChange,
  notice,
}: DownloadSettingCardProps<Value>) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const chosen = sheet.options.find(({value}) => value === sheet.selected)!
  const change = async () => {
    const value = await showOptionSheet(page, sheet)
    if (value !== undefined) onChange(value)
  }
  return (
    <SurfaceCard
      padding={12}
      onPress={change}
      label={`${heading}: ${chosen.title}. ${t('dl.saveMode.change')}`}
    >
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 12}}>
        <IconTile icon={chosen.icon} />
        <View style={{flex: 1}}>
          <Text variant="caption" tone="muted">
            {heading}
          </Text>
          <Text weight="medium">{chosen.title}</Text>
        </View>
        <Text variant="label" tone="accent">
          {t('dl.saveMode.change')}
        </Text>
      </View>
      {notice ? (
        <View style={{flexDirection: 'row', gap: 8, marginTop: 12}}>
          <Icon icon={infoIcon} size={18} color={colors.asText(colors.mutedText)} />
          <Text variant="caption" tone="muted" grow>
            {notice}
          </Text>
        </View>
      ) : null}
    </SurfaceCard>
  )
}
