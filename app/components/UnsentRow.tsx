import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {formatDayMonthYear, parseIsoDate, weekdayLabel} from '#/components/format/dates'
import {listText} from '#/components/format/listText'
import {IconButton} from '#/components/IconButton'
import {RowText} from '#/components/RowText'
import {RowName} from '#/components/rowName'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {trashIcon} from '#/icons/trashIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

interface UnsentRowProps {
  name: string
  /** Whether it was sent. */
  state: string
  /** The day for which it was entered, if any. */
  day?: string | undefined
  /** The entered text, where it can only be read. */
  content?: string | undefined
  /** What will be lost, for the question before it is deleted. */
  loss?: string
  /** Absent where nothing is left to go on with. */
  onContinue?: (() => void) | undefined
  onDelete: () => void
}

/** Input that the school does not have, to go on with or to delete. */
export function UnsentRow({name, state, day, content, loss, onContinue, onDelete}: UnsentRowProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const [isDeleted, setIsDeleted] = useState(false)
  if (isDeleted) return null

  const date = parseIsoDate(day ?? '')
  const when = date && listText([weekdayLabel(date, texts), formatDayMonthYear(date, texts.language)], texts)
  const remove = async () => {
    const subject = [name, when].filter(Boolean).join(' · ')
    if (!(await confirmDeletion(page, {subject, ...(loss && {message: loss}), confirmLabel: t('Delete')})))
      return
    onDelete()
    setIsDeleted(true)
  }
  return (
    <RowName name={name}>
      <SurfaceCard padding={space.medium} style={stacked.small}>
        <View style={beside.small}>
          <RowText
            end={
              <>
                {onContinue ? (
                  <Button movesAway look="tinted" label={t('Continue')} onPress={onContinue} />
                ) : null}
                <IconButton icon={trashIcon} label={t('Delete')} onPress={() => void remove()} />
              </>
            }
          >
            <Text weight="medium" numberOfLines={3}>
              {name}
            </Text>
            <Text variant="caption" color={colors.asText(colors.amber)}>
              {[state, when].filter(Boolean).join(' · ')}
            </Text>
          </RowText>
        </View>
        {content ? <Text variant="label">{content}</Text> : null}
      </SurfaceCard>
    </RowName>
  )
}
