import {View} from 'react-native'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {circleIcon} from '#/icons/circleIcon'
import {settings} from '#/shell/settings'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

const reasons = ['SPAM', 'HARASSMENT', 'INAPPROPRIATE', 'PRIVACY', 'OTHER'] as const

type SafetyReason = (typeof reasons)[number]

/** An unknown reason counts as "other". */
export const safetyReasonLabel = (reason: string): TextKey =>
  `safety.reason.${reasons.find(known => known === reason) ?? 'OTHER'}`

export interface SafetyReportChoice {
  readonly reason: SafetyReason
  readonly details: string | null
}

/** Asks for a reason, and reports the comment or message with this `id`. */
export const openContentReportSheet = (
  page: PageScope,
  id: string,
  report: (choice: SafetyReportChoice) => Promise<unknown>,
) => openSheet(page, close => <SafetyReportSheet id={id} report={report} onClose={close} />)

interface ReportForm {
  readonly reason: SafetyReason | undefined
  readonly details: string
}

interface SafetyReportSheetProps {
  id: string
  report: (choice: SafetyReportChoice) => Promise<unknown>
  onClose: () => void
}

function SafetyReportSheet({id, report, onClose}: SafetyReportSheetProps) {
  const {t} = useTexts()
  const form = useForm<ReportForm>(['content-report', id], {reason: undefined, details: ''})
  const {reason, details} = form.fields
  const save = async () => {
    if (!reason) return
    await report({reason, details: details.trim() || null})
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t('safety.report.title')}
      saveLabel={t('safety.report.submit')}
      isReady={reason !== undefined}
      onSave={save}
      onCancel={onClose}
    >
      <Text tone="muted">{t('safety.report.subtitle')}</Text>
      <Reasons selected={reason} onSelect={reason => form.change({reason})} />
      <TextField
        lines={3}
        maxLength={500}
        hint={t('safety.report.details')}
        value={details}
        onChange={details => form.change({details})}
      />
      <Text variant="caption" tone="muted" align="center">
        {t('safety.contactHint', {email: settings.supportEmail})}
      </Text>
    </FormSheet>
  )
}

interface ReasonsProps {
  selected: SafetyReason | undefined
  onSelect: (reason: SafetyReason) => void
}

function Reasons({selected, onSelect}: ReasonsProps) {
  const {t} = useTexts()
  return (
    <View role="radiogroup" aria-label={t('safety.report.title')}>
      {reasons.map(reason => (
        <ReasonRow
          key={reason}
          label={t(safetyReasonLabel(reason))}
          isSelected={reason === selected}
          onSelect={() => onSelect(reason)}
        />
      ))}
    </View>
  )
}

interface ReasonRowProps {
  label: string
  isSelected: boolean
  onSelect: () => void
}

function ReasonRow({label, isSelected, onSelect}: ReasonRowProps) {
  const colors = useColors()
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      onPress={onSelect}
      style={{
        minHeight: 48,
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        paddingHorizontal: space.medium,
        borderRadius: corners.medium,
        backgroundColor: isSelected ? colors.tint : 'transparent',
      }}
    >
      <Icon
        icon={isSelected ? checkCircleIcon : circleIcon}
        look={isSelected ? 'fill' : 'line'}
        color={colors.asText(isSelected ? colors.brand : colors.mutedText)}
      />
      <Text grow>{label}</Text>
    </Pressable>
  )
}
