import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useProgramReturn} from '#/components/useProgramReturn'
import {DescriptiveScalesBloc} from '#/features/scales/DescriptiveScalesBloc'
import {plusIcon} from '#/icons/plusIcon'
import {smileyIcon} from '#/icons/smileyIcon'
import type {DescriptiveScaleTemplateItem} from '#/school/scales/records'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useLoad, usePage} from '#/state/useHolder'

/** The school's scales of words for subjects that are not marked in numbers. */
export function DescriptiveScalesScreen() {
  const {t} = useTexts()
  const scales = useHolder(DescriptiveScalesBloc)
  const mayAdd = hasPermission(useSession(), 'ASSESSMENT_CREATE')
  useFeedback(scales)
  useLoad(() => scales.loadDescriptiveScales())
  useProgramReturn(() => void scales.reload('templates'))
  const add = () => void service(Router).push('/supervisor/descriptive-scales/create')
  return (
    <Screen
      title={t('Descriptive Scales')}
      action={mayAdd && <Button icon={plusIcon} label={t('scales.add')} onPress={add} />}
    >
      <HolderList
        holder={scales}
        part="templates"
        empty={{icon: smileyIcon, message: t('No descriptive scale templates')}}
        row={template => <TemplateCard template={template} />}
      />
    </Screen>
  )
}

function TemplateCard({template}: {template: DescriptiveScaleTemplateItem}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const scales = useHolder(DescriptiveScalesBloc)
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: template.name,
      message: t('Are you sure you want to delete this template?'),
    })
    if (isSure) void scales.deleteDescriptiveScaleTemplate(template.id)
  }
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => void service(Router).push('/supervisor/descriptive-scales/edit', template)}
      trailing={
        <EditDeleteMenu
          editLabel={t('Rename')}
          onEdit={hasPermission(session, 'ASSESSMENT_UPDATE') && (() => void openRenameSheet(page, template))}
          onDelete={hasPermission(session, 'ASSESSMENT_DELETE') && remove}
        />
      }
    >
      <View style={beside.medium}>
        <IconTile icon={smileyIcon} color={colors.brand} />
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="medium">{template.name}</Text>
          {template.is_default ? <StatusChip isDense label={t('Default')} color={colors.brand} /> : null}
        </View>
      </View>
    </SurfaceCard>
  )
}

const openRenameSheet = (page: PageScope, template: DescriptiveScaleTemplateItem): Promise<unknown> =>
  openSheet(page, close => <RenameSheet template={template} onClose={close} />)

interface RenameSheetProps {
  template: DescriptiveScaleTemplateItem
  onClose: () => void
}

function RenameSheet({template: {id, name: before}, onClose}: RenameSheetProps) {
  const {t} = useTexts()
  const scales = useHolder(DescriptiveScalesBloc)
  const form = useForm(['scale-rename', id], {name: before})
  async function save() {
    const name = form.changes?.name
    if (name) await scales.renameDescriptiveScaleTemplate(id, name)
    onClose()
  }
  return (
    <FormSheet form={form} title={t('Rename')} onSave={save} onCancel={onClose}>
      <TextField
        label={t('Name')}
        value={form.fields.name}
        onChange={name => form.change({name})}
        autoFocus
      />
    </FormSheet>
  )
}
