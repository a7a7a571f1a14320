/*
 * Shows the parents' modules as a list that a supervisor can rearrange. The page owns no state: it
 * loads the cubit, and the list draws from it and passes each move back to its reorder method.
 */
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {ParentHomeModulesCubit} from '#/features/parent-home/ParentHomeModulesCubit'
import {nameOfModule, ParentModuleRow} from '#/features/parent-home/ParentModuleRow'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useLoad} from '#/state/useHolder'

/** Arranges the home that parents see in their program. */
export function ParentHomeModulesPage() {
  // Kept whole besides t, because nameOfModule needs the texts themselves to name a module that
  // the list refers to.
  const texts = useTexts()
  const {t} = texts
  const home = useHolder(ParentHomeModulesCubit)
  useFeedback(home)
  useLoad(() => home.loadModules())
  return (
    <Screen title={t('settings.parentModules.title')}>
      <HolderList
        holder={home}
        part="modules"
        alongside={['arabicTexts']}
        keyOf={module => module.key}
        nameOf={module => nameOfModule(module, texts)}
        empty="settings.parentModules.title"
        header={<Text tone="muted">{t('settings.parentModules.desc')}</Text>}
        row={(module, handle) => <ParentModuleRow module={module} handle={handle} />}
        onMove={(from, to) => home.reorder(from, to)}
      />
    </Screen>
  )
}
