import {View} from 'react-native'
import {StatusChip} from '#/components/StatusChip'
import {relationshipLabel} from '#/school/students/parentRelationship'
import type {ParentLink} from '#/school/students/records'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface ParentLinkChipsProps {
  link: Pick<ParentLink, 'relationship' | 'is_primary'>
  /** The account is no longer in use. */
  isDeactivated?: boolean
  isCentered?: boolean
}

/** A parent's relationship to the student, and whether the school calls this one first. */
export function ParentLinkChips({link, isDeactivated = false, isCentered = false}: ParentLinkChipsProps) {
  const texts = useTexts()
  const colors = useColors()
  const relationship = relationshipLabel(link.relationship, texts)
  if (!relationship && !link.is_primary && !isDeactivated) return null
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        justifyContent: isCentered ? 'center' : 'flex-start',
        columnGap: space.small,
        rowGap: space.tiny,
      }}
    >
      {relationship ? <StatusChip isDense label={relationship} color={colors.brand} /> : null}
      {link.is_primary ? (
        <StatusChip isDense label={texts.t('Primary Contact')} color={colors.success} />
      ) : null}
      {isDeactivated ? (
        <StatusChip isDense label={texts.t('account.deleted.pill')} color={colors.error} />
      ) : null}
    </View>
  )
}
