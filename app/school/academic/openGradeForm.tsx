import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {moneyIcon} from '#/icons/moneyIcon'
import {tagIcon} from '#/icons/tagIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import type {GradeOption} from '#/school/academic/records'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {type PageScope, useHolder, useHolderState} from '#/state/useHolder'

/** Adds a grade, or renames the given one. */
export const openGradeForm = (page: PageScope, grade?: GradeOption): Promise<unknown> =>
  openSheet(page, close => <GradeFormSheet grade={grade} onClose={close} />)

function GradeFormSheet({grade, onClose}: {grade: GradeOption | undefined; onClose: () => void}) {
  const {t} = useTexts()
  const structure = useHolder(AcademicStructureBloc)
  const {schoolManagementEnabled} = useSession()
  const {grades} = useHolderState(structure)
  const form = useForm(
    ['grade-save', grade?.id],
    {name: grade?.name ?? '', amount: ''},
    {isNew: !grade, shown: grades, list: () => structure.listGrades(), describe: ({name}) => [name]},
  )
  const {name, amount} = form.fields

  async function save() {
    const trimmed = name.trim()
    if (!trimmed) return showFieldRequiredWarning(t('Grade'))
    if (grade && form.changes) await structure.updateGrade({id: grade.id, name: trimmed})
    if (!grade)
      await form.add(() =>
        structure.createGrade({name: trimmed, default_payment_amount: parseDecimalInput(amount)}),
      )
    onClose()
  }

  return (
    <FormSheet form={form} title={t(grade ? 'Edit Grade' : 'Add Grade')} onSave={save} onCancel={onClose}>
      <TextField
        isRequired
        label={t('Grade')}
        icon={graduationCapIcon}
        value={name}
        onChange={name => form.change({name})}
        autoFocus
      />
      {!schoolManagementEnabled ? null : grade ? (
        <Fee grade={grade} onLeave={onClose} />
      ) : (
        <View style={stacked.tight}>
          <NumberField
            isSum
            label={t('Default tuition amount')}
            icon={moneyIcon}
            value={amount}
            onChange={amount => form.change({amount})}
          />
          <Text variant="caption" tone="muted">
            {t('Used to auto-create tuition plans when students enroll')}
          </Text>
        </View>
      )}
    </FormSheet>
  )
}

/** An existing grade's fee is changed among the school's fee types. */
function Fee({grade, onLeave}: {grade: GradeOption; onLeave: () => void}) {
  const {t} = useTexts()
  const fee = grade.default_payment_amount
  const amount = fee === null ? '—' : `${fee} ${t('currency.symbol')}`
  const openFeeTypes = () => {
    onLeave()
    service(Router).push('/supervisor/tuition-templates')
  }
  return (
    <View style={{alignItems: 'flex-start', gap: space.tiny}}>
      <Text tone="muted">{t('Default fee: {amount}', {amount})}</Text>
      <Button look="plain" isFlush icon={tagIcon} label={t('Manage fee types')} onPress={openFeeTypes} />
    </View>
  )
}
