import {type ReactNode, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {ReorderableList} from '#/components/ReorderableList'
import {SkeletonList} from '#/components/SkeletonList'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {DescriptiveScalesBloc} from '#/features/scales/DescriptiveScalesBloc'
import {openLevelForm} from '#/features/scales/openLevelForm'
import {listNumbersIcon} from '#/icons/listNumbersIcon'
import {plusIcon} from '#/icons/plusIcon'
import {tagIcon} from '#/icons/tagIcon'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import type {DescriptiveScaleLevelItem, DescriptiveScaleTemplateItem} from '#/school/scales/records'
import {hasPermission} from '#/session/permissions'
import {useLeavePage} from '#/session/useLeavePage'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

type Template = DescriptiveScaleTemplateItem

/** A scale's name and its levels; a new one gets its name first. */
export function DescriptiveScaleEditorScreen({extra: template}: ScreenProps<Template | undefined>) {
  const {t} = useTexts()
  const scales = useHolder(DescriptiveScalesBloc)
  const leave = useLeavePage()
  const mayUpdate = hasPermission(useSession(), template ? 'ASSESSMENT_UPDATE' : 'ASSESSMENT_CREATE')
  const [savedName, setSavedName] = useState(template?.name ?? '')
  const form = useForm(
    ['scale-save', template?.id],
    {name: savedName},
    {isNew: !template, list: () => scales.listDescriptiveScales(), describe: ({name}) => [name]},
  )
  useFeedback(scales)

  async function save() {
    const name = form.fields.name.trim()
    if (!name) return showFieldRequiredWarning(t('Scale Name'))
    if (!template) await form.add(() => scales.createDescriptiveScaleTemplate(name))
    else if (form.changes) await scales.renameDescriptiveScaleTemplate(template.id, name)
    showAppSnackbar(t('scales.saved'), 'success')
    setSavedName(name)
    form.settle()
    if (!template) leave()
  }
  return (
    <FormScreen
      form={form}
      title={savedName || t('Descriptive Scales')}
      onSave={save}
      isReadOnly={!mayUpdate}
    >
      <TextField
        isRequired
        label={t('Scale Name')}
        icon={tagIcon}
        value={form.fields.name}
        onChange={name => form.change({name})}
        isDisabled={!mayUpdate}
        autoFocus={!template}
      />
      {template ? <Levels templateId={template.id} /> : null}
    </FormScreen>
  )
}

function Levels({templateId}: {templateId: string}) {
  const {t} = useTexts()
  const page = usePage()
  const scales = useHolder(DescriptiveScalesBloc)
  const {levels} = useHolderState(scales)
  const {status, error, reload} = useLoads(scales, 'levels')
  const isThere = useHolderState(scales, () => scales.has('levels'))
  const session = useSession()
  const mayAdd = hasPermission(session, 'ASSESSMENT_CREATE')
  useLoad(() => scales.loadDescriptiveScaleLevels(templateId), [templateId])
  if (!isThere) {
    return status === 'failure' ? (
      <ErrorView error={error} onRetry={reload} />
    ) : (
      <SkeletonList count={3} itemHeight={64} />
    )
  }
  return (
    <>
      {levels.length === 0 ? <EmptyListView icon={listNumbersIcon} message={t('scales.noLevels')} /> : null}
      <ReorderableList
        items={levels}
        nameOf={level => level.label}
        row={(level, handle) => <ScaleLevelRow level={level} handle={handle} />}
        onMove={
          hasPermission(session, 'ASSESSMENT_UPDATE') &&
          ((from, to) => scales.reorderDescriptiveScaleLevels(from, to))
        }
      />
      {mayAdd ? (
        <Button
          isWide
          look="tinted"
          height={52}
          icon={plusIcon}
          label={t('Add Level')}
          onPress={() => openLevelForm(page, {templateId})}
        />
      ) : null}
    </>
  )
}

function ScaleLevelRow({level, handle}: {level: DescriptiveScaleLevelItem; handle: ReactNode}) {
  const {id, label, order, color, numeric_equivalent: score, is_passing, template_id: templateId} = level
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const scales = useHolder(DescriptiveScalesBloc)
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: label,
      message: t('Are you sure you want to delete this level?'),
    })
    if (isSure) void scales.deleteDescriptiveScaleLevel(id)
  }
  return (
    <SurfaceCard padding={space.small} style={beside.small}>
      {handle}
      <Text weight="bold" tone="muted">
        {order}
      </Text>
      {color ? (
        <View
          style={{
            width: 24,
            height: 24,
            borderRadius: corners.medium,
            backgroundColor: parseLevelColor(color),
          }}
        />
      ) : null}
      <View style={[wrapped.small, {flex: 1}]}>
        <Text weight="medium">{label}</Text>
        {score === null ? null : <Text tone="muted">{score}</Text>}
        {is_passing ? null : <StatusChip isDense label={t('Failing')} color={colors.error} />}
      </View>
      <EditDeleteMenu
        onEdit={
          hasPermission(session, 'ASSESSMENT_UPDATE') && (() => openLevelForm(page, {templateId, level}))
        }
        onDelete={hasPermission(session, 'ASSESSMENT_DELETE') && remove}
      />
    </SurfaceCard>
  )
}
