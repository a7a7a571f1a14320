import {type RefObject, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {CheckRow} from '#/components/CheckRow'
import {FoldingSection} from '#/components/FoldingSection'
import {listText} from '#/components/format/listText'
import {IconButton} from '#/components/IconButton'
import {PasswordField} from '#/components/PasswordField'
import {PhoneField} from '#/components/PhoneField'
import {RowName} from '#/components/rowName'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {KnownParentField} from '#/features/students/KnownParentField'
import {
  addParentDraft,
  changeParentDraft,
  changeParentName,
  chooseRelationship,
  parentNameOf,
  removeParentDraft,
  sharesPhone,
} from '#/features/user-form/parentDrafts'
import type {ParentLinkDraft} from '#/features/user-form/UserFormState'
import {UserFormTextField} from '#/features/user-form/UserFormTextField'
import {useErrorsAt, useFieldError, useUserForm} from '#/features/user-form/useUserForm'
import {envelopeSimpleIcon} from '#/icons/envelopeSimpleIcon'
import {lockIcon} from '#/icons/lockIcon'
import {plusIcon} from '#/icons/plusIcon'
import {trashIcon} from '#/icons/trashIcon'
import {userPlusIcon} from '#/icons/userPlusIcon'
import {usersIcon} from '#/icons/usersIcon'
import {useLastEntry} from '#/platform/page-focus'
import {ChoiceField} from '#/school/students/ChoiceField'
import {
  isRecordNameRelationship,
  parentNameLabels,
  type RelationshipChoice,
} from '#/school/students/parentRelationship'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** The parents' names as the student's record has them; a new student's parents can get accounts at once. */
export function ParentsSection() {
  const texts = useTexts()
  const {t} = texts
  const {form, change, isNew} = useUserForm()
  const {father_first_name, mother_first_name, mother_last_name, parentDrafts} = form
  const last = useLastEntry(parentDrafts.length)
  const names = [father_first_name, [mother_first_name, mother_last_name].filter(Boolean).join(' ')]
  return (
    <FoldingSection
      icon={usersIcon}
      title={t(isNew ? 'Parents' : 'student.parentsNames')}
      summary={listText(names.filter(Boolean), texts) || t('Optional')}
      reasonToOpen={useErrorsAt('father_first_name', 'mother_first_name', 'mother_last_name', 'parents')}
    >
      <UserFormTextField name="father_first_name" label={t('student.fatherName')} />
      <View style={columns.medium}>
        <View style={{flex: 1}}>
          <UserFormTextField name="mother_first_name" label={t('student.motherName')} />
        </View>
        <View style={{flex: 1}}>
          <UserFormTextField name="mother_last_name" label={t('student.motherLastName')} />
        </View>
      </View>
      <Note text={t('student.parentsNamesHint')} />
      {isNew ? (
        <>
          {parentDrafts.map((draft, index) => (
            <ParentDraftCard
              key={draft.key}
              draft={draft}
              index={index}
              choice={index === parentDrafts.length - 1 ? last : undefined}
            />
          ))}
          <Button
            isWide
            look="tinted"
            icon={userPlusIcon}
            label={t(parentDrafts.length > 0 ? 'Add another parent' : 'Add Parent')}
            onPress={() => change(addParentDraft)}
          />
        </>
      ) : null}
    </FoldingSection>
  )
}

const Note = ({text}: {text: string}) => (
  <Text variant="caption" tone="muted">
    {text}
  </Text>
)

interface EntryProps {
  draft: ParentLinkDraft
  index: number
}

function ParentDraftCard({draft, index, choice}: EntryProps & {choice: RefObject<View | null> | undefined}) {
  const {t} = useTexts()
  const colors = useColors()
  const {form, change} = useUserForm()
  const {relationship, linksExisting, is_primary} = draft
  const edit = (edited: Partial<ParentLinkDraft>) =>
    change(present => changeParentDraft(present, draft, edited))
  const choose = ({relationship: chosen, otherText}: RelationshipChoice) =>
    chosen && chosen !== relationship
      ? change(present => chooseRelationship(present, draft, chosen))
      : edit({otherRelationship: otherText})
  const title = `${t('Parent')} ${index + 1}`
  return (
    <RowName name={title}>
      <View
        style={{
          gap: space.medium,
          padding: space.medium,
          borderRadius: corners.large,
          backgroundColor: colors.mutedSurface,
        }}
      >
        <View style={{flexDirection: 'row', alignItems: 'center'}}>
          <Text weight="bold" grow>
            {title}
          </Text>
          <IconButton
            movesAway
            icon={trashIcon}
            label={t('Remove parent')}
            onPress={() => change(present => removeParentDraft(present, draft))}
          />
        </View>
        <View ref={choice}>
          <ChoiceField
            value={{relationship, otherText: draft.otherRelationship}}
            onChange={choose}
            others={form.parentDrafts.filter(other => other !== draft)}
            error={useFieldError(`parents.${index}.relationship`).error}
          />
        </View>
        {relationship ? (
          <>
            <SegmentedChoice
              label={title}
              options={[
                {value: false, label: t('Create new')},
                {value: true, label: t('Link existing')},
              ]}
              value={linksExisting}
              onChange={isKnown =>
                edit({linksExisting: isKnown, ...(isKnown ? {} : {chosenParent: undefined})})
              }
            />
            {linksExisting ? (
              <KnownParent draft={draft} index={index} />
            ) : (
              <NewParent draft={draft} index={index} />
            )}
            <CheckRow
              title={t('Primary Contact')}
              label={`${t('Primary Contact')}: ${title}`}
              value={is_primary}
              onChange={isFirst => edit({is_primary: isFirst})}
            />
          </>
        ) : (
          <Note text={t('parentRel.chooseFirst')} />
        )}
      </View>
    </RowName>
  )
}

function KnownParent({draft, index}: EntryProps) {
  const {change} = useUserForm()
  const {error} = useFieldError(`parents.${index}.parent_user_id`)
  return (
    <KnownParentField
      parent={draft.chosenParent}
      onPick={parent => change(present => changeParentDraft(present, draft, {chosenParent: parent}))}
      keepsName={isRecordNameRelationship(draft.relationship)}
      error={error}
    />
  )
}

function NewParent({draft, index}: EntryProps) {
  const {t} = useTexts()
  const [hadSignIn] = useState(draft.email !== '' || draft.password !== '')
  const [isOpened, setIsOpened] = useState(false)
  const at = `parents.${index}`
  const isWrong = useErrorsAt(`${at}.email`, `${at}.password`) !== undefined
  return (
    <>
      <ParentNameFields draft={draft} index={index} />
      <DraftField draft={draft} index={index} name="phone" label={t('Phone number')} isRequired />
      {hadSignIn || isOpened || isWrong ? (
        <>
          <DraftField draft={draft} index={index} name="email" label={t('Email')} autoFocus={isOpened} />
          <DraftField draft={draft} index={index} name="password" label={t('Password')} />
        </>
      ) : (
        <Button
          look="plain"
          isFlush
          icon={plusIcon}
          label={t('Add email & password')}
          onPress={() => setIsOpened(true)}
        />
      )}
    </>
  )
}

interface DraftFieldProps extends EntryProps {
  name: 'phone' | 'email' | 'password'
  label: string
  isRequired?: boolean
  autoFocus?: boolean
}

function DraftField({draft, index, name, ...field}: DraftFieldProps) {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  const {error, ref} = useFieldError(`parents.${index}.${name}`)
  const isShared = name === 'phone' && sharesPhone(form, draft)
  const typed = {
    ...field,
    enterKeyHint: 'next' as const,
    ref,
    error: isShared ? t('parentRel.samePhone') : error,
    value: draft[name],
    onChange: (text: string) => change(present => changeParentDraft(present, draft, {[name]: text})),
  }
  if (name === 'phone') return <PhoneField {...typed} />
  if (name === 'password') return <PasswordField {...typed} icon={lockIcon} />
  return (
    <TextField
      {...typed}
      icon={envelopeSimpleIcon}
      inputMode="email"
      autoCapitalize="none"
      autoComplete="off"
    />
  )
}

/** A father's or mother's name is that of the student's record; here it is typed only where that has none yet. */
function ParentNameFields({draft, index}: EntryProps) {
  const {t} = useTexts()
  const {form, change} = useUserForm()
  const {relationship, isNameFromRecord} = draft
  const {first_name, last_name} = parentNameOf(form, draft)
  const first = useFieldError(`parents.${index}.first_name`)
  const last = useFieldError(`parents.${index}.last_name`)
  const rename = (name: Partial<{first_name: string; last_name: string}>) =>
    change(present => changeParentName(present, draft, name))
  if (isNameFromRecord) {
    return (
      <View>
        <Text weight="medium">{`${first_name} ${last_name}`.trim()}</Text>
        <Note text={t('parentRel.nameFromRecord')} />
      </View>
    )
  }
  const [firstLabel, lastLabel] = parentNameLabels(relationship)
  return (
    <>
      <View style={columns.medium}>
        <View style={{flex: 1}}>
          <TextField
            {...first}
            enterKeyHint="next"
            label={t(firstLabel)}
            isRequired
            value={first_name}
            onChange={text => rename({first_name: text})}
          />
        </View>
        <View style={{flex: 1}}>
          <TextField
            {...last}
            enterKeyHint="next"
            label={t(lastLabel)}
            isDisabled={relationship === 'Father'}
            value={last_name}
            onChange={text => rename({last_name: text})}
          />
        </View>
      </View>
      {isRecordNameRelationship(relationship) ? <Note text={t('parentRel.nameSavedToRecord')} /> : null}
      {relationship === 'Father' ? <Note text={t('parentRel.fatherLastFromStudent')} /> : null}
    </>
  )
}
