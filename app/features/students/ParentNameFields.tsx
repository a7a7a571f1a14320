import {InfoRow} from '#/components/InfoRow'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import type {FieldErrors} from '#/components/useFieldErrors'
import {userIcon} from '#/icons/userIcon'
import {
  isRecordNameRelationship,
  type ParentRelationship,
  parentNameLabels,
} from '#/school/students/parentRelationship'
import {useTexts} from '#/shell/texts/useTexts'

export interface PersonName {
  readonly first_name: string
  readonly last_name: string
}

interface ParentNameFieldsProps {
  relationship: ParentRelationship | undefined
  /** The names in the student's record, which cannot be changed here. */
  recorded: Partial<PersonName>
  typed: PersonName
  onChange: (name: PersonName) => void
  errors: FieldErrors
}

/** A parent's name. A father's or mother's is the one in the student's record. */
export function ParentNameFields({relationship, recorded, typed, onChange, errors}: ParentNameFieldsProps) {
  const {t} = useTexts()
  const isInRecord = isRecordNameRelationship(relationship)
  const [first, last] = parentNameLabels(relationship)
  return (
    <>
      {recorded.first_name === undefined ? (
        <TextField
          label={t(first)}
          isRequired
          icon={userIcon}
          value={typed.first_name}
          onChange={first_name => onChange({...typed, first_name})}
          error={errors.first_name}
          enterKeyHint="next"
        />
      ) : (
        <InfoRow icon={userIcon} label={t(first)} value={recorded.first_name} />
      )}
      {recorded.last_name === undefined ? (
        <TextField
          label={t(last)}
          icon={userIcon}
          value={typed.last_name}
          onChange={last_name => onChange({...typed, last_name})}
          error={errors.last_name}
          enterKeyHint="next"
        />
      ) : (
        <InfoRow icon={userIcon} label={t(last)} value={recorded.last_name} />
      )}
      {isInRecord ? (
        <Text variant="caption" tone="muted">
          {t(recorded.first_name === undefined ? 'parentRel.nameSavedToRecord' : 'parentRel.nameFromRecord')}
        </Text>
      ) : null}
      {recorded.first_name === undefined && recorded.last_name ? (
        <Text variant="caption" tone="muted">
          {t('parentRel.fatherLastFromStudent')}
        </Text>
      ) : null}
    </>
  )
}
