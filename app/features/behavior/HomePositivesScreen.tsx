import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {WrittenText} from '#/components/WrittenText'
import {EntryAuthor, EntryHeading} from '#/features/behavior/EntryText'
import {type HomePositiveEntry, HomePositivesCubit} from '#/features/behavior/HomePositivesCubit'
import {handHeartIcon} from '#/icons/handHeartIcon'
import {AttachmentsSection} from '#/school/files/AttachmentsSection'
import {attachmentItem} from '#/school/files/attachmentItem'
import type {OfStudent} from '#/school/students/records'
import {useNamedStudent} from '#/school/students/useNamedStudent'
import {fullNameOf} from '#/session/fullNameOf'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad} from '#/state/useHolder'

/** Parents' reports of good things that a child did at home. */
export function HomePositivesScreen({extra}: ScreenProps<OfStudent>) {
  const {studentUserId, studentName} = useNamedStudent(extra)
  const {t} = useTexts()
  const positives = useHolder(HomePositivesCubit)
  useLoad(() => positives.loadPositives(studentUserId), [studentUserId])
  return (
    <Screen title={t('homePositives.title')} subtitle={studentName}>
      <HolderList
        holder={positives}
        part="positives"
        rowHeight={140}
        gap={space.medium}
        nameOf={({title}) => title || t('homePositives.title')}
        empty={{icon: handHeartIcon, message: t('homePositives.empty')}}
        row={positive => <PositiveCard positive={positive} />}
      />
    </Screen>
  )
}

function PositiveCard({positive}: {positive: HomePositiveEntry}) {
  const {t} = useTexts()
  const {title, body, parent, created_at} = positive
  const name = parent ? fullNameOf(parent) : ''
  return (
    <SurfaceCard style={stacked.small}>
      <EntryHeading title={title || t('homePositives.title')} time={created_at} />
      {body ? <WrittenText text={body} /> : null}
      <EntryAuthor text={name && t('homePositives.by', {name})} />
      <AttachmentsSection isCompact attachments={positive.attachments.map(attachmentItem)} />
    </SurfaceCard>
  )
}
