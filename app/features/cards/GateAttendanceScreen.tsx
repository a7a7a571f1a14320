import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {Icon} from '#/components/Icon'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {useNextDay} from '#/components/useNextDay'
import {StudentCardsRepository} from '#/features/cards/StudentCardsRepository'
import {scanEntry, scanStudentName, scanWarningText} from '#/features/cards/scanLog'
import {showCardScanSheet} from '#/features/cards/showCardScanSheet'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** Marks students as present when they hold their cards to the phone. */
export function GateAttendanceScreen() {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  /** The students since the page was opened; the latest first. */
  const [recorded, setRecorded] = useState<readonly {readonly tagId: string; readonly name: string}[]>([])
  // A phone may stay at the gate overnight.
  useNextDay(() => setRecorded([]))
  const scan = () =>
    showCardScanSheet(page, {
      title: t('Gate attendance'),
      prompt: t("Scan students' cards as they arrive"),
      onScan: async ({tagId}) => {
        const answer = await service(StudentCardsRepository).recordGateScan(tagId)
        const name = scanStudentName(answer)
        if (answer.outcome === 'OK' && name) {
          // A teacher may have marked the student as absent since the first time.
          setRecorded(before => [{tagId, name}, ...before.filter(one => one.tagId !== tagId)])
        }
        const done = t('Marked present')
        return scanEntry(answer, {title: name ?? done, detail: scanWarningText(answer) ?? done})
      },
    })
  return (
    <Screen
      title={t('Gate attendance')}
      action={<Button icon={contactlessPaymentIcon} label={t('Scan cards')} onPress={() => void scan()} />}
    >
      <PageScroll style={stacked.medium}>
        <SurfaceCard>
          <View style={beside.medium}>
            <Icon icon={contactlessPaymentIcon} size={32} color={colors.asText(colors.brand)} />
            <Text grow>{t("Scan students' cards as they arrive")}</Text>
          </View>
        </SurfaceCard>
        {recorded.length > 0 ? (
          <Text role="heading" variant="subtitle">
            {`${t('Recorded so far')} ${recorded.length}`}
          </Text>
        ) : null}
        {recorded.map(({tagId, name}) => (
          <View key={tagId} style={[beside.small, {minHeight: 32}]}>
            <Icon icon={checkCircleIcon} size={20} color={colors.asText(colors.success)} />
            <Text grow>{name}</Text>
          </View>
        ))}
      </PageScroll>
    </Screen>
  )
}
