import {View} from 'react-native'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {Icon} from '#/components/Icon'
import {NumberField} from '#/components/NumberField'
import {Pressable} from '#/components/Pressable'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {DescriptiveScalesBloc} from '#/features/scales/DescriptiveScalesBloc'
import {checkIcon} from '#/icons/checkIcon'
import {hashIcon} from '#/icons/hashIcon'
import {tagIcon} from '#/icons/tagIcon'
import type {DescriptiveScaleLevelItem} from '#/school/scales/records'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder} from '#/state/useHolder'

interface LevelFormRequest {
  templateId: string
  /** Without one a new level is added. */
  level?: DescriptiveScaleLevelItem
}

export const openLevelForm = (page: PageScope, request: LevelFormRequest): Promise<unknown> =>
  openSheet(page, close => <ScaleLevelSheet {...request} onClose={close} />)

const palette: readonly (readonly [string, TextKey])[] = [
  ['#22C55E', 'color.green'],
  ['#84CC16', 'color.lime'],
  ['#EAB308', 'color.yellow'],
  ['#F59E0B', 'color.amber'],
  ['#F97316', 'color.orange'],
  ['#EF4444', 'color.red'],
  ['#EC4899', 'color.pink'],
  ['#8B5CF6', 'color.violet'],
  ['#3B82F6', 'color.blue'],
  ['#14B8A6', 'color.teal'],
]

function ScaleLevelSheet({templateId, level, onClose}: LevelFormRequest & {onClose: () => void}) {
  const {t} = useTexts()
  const scales = useHolder(DescriptiveScalesBloc)
  const opened = {
    label: level?.label ?? '',
    numeric_equivalent: String(level?.numeric_equivalent ?? ''),
    color: level?.color ?? null,
    is_passing: level?.is_passing ?? true,
  }
  const form = useForm(['scale-level-save', level?.id ?? templateId], opened, {
    isNew: !level,
    ...useShownList(scales, 'levels'),
    describe: ({label, numeric_equivalent: score}) => [label, score === null ? undefined : String(score)],
  })
  const {label, numeric_equivalent, color, is_passing} = form.fields

  async function save() {
    if (!label.trim()) return showFieldRequiredWarning(t('Label'))
    // An emptied score is emptied on the server, too.
    const score = parseDecimalInput(numeric_equivalent) ?? null
    const fields = {...form.fields, label: label.trim(), numeric_equivalent: score}
    if (level) {
      const changes = changedFields(level, fields)
      if (changes) await scales.updateDescriptiveScaleLevel({id: level.id, ...changes})
    } else {
      await form.add(() => scales.createDescriptiveScaleLevel({...fields, template_id: templateId}))
    }
    onClose()
  }

  return (
    <FormSheet form={form} title={t(level ? 'Edit Level' : 'Add Level')} onSave={save} onCancel={onClose}>
      <TextField
        isRequired
        label={t('Label')}
        icon={tagIcon}
        value={label}
        onChange={label => form.change({label})}
        autoFocus={!level}
      />
      <NumberField
        hasFraction
        label={t('Numeric Equivalent')}
        icon={hashIcon}
        value={numeric_equivalent}
        onChange={numeric_equivalent => form.change({numeric_equivalent})}
      />
      <View style={stacked.small}>
        <Text variant="label">{t('Color')}</Text>
        <Swatches value={color} onChange={color => form.change({color})} />
      </View>
      <SwitchRow
        title={t('Failing level')}
        value={!is_passing}
        onChange={isFailing => form.change({is_passing: !isFailing})}
      />
    </FormSheet>
  )
}

interface SwatchesProps {
  /** A colour that is not offered here stays until another is chosen. */
  value: string | null
  onChange: (color: string) => void
}

function Swatches({value, onChange}: SwatchesProps) {
  const {t} = useTexts()
  const colors = useColors()
  const chosen = value?.replace('#', '').toUpperCase()
  return (
    <View role="radiogroup" aria-label={t('Color')} style={wrapped.small}>
      {palette.map(([color, name]) => {
        const isChosen = color === `#${chosen}`
        return (
          <Pressable
            key={color}
            role="radio"
            aria-checked={isChosen}
            label={t(name)}
            onPress={() => onChange(color)}
            style={{
              width: 44,
              height: 44,
              borderRadius: corners.round,
              borderWidth: 3,
              borderColor: isChosen ? colors.text : 'transparent',
              padding: 3,
            }}
          >
            <View
              style={{
                flex: 1,
                alignItems: 'center',
                justifyContent: 'center',
                borderRadius: corners.large,
                backgroundColor: color,
              }}
            >
              {isChosen ? <Icon icon={checkIcon} size={18} color={colors.onFill} /> : null}
            </View>
          </Pressable>
        )
      })}
    </View>
  )
}
