import {FieldProblem} from '#/components/FieldProblem'
import {NavigationTile} from '#/components/NavigationTile'
import {Text} from '#/components/Text'
import {magnifyingGlassIcon} from '#/icons/magnifyingGlassIcon'
import {type SchoolUserRecord, staffDisplayName} from '#/school/users/records'
import {showParentSearchPicker} from '#/school/users/showParentSearchPicker'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

interface KnownParentFieldProps {
  parent: SchoolUserRecord | undefined
  onPick: (parent: SchoolUserRecord) => void
  /** The student's record has the parent's name, which does not change the account's. */
  keepsName: boolean
  error: string | undefined
}

/** Finds a parent among the school's accounts. */
export function KnownParentField({parent, onPick, keepsName, error}: KnownParentFieldProps) {
  const {t} = useTexts()
  const page = usePage()
  const pick = async () => {
    const picked = await showParentSearchPicker(page)
    if (picked) onPick(picked)
  }
  return (
    <>
      <NavigationTile
        icon={magnifyingGlassIcon}
        title={parent ? staffDisplayName(parent) : t('Search parents...')}
        isChosen={!!parent}
        onPress={pick}
      />
      <FieldProblem text={error} />
      {keepsName ? (
        <Text variant="caption" tone="muted">
          {t('parentRel.existingKeepsName')}
        </Text>
      ) : null}
    </>
  )
}
