import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {openDialog} from '#/components/floating/openSheet'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import type {PageScope} from '#/state/useHolder'

interface Question {
  /** The enrollment's grade, subject or bus. */
  title: string
  /** The enrollment has a fee, which can be deleted with it. */
  hasFee: boolean
  /** Other enrollments with the same fee. */
  alsoFor: string
}

interface Answer {
  readonly removesFee: boolean
}

/** Undefined when the enrollment shall stay. */
export const askToRemoveEnrollment = (page: PageScope, question: Question): Promise<Answer | undefined> =>
  openDialog<Answer>(page, close => <RemoveDialog {...question} onAnswer={close} />)

function RemoveDialog({title, hasFee, alsoFor, onAnswer}: Question & {onAnswer: (answer?: Answer) => void}) {
  const {t} = useTexts()
  const [removesFee, setRemovesFee] = useState(false)
  return (
    <View style={stacked.large}>
      <Text role="heading" variant="title">
        {t('enroll.remove')}
      </Text>
      <Text weight="bold">{title}</Text>
      {hasFee ? (
        <CheckRow
          title={t('enroll.removeFeeToo')}
          detail={[t('enroll.feeWouldStay'), alsoFor && t('enroll.feeAlsoFor', {enrollments: alsoFor})]
            .filter(Boolean)
            .join('\n')}
          value={removesFee}
          onChange={setRemovesFee}
        />
      ) : null}
      <View style={[columns.small, {justifyContent: 'flex-end', flexWrap: 'wrap'}]}>
        <Button look="plain" label={t('Cancel')} onPress={() => onAnswer()} />
        <Button look="plain" isDestructive label={t('Delete')} onPress={() => onAnswer({removesFee})} />
      </View>
    </View>
  )
}
