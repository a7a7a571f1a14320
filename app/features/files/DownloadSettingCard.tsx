import {View} from 'react-native'
import {IconLine} from '#/components/IconLine'
import {IconTile} from '#/components/IconTile'
import {RowText} from '#/components/RowText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {type OptionSheetProps, showOptionSheet} from '#/components/showOptionSheet'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {usePage} from '#/state/useHolder'

interface DownloadSettingCardProps<Value> {
  heading: string
  /** The options, and the present choice. */
  sheet: OptionSheetProps<Value>
  onChange: (value: Value) => void
  /** A hint on the present choice. */
  notice?: string | undefined
}

export function DownloadSettingCard<Value>({
  heading,
  sheet,
  onChange,
  notice,
}: DownloadSettingCardProps<Value>) {
  const {t} = useTexts()
  const page = usePage()
  const chosen = sheet.options.find(({value}) => value === sheet.selected)!
  const change = async () => {
    const value = await showOptionSheet(page, sheet)
    if (value !== undefined) onChange(value)
  }
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={change}
      label={`${heading}: ${chosen.title}. ${t('dl.saveMode.change')}`}
    >
      <View style={beside.medium}>
        <IconTile icon={chosen.icon} />
        <RowText
          end={
            <Text variant="label" tone="accent">
              {t('dl.saveMode.change')}
            </Text>
          }
        >
          <Text variant="caption" tone="muted">
            {heading}
          </Text>
          <Text weight="medium">{chosen.title}</Text>
        </RowText>
      </View>
      {notice ? (
        <View style={{marginTop: space.medium}}>
          <IconLine text={notice} />
        </View>
      ) : null}
    </SurfaceCard>
  )
}
