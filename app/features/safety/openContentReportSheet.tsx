import {useState} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {circleIcon} from '#/icons/circleIcon'
import {settings} from '#/shell/settings'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

const reasons = ['SPAM', 'HARASSMENT', 'INAPPROPRIATE', 'PRIVACY', 'OTHER'] as const

type SafetyReason = (typeof reasons)[number]

/** A reason that the program does not know counts as another one. */
export const safetyReasonLabel = (reason: string): TextKey =>
  `safety.reason.${reasons.find(known => known === reason) ?? 'OTHER'}`

export interface SafetyReportChoice {
  readonly reason: SafetyReason
  readonly details: string | null
}

/** Asks why something is reported; undefined when the user has thought better of it. Sends nothing. */
export const openContentReportSheet = (page: PageScope): Promise<SafetyReportChoice | undefined> =>
  openSheet<SafetyReportChoice>(page, close => <SafetyReportSheet onSubmit={close} />)

function SafetyReportSheet({onSubmit}: {onSubmit: (choice: SafetyReportChoice) => void}) {
  const {t} = useTexts()
  const [selectedReason, setSelectedReason] = useState<SafetyReason>()
  const [details, setDetails] = useState('')
  return (
    <View style={{flexShrink: 1, gap: 16}}>
      <View>
        <Text role="heading" variant="title">
          {t('safety.report.title')}
        </Text>
        <Text tone="muted">{t('safety.report.subtitle')}</Text>
      </View>
      <ScrollView style={{flexGrow: 0}} contentContainerStyle={{gap: 16}} keyboardShouldPersistTaps="handled">
        <View role="radiogroup" aria-label={t('safety.report.title')}>
          {reasons.map(reason => (
            <ReasonRow
              key={reason}
              label={t(safetyReasonLabel(reason))}
              isSelected={reason === selectedReason}
              onSelect={() => setSelectedReason(reason)}
            />
          ))}
        </View>
        <TextField
          lines={3}
          maxLength={500}
          hint={t('safety.report.details')}
          value={details}
          onChange={setDetails}
        />
      </ScrollView>
      <Button
        isWide
        label={t('safety.report.submit')}
        isDisabled={!selectedReason}
        onPress={() => selectedReason && onSubmit({reason: selectedReason, details: details.trim() || null})}
      />
      <Text variant="caption" tone="muted" align="center">
        {t('safety.contactHint', {email: settings.supportEmail})}
      </Text>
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
        gap: 12,
        paddingHorizontal: 12,
        borderRadius: 12,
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
