import {Button} from '#/components/Button'
import {EntryCard} from '#/components/EntryCard'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {SectionHeader} from '#/components/SectionHeader'
import {Text} from '#/components/Text'
import {pickScopeChoice} from '#/features/roles/pickScopeChoice'
import {useUserForm} from '#/features/user-form/useUserForm'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {plusIcon} from '#/icons/plusIcon'
import {isSameScope} from '#/school/roles/records'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

/** The grades and sections that a new supervisor will be responsible for. */
export function NewScopesSection() {
  const {t} = useTexts()
  const page = usePage()
  const {form, change} = useUserForm()
  const {pendingScopes} = form
  const add = async () => {
    const scope = await pickScopeChoice(page)
    if (!scope) return
    if (pendingScopes.some(other => isSameScope(other, scope))) {
      return showAppSnackbar(t('roles.scope.duplicate'), 'warning')
    }
    change(({pendingScopes: present}) => ({pendingScopes: [...present, scope]}))
  }
  return (
    <SectionHeader title={t('roles.scope.title')}>
      {pendingScopes.length === 0 ? <Text tone="muted">{t('roles.scope.hint')}</Text> : null}
      {pendingScopes.map(scope => (
        <EntryCard
          key={scope.label}
          icon={scope.grade_id ? graduationCapIcon : doorIcon}
          title={scope.label}
          onRemove={() => change({pendingScopes: pendingScopes.filter(other => other !== scope)})}
        />
      ))}
      <Button isWide look="tinted" icon={plusIcon} label={t('roles.scope.add')} onPress={add} />
    </SectionHeader>
  )
}
