import {View} from 'react-native'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {
  type BuiltInPostType,
  builtInPostTypeOrder,
  builtInPostTypes,
} from '#/features/post-types/builtInPostTypes'
import {
  type PostTypeSetting,
  PostTypeSettingsBloc,
  settingOf,
} from '#/features/post-types/PostTypeSettingsBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useLoad} from '#/state/useHolder'

/** The types of announcement that the staff may write, and who of them. */
export function PostTypeSettingsScreen() {
  const {t} = useTexts()
  const types = useHolder(PostTypeSettingsBloc)
  useLoad(() => types.loadSettings())
  return (
    <Screen title={t('postType.settings.title')}>
      <HolderList
        holder={types}
        part="settings"
        select={settings => builtInPostTypeOrder.map(type => settingOf(settings, type))}
        keyOf={({type}) => type}
        empty="postType.settings.title"
        header={
          <View style={{gap: space.small, paddingBottom: space.small}}>
            <Text tone="muted">{t('postType.settings.subtitle')}</Text>
            <Text variant="caption" tone="muted">
              {t('postType.audience.ladder')}
            </Text>
          </View>
        }
        row={setting => <PostTypeSettingCard setting={setting} />}
      />
    </Screen>
  )
}

function PostTypeSettingCard({setting}: {setting: PostTypeSetting}) {
  const {t} = useTexts()
  const types = useHolder(PostTypeSettingsBloc)
  const type = setting.type as BuiltInPostType
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.medium}>
        <SwitchRow
          icon={builtInPostTypes[type].icon}
          title={t(builtInPostTypes[type].label)}
          value={setting.enabled}
          onChange={enabled => types.setEnabled(type, enabled)}
        />
        {setting.enabled ? <PostTypeAudienceChoice setting={setting} /> : null}
      </View>
    </SurfaceCard>
  )
}

const audiences = {
  ALL: ['postType.audience.all', 'postType.audience.all.desc'],
  SUPERVISORS: ['postType.audience.supervisors', 'postType.audience.supervisors.desc'],
  GENERAL_SUPERVISORS: ['postType.audience.general', 'postType.audience.general.desc'],
} as const
type Audience = keyof typeof audiences

function PostTypeAudienceChoice({setting: {type, audience}}: {setting: PostTypeSetting}) {
  const {t} = useTexts()
  const types = useHolder(PostTypeSettingsBloc)
  const [, description] = audiences[audience as Audience] ?? audiences.ALL
  return (
    <View style={stacked.small}>
      <SegmentedChoice
        label={t('postType.audience.label')}
        options={(Object.keys(audiences) as Audience[]).map(value => ({
          value,
          label: t(audiences[value][0]),
        }))}
        value={audience as Audience}
        onChange={chosen => chosen !== audience && types.setAudience(type as BuiltInPostType, chosen)}
      />
      <Text variant="caption" tone="muted">
        {t(description)}
      </Text>
    </View>
  )
}
