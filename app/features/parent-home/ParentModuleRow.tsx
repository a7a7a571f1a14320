import type {ReactNode} from 'react'
import {View} from 'react-native'
import {openSheet} from '#/components/floating/openSheet'
import {listText} from '#/components/format/listText'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Switch} from '#/components/Switch'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {ModuleIconPreview} from '#/features/parent-home/ModuleIconPreview'
import {moduleIconKey, moduleLabelKey} from '#/features/parent-home/moduleIcons'
import {ParentHomeModulesCubit} from '#/features/parent-home/ParentHomeModulesCubit'
import type {ParentHomeModule} from '#/features/parent-home/ParentHomeModulesRepository'
import {ParentModuleEditSheet} from '#/features/parent-home/ParentModuleEditSheet'
import {schoolNotificationEventLabel} from '#/school/notifications/schoolNotificationEventLabel'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {faded, space} from '#/shell/theme/measures'
import {useHolder, usePage} from '#/state/useHolder'

export function nameOfModule({key, kind, label}: ParentHomeModule, {word, language}: Texts): string {
  if (label) return localizedTextFor(label, language)
  return kind === 'CUSTOM_POST_TYPE' ? key : word(moduleLabelKey(key))
}

/** One module of the parents' home: its name there, and whether it is shown. */
export function ParentModuleRow({module, handle}: {module: ParentHomeModule; handle: ReactNode}) {
  const texts = useTexts()
  const {t, word} = texts
  const page = usePage()
  const home = useHolder(ParentHomeModulesCubit)
  const isLarge = useIsTextLarge()
  const {key, label, visible} = module
  const isBuiltIn = module.kind !== 'CUSTOM_POST_TYPE'
  const usualName = isBuiltIn ? word(moduleLabelKey(key)) : undefined
  const name = nameOfModule(module, texts)
  const silenced = listText(
    module.event_keys.map(event => schoolNotificationEventLabel(event, texts)),
    texts,
  )
  const notes = [
    !isBuiltIn && t('settings.parentModules.customTypeRow'),
    usualName && label && t('settings.parentModules.defaultName', {name: usualName}),
    silenced && t('settings.parentModules.autoDisableNote', {labels: silenced}),
  ].filter((note): note is string => Boolean(note))
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => openSheet(page, close => <ParentModuleEditSheet module={module} onClose={close} />)}
      trailing={
        <>
          <Switch label={name} value={visible} onChange={isOn => home.setVisible(key, isOn)} />
          {handle}
        </>
      }
    >
      <View style={beside.medium}>
        {/* Large names need its room. */}
        {isLarge ? null : (
          <View style={{opacity: visible ? 1 : faded}}>
            <ModuleIconPreview
              size={44}
              fileId={module.icon_file_id}
              iconKey={module.icon_key}
              fallbackKey={isBuiltIn ? moduleIconKey(key) : 'preset_note'}
            />
          </View>
        )}
        <View style={{flex: 1, gap: space.hair}}>
          <Text weight="medium" tone={visible ? 'text' : 'muted'} numberOfLines={2}>
            {name}
          </Text>
          {notes.map(note => (
            <Text key={note} variant="caption" tone="muted">
              {note}
            </Text>
          ))}
        </View>
      </View>
    </SurfaceCard>
  )
}
