import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {useTooltip} from '#/components/floating/useTooltip'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {type RichColor, type RichHighlight, richHighlights} from '#/components/rich-text/RichMarkup'
import {richHighlightColor, richTextColor} from '#/components/rich-text/richSpanStyle'
import {Text} from '#/components/Text'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

interface Swatches {
  color: RichColor
  highlight: RichHighlight
}

/** The chosen colour; without a name the text's own. */
interface RichSwatchChoice<Name> {
  readonly name: Name | undefined
}

/** Lets the user choose a colour for the text, or for the ground behind it. */
export const showRichSwatchSheet = <Kind extends keyof Swatches>(
  page: PageScope,
  kind: Kind,
  current: Swatches[Kind] | undefined,
): Promise<RichSwatchChoice<Swatches[Kind]> | undefined> =>
  openSheet<RichSwatchChoice<Swatches[Kind]>>(page, close => {
    const pick = (name?: string) => close({name: name as Swatches[Kind] | undefined})
    return kind === 'color' ? (
      <ColorSheet current={current} onPick={pick} />
    ) : (
      <HighlightSheet current={current} onPick={pick} />
    )
  })

interface SheetProps {
  current: string | undefined
  onPick: (name?: string) => void
}

const baseColors = ['red', 'orange', 'green', 'blue', 'purple', 'gray'] as const

function ColorSheet({current, onPick}: SheetProps) {
  const {t} = useTexts()
  const {brightness} = useColors()
  const shades = [
    {heading: 'richText.shade.dark', label: 'richText.swatch.darkOf', prefix: ''},
    {heading: 'richText.shade.light', label: 'richText.swatch.lightOf', prefix: 'light'},
  ] as const
  return (
    <View style={stacked.medium}>
      <Text role="heading" variant="title">
        {t('richText.color')}
      </Text>
      <Swatch label={t('richText.color.default')} isCurrent={!current} onPress={onPick} />
      {shades.map(({heading, label, prefix}) => (
        <View key={heading} style={stacked.tiny}>
          <Text variant="label" tone="muted">
            {t(heading)}
          </Text>
          <View style={wrapped.tiny}>
            {baseColors.map(base => {
              const name = `${prefix}${base}` as const
              return (
                <Swatch
                  key={name}
                  name={name}
                  label={t(label, {color: t(`richText.swatch.${base}`)})}
                  color={richTextColor(name, brightness)}
                  isCurrent={current === name}
                  onPress={onPick}
                />
              )
            })}
          </View>
        </View>
      ))}
    </View>
  )
}

function HighlightSheet({current, onPick}: SheetProps) {
  const {t} = useTexts()
  return (
    <View style={stacked.medium}>
      <Text role="heading" variant="title">
        {t('richText.highlight')}
      </Text>
      <View style={wrapped.tiny}>
        <Swatch label={t('richText.highlight.none')} isCurrent={!current} onPress={onPick} />
        {richHighlights.map(name => (
          <Swatch
            key={name}
            name={name}
            label={t(`richText.swatch.${name}`)}
            color={richHighlightColor(name)}
            isCurrent={current === name}
            onPress={onPick}
          />
        ))}
      </View>
    </View>
  )
}

interface SwatchProps {
  /** Without a name it gives the text its own colour back. */
  name?: string
  label: string
  color?: string
  isCurrent: boolean
  onPress: (name?: string) => void
}

function Swatch({name, label, color, isCurrent, onPress}: SwatchProps) {
  const colors = useColors()
  return (
    <Pressable
      {...useTooltip(label)}
      label={label}
      isChosen={isCurrent}
      testID={`rich-swatch-${name ?? 'none'}`}
      onPress={() => onPress(name)}
      style={{width: 48, height: 48, alignItems: 'center', justifyContent: 'center'}}
    >
      <View
        style={{
          width: 40,
          height: 40,
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: corners.round,
          borderWidth: isCurrent ? 3 : 1,
          borderColor: isCurrent ? colors.asText(colors.brand) : colors.fieldLine,
          backgroundColor: color ?? 'transparent',
        }}
      >
        {color ? null : <Icon icon={prohibitIcon} size={22} color={colors.asText(colors.mutedText)} />}
      </View>
    </Pressable>
  )
}
