import {useContext, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {listText} from '#/components/format/listText'
import {dayHeaderLabel, messageTimeLabel} from '#/components/format/relativeTime'
import {IconButton} from '#/components/IconButton'
import {Resuming} from '#/components/Resuming'
import {RowText} from '#/components/RowText'
import {RowName} from '#/components/rowName'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {trashIcon} from '#/icons/trashIcon'
import {schoolNow} from '#/session/schoolNow'
import type {Unsent, UnsentInput, Waiting} from '#/session/Unsent'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {usePage} from '#/state/useHolder'

/** Where a form finds what was begun in it earlier. */
export interface Beginnings {
  readonly unsent: Pick<Unsent<unknown, unknown>, 'waiting' | 'giveUp'>
  readonly place: unknown
  /** What is being written now. */
  readonly present: Pick<UnsentInput<unknown, unknown>, 'close'>
  /** A file of it is on its way, and would not be kept. */
  readonly isUploading?: boolean
}

/** Above a form that is new: what was begun earlier and is not finished, to go on with or to delete. */
export function BeginningRows({
  unsent,
  place,
  present,
  isUploading = false,
  isSaving,
}: Beginnings & {readonly isSaving: boolean}) {
  const {t} = useTexts()
  const page = usePage()
  const {resume} = useContext(Resuming)
  const [waiting, setWaiting] = useState(() => unsent.waiting(place))
  const goOn = (key: string) => {
    // Its page is left once it is saved: whoever went on with another would be taken away from that.
    if (isSaving) return
    if (isUploading) return showAppSnackbar(t('notif.attach.busy'), 'warning')
    // It waits in its turn.
    present.close()
    resume(key)
  }
  const remove = async ({key, title}: Waiting<unknown, unknown>) => {
    if (!(await confirmDeletion(page, {subject: title}))) return
    unsent.giveUp(key)
    setWaiting(waiting.filter(other => other.key !== key))
  }
  return waiting.map(one => (
    <RowName key={one.key} name={one.title}>
      <SurfaceCard padding={space.medium}>
        <View style={beside.small}>
          <RowText
            end={
              <>
                <Button look="tinted" label={t('Continue')} onPress={() => goOn(one.key)} />
                <IconButton icon={trashIcon} label={t('Delete')} onPress={() => void remove(one)} />
              </>
            }
          >
            <BeginningText beginning={one} />
          </RowText>
        </View>
      </SurfaceCard>
    </RowName>
  ))
}

function BeginningText({beginning}: {beginning: Waiting<unknown, unknown>}) {
  const {title, time, mayHaveArrived} = beginning
  const texts = useTexts()
  const colors = useColors()
  const written = new Date(time).toISOString()
  const when = listText([dayHeaderLabel(written, schoolNow(), texts), messageTimeLabel(written)], texts)
  return (
    <>
      <Text weight="medium" numberOfLines={2}>
        {title}
      </Text>
      <Text variant="caption" color={colors.asText(colors.amber)}>
        {`${texts.t(mayHaveArrived ? 'form.begun.mayBeSaved' : 'form.begun')} · ${when}`}
      </Text>
    </>
  )
}
