/*
 * Opens a sheet in which an assessment is created, edited or turned into a recurring one. The
 * fields live in `useForm` as typed text; `readForm` turns them into values or names the first
 * problem, and only values reach `useSaveAssessment`. Categories, levels and existing weights come
 * from the AssessmentSetupBloc, whose state the smaller components read directly. The subject must
 * already be in that bloc, because the form does not load it but takes the way of marking and the
 * terms from it.
 */
import {View} from 'react-native'
import {EmptyStateView} from '#/components/EmptyStateView'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {formatScore} from '#/components/format/formatScore'
import {isolatedText} from '#/components/format/isolatedText'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {termKindLabel} from '#/components/format/termLabels'
import {Icon} from '#/components/Icon'
import {IconLine} from '#/components/IconLine'
import {NumberField} from '#/components/NumberField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SkeletonBox} from '#/components/SkeletonBox'
import {StatusChip} from '#/components/StatusChip'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import {
  type AssessmentForm,
  type AssessmentProblem,
  categoryOf,
  openedForm,
  readForm,
  weightTotal,
} from '#/features/assessments/assessmentForm'
import type {AssessmentCategory, AssessmentItem, Marked} from '#/features/assessments/records'
import {useSaveAssessment} from '#/features/assessments/useSaveAssessment'
import {examIcon} from '#/icons/examIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {listNumbersIcon} from '#/icons/listNumbersIcon'
import {percentIcon} from '#/icons/percentIcon'
import {sigmaIcon} from '#/icons/sigmaIcon'
import {starIcon} from '#/icons/starIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {warningIcon} from '#/icons/warningIcon'
import {parseLevelColor} from '#/school/scales/parseLevelColor'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {beside, columns, stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/**
 * `isConverted` goes together with a single assessment in `edited`: the fields are then filled
 * from it, but with recurrence switched on.
 */
interface AssessmentFormRequest {
  subjectId: string
  termId: string | undefined
  /** The assessment to change; without one a new one is added. */
  edited?: Marked
  /** Turns the assessment into one that recurs. */
  isConverted?: boolean
}

/**
 * The sheet's `close` becomes the form's `onClose`, which runs on cancelling and after a
 * successful save.
 */
export const openAssessmentForm = (page: PageScope, request: AssessmentFormRequest): Promise<unknown> =>
  openSheet(page, close => <AssessmentFormSheet {...request} onClose={close} />)

function AssessmentFormSheet({
  subjectId,
  termId,
  edited,
  isConverted = false,
  onClose,
}: AssessmentFormRequest & {onClose: () => void}) {
  const texts = useTexts()
  const {t} = texts
  const setup = useHolder(AssessmentSetupBloc)
  const {subject, categories, series, assessments} = useHolderState(setup)
  // A series and a single assessment are told apart by the key they are wrapped in, not by a field
  // of the item.
  const isSeries = edited !== undefined && 'series' in edited
  // Stays undefined for a new assessment; the sum of weights then leaves out none of the existing
  // ones.
  const editedId = edited && ('series' in edited ? edited.series.id : edited.single.id)
  // The first argument tells forms apart: converting an assessment has another key than editing
  // the same one, and a new assessment, having no id, goes by subject and term. A conversion
  // counts as new, although it starts from an existing assessment.
  const form = useForm(
    // The form for each term is one of its own.
    [isConverted ? 'assessment-convert' : 'assessment-save', editedId ?? `${subjectId} ${termId}`],
    openedForm(edited, isConverted),
    {
      isNew: !edited || isConverted,
      shown: [...series, ...assessments.items],
      // Fetches the kind that the form is set to at that moment: all series of the term, or the
      // first page of single assessments, which is at most 20.
      list: ({isRecurring}) => setup.listAssessments(subjectId, termId, isRecurring),
      describe: ({name, assessment_category: category, max_score}) => [
        name,
        category.name,
        `${t('Max Score')}: ${formatScore(max_score)}`,
      ],
    },
  )
  const {fields, change} = form
  const {isRecurring} = fields
  const saveAssessment = useSaveAssessment(edited, form.add)
  // Loads the categories, the levels and all weights of the term. The bloc looks up the scale in
  // the subject it holds when this runs, so without a subject there the levels come back empty.
  useLoad(() => setup.loadAssessmentFormPrereqs(subjectId, termId))

  const terms = subject?.terms ?? []
  // A subject that is not there yet counts as one with scores.
  const isDescriptive = subject?.grading_method === 'DESCRIPTIVE'
  // Worked out anew on each render and not written into the fields. As long as the user has picked
  // nothing, `categoryId` stays undefined and the default category, or else the first, is shown
  // and saved.
  const category = categoryOf(fields, categories)
  // Checks the fields first, then the term, and only then saves. The sheet closes solely after a
  // save that succeeded.
  const save = async () => {
    const read = readForm(fields, category, isDescriptive)
    // Only the first problem is reported; after correcting it the user may meet the next one.
    if ('problem' in read) return tellProblem(read.problem)
    // The saved assessment must belong to a term, and the request may come without one.
    if (!termId) return showAppSnackbar(t('No terms'), 'warning')
    // On a falsy result the sheet stays open with what was typed, so the user can try again.
    if (!(await saveAssessment({subjectId, termId, ...read, isRecurring, isDescriptive}))) return
    onClose()
  }
  // The form waits below that page, with all its fields.
  const addCategory = async () => {
    await service(Router).push('/supervisor/assessment-categories')
    // Fetches the categories again after the visit, so that one added there can be chosen at once.
    void setup.loadAssessmentSetup()
  }
  // Shared by the two groups of fields below, so both write to the same form.
  const parts = {form: fields, onChange: change, isSeries}
  return (
    <FormSheet
      form={form}
      title={t(edited ? 'Edit Assessment' : 'Create Assessment')}
      saveLabel={t(edited ? 'Save' : 'Create Assessment')}
      isReady={categories.length > 0}
      onSave={save}
      onCancel={onClose}
      foot={<WeightTotal weight={fields.weight} editedId={editedId} />}
    >
      {terms.length > 1 ? (
        <Text tone="muted">{termKindLabel(terms.find(({id}) => id === termId)?.semester, texts)}</Text>
      ) : null}
      <TextField
        label={t('Assessment Name')}
        icon={examIcon}
        value={fields.name}
        hint={category?.name ?? ''}
        onChange={name => change({name})}
        autoFocus={!edited}
      />
      <CategoryChoice
        selected={category}
        isRecurring={isRecurring}
        onChange={categoryId => change({categoryId})}
        onAdd={addCategory}
      />
      <RecurrenceFields {...parts} isExam={category?.is_exam === true} />
      {isDescriptive ? <Levels /> : null}
      <ScoreAndWeight {...parts} hasScore={!isDescriptive} />
      {edited && 'single' in edited ? <MarksToCountAnew assessment={edited.single} form={fields} /> : null}
      <Weights weight={fields.weight} editedId={editedId} />
    </FormSheet>
  )
}

/**
 * `onChange` takes just the fields that changed, so one input does not have to repeat the others.
 */
interface FieldsProps {
  form: AssessmentForm
  onChange: (fields: Partial<AssessmentForm>) => void
  /** A series cannot be turned back into a single assessment. */
  isSeries: boolean
}

/** Whether the assessment recurs, and how many students have their turn each time. */
function RecurrenceFields({form, onChange, isSeries, isExam}: FieldsProps & {isExam: boolean}) {
  const {t} = useTexts()
  // Being a series comes before being an exam in choosing the explanation. Either one disables the
  // switch.
  const detail = isSeries ? 'locked' : isExam ? 'examNotAllowed' : 'hint'
  return (
    <>
      <SwitchRow
        title={t('assessment.recurring.toggle')}
        detail={t(`assessment.recurring.${detail}`)}
        value={form.isRecurring}
        isDisabled={isSeries || isExam}
        onChange={isRecurring => onChange({isRecurring})}
      />
      {form.isRecurring ? (
        <View style={stacked.tight}>
          <NumberField
            label={t('assessment.recurring.rotationSize')}
            icon={usersThreeIcon}
            max={100}
            value={form.rotationSize}
            onChange={rotationSize => onChange({rotationSize})}
          />
          <Text variant="caption" tone="muted">
            {t('assessment.recurring.rotationHint')}
          </Text>
        </View>
      ) : null}
    </>
  )
}

/**
 * Without scores the maximum is not shown, and `readForm` puts 100 in its place whatever the
 * hidden field holds. The weight is asked for in both cases. For a series with scores, a note
 * about the maximum is added below.
 */
function ScoreAndWeight({form, onChange, isSeries, hasScore}: FieldsProps & {hasScore: boolean}) {
  const {t} = useTexts()
  return (
    <>
      <View style={columns.medium}>
        {hasScore ? (
          <View style={{flex: 1}}>
            <NumberField
              hasFraction
              label={t('Max Score')}
              icon={starIcon}
              value={form.maxScore}
              onChange={maxScore => onChange({maxScore})}
            />
          </View>
        ) : null}
        <View style={{flex: 1}}>
          <NumberField
            hasFraction
            label={t('Weight (%)')}
            icon={percentIcon}
            max={100}
            value={form.weight}
            onChange={weight => onChange({weight})}
          />
        </View>
      </View>
      {isSeries && hasScore ? (
        <Text variant="caption" tone="muted">
          {t('assessment.recurring.maxFutureOnly')}
        </Text>
      ) : null}
    </>
  )
}

/** Says that the form changes marks that colleagues have given as well. */
function MarksToCountAnew({assessment, form}: {assessment: AssessmentItem; form: AssessmentForm}) {
  const {t} = useTexts()
  // `count` is the number of marks already given; the warning tells the user this number.
  const {graded_count: count, section_id, max_score, weight_percent} = assessment
  // Compares parsed numbers rather than text, so 12.5 typed in Arabic digits still counts as
  // unchanged. An emptied field parses to undefined and so counts as a change.
  const isSame =
    parseDecimalInput(form.maxScore) === max_score && parseDecimalInput(form.weight) === weight_percent
  // The warning needs a changed maximum or weight, an assessment that is not tied to one section,
  // and at least one mark. With 20 marks and a weight going from 30 to 40 it appears; putting 30
  // back makes it vanish.
  return isSame || section_id || count === 0 ? null : (
    <Text variant="label" weight="regular" tone="warning" role="status">
      {t('assessment.marksCountAnew', {count})}
    </Text>
  )
}

/**
 * Runs from the save handler and not during rendering, where hooks such as `useTexts` cannot be
 * called, hence `translate`.
 */
function tellProblem(problem: AssessmentProblem): void {
  if (problem === 'category') showAppSnackbar(translate('No assessment categories'), 'warning')
  else if (problem === 'recurringExam') {
    showAppSnackbar(translate('assessment.recurring.examNotAllowed'), 'warning')
  } else {
    // The three problems that remain each belong to an input, so the warning can name its label.
    // The index is typed by what is left of `AssessmentProblem`: a new problem without an entry
    // here does not compile.
    const fields = {
      maxScore: 'Max Score',
      weight: 'Weight (%)',
      rotationSize: 'assessment.recurring.rotationSize',
    } as const
    showFieldRequiredWarning(translate(fields[problem]))
  }
}

/**
 * `selected` is the category in effect, which may be the fallback and not something the user
 * picked.
 */
interface CategoryChoiceProps {
  selected: AssessmentCategory | undefined
  isRecurring: boolean
  onChange: (id: string) => void
  onAdd: () => void
}

function CategoryChoice({selected, isRecurring, onChange, onAdd}: CategoryChoiceProps) {
  const {t} = useTexts()
  const setup = useHolder(AssessmentSetupBloc)
  const {categories} = useHolderState(setup)
  // Follows the loading of the categories alone, so trouble with levels or weights does not
  // replace this choice.
  const {status, error, reload} = useLoads(setup, 'categories')
  // The states of loading matter only while there is nothing to choose from. During a later
  // reload, such as after adding a category, the present options stay on screen.
  if (categories.length === 0) {
    if (status === 'failure') return <ErrorNotice error={error} onRetry={reload} />
    if (status === 'loading') return <SkeletonBox height={48} />
    // Reached when nothing is loading and nothing failed, yet no category exists. As an assessment
    // cannot be saved without one, the user is offered the way to add it.
    return (
      <EmptyStateView
        message={t('No assessment categories')}
        actionLabel={t('Add category')}
        onAction={onAdd}
      />
    )
  }
  // While the form is set to recur, exams are left out of the options, except for one that is
  // already selected. That exception keeps the selection visible when an exam is being converted:
  // the switch is locked then, and the user has to pick another type before saving.
  return (
    <View style={stacked.tight}>
      <Text variant="label">{t('Assessment type')}</Text>
      <SegmentedChoice
        label={t('Assessment type')}
        options={categories
          .filter(category => !isRecurring || !category.is_exam || category === selected)
          .map(({id, name, is_exam}) => ({
            value: id,
            label: is_exam ? `${name} (${t('The exam')})` : name,
          }))}
        value={selected?.id ?? ''}
        onChange={onChange}
      />
    </View>
  )
}

/** The levels in which a subject without scores is marked. */
function Levels() {
  const {t} = useTexts()
  const colors = useColors()
  const setup = useHolder(AssessmentSetupBloc)
  // Filled by the form's loading of its prerequisites. A level's score is cut to a whole number
  // beside its label, so 85.7 reads as 85, and a level whose score is null shows its label alone.
  const {levels} = useHolderState(setup)
  // Used only when the list is empty: after a success it means that there are no levels, after a
  // failure a retry is offered, and otherwise a placeholder is drawn.
  const {status, error, reload} = useLoads(setup, 'levels')
  return (
    <View
      style={{
        gap: space.small,
        padding: space.large,
        borderRadius: corners.medium,
        borderWidth: 1,
        borderColor: withOpacity(colors.brand, 0.2),
        backgroundColor: withOpacity(colors.brand, 0.05),
      }}
    >
      <View style={beside.small}>
        <Icon icon={listNumbersIcon} size={18} color={colors.asText(colors.brand)} />
        <Text weight="medium">{t('Descriptive Scales')}</Text>
      </View>
      {levels.length > 0 ? (
        <View style={wrapped.small}>
          {levels.map(({id, label, color, numeric_equivalent: score}) => (
            <StatusChip
              key={id}
              label={score === null ? label : `${label} (${Math.trunc(score)})`}
              color={parseLevelColor(color, colors.brand)}
            />
          ))}
        </View>
      ) : status === 'success' ? (
        <Text tone="muted">{t('No descriptive scale templates')}</Text>
      ) : status === 'failure' ? (
        <ErrorNotice error={error} onRetry={reload} />
      ) : (
        <SkeletonBox height={26} />
      )}
    </View>
  )
}

/**
 * `weight` is the raw text of the field. It is parsed where it is needed, and text that gives no
 * number adds 0 to the sum.
 */
interface WeightsProps {
  weight: string
  /** The assessment counts as it stands in the form. */
  editedId: string | undefined
}

/**
 * Both displays of the weights take their figures from here, so the note in the form and the line
 * at its foot agree on when to warn.
 */
function useWeights({weight, editedId}: WeightsProps) {
  const colors = useColors()
  const setup = useHolder(AssessmentSetupBloc)
  const {weighed} = useHolderState(setup)
  const loads = useLoads(setup, 'weighed')
  // Beside stored weights of 30 and 40, a new assessment left at 100 gives 170 and is off; typing
  // 30 brings the total to 100.
  const {total, isOff} = weightTotal(weighed, editedId, weight)
  // Before the weights have loaded, the sum may lack the other assessments and would nearly always
  // look wrong, so no warning is given until the load has succeeded.
  const isWarning = loads.status === 'success' && isOff
  return {...loads, total, isWarning, color: isWarning ? colors.amber : colors.brand}
}

/** The sum of the subject's weights with the typed one. */
function Weights(props: WeightsProps) {
  const {t} = useTexts()
  // An explicit weight of 0 brings up the follow-up label below, whereas an empty field does not,
  // since it parses to undefined. The note on weights only informs: saving is not blocked by a
  // total other than 100.
  const {status, error, reload, isWarning, color} = useWeights(props)
  return (
    <>
      {parseDecimalInput(props.weight) === 0 ? (
        <IconLine icon={eyeIcon} variant="label" text={t('assessment.followUp.label')} />
      ) : null}
      <View
        style={{
          gap: space.tiny,
          padding: space.medium,
          borderRadius: corners.medium,
          backgroundColor: withOpacity(color, isWarning ? 0.08 : 0.05),
        }}
      >
        {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
        {isWarning ? (
          <Text variant="caption">
            {t('Weights do not total 100% — the result is still computed correctly')}
          </Text>
        ) : null}
        <Text variant="caption" tone="muted">
          {t('Subject grade = Σ(score ÷ max × weight) ÷ Σ(weights) × max grade')}
        </Text>
      </View>
    </>
  )
}

/** A new assessment begins with 100%, which is easily left so beside others. */
function WeightTotal(props: WeightsProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {status, total, isWarning, color} = useWeights(props)
  // The failure is already shown by `Weights`, together with a retry, so the foot stays empty
  // instead of repeating it. While loading, dots take the place of the number.
  if (status === 'failure') return null
  return (
    <View style={beside.small}>
      <Icon icon={isWarning ? warningIcon : sigmaIcon} size={18} color={colors.asText(color)} />
      <Text variant="label" weight="bold" color={colors.asText(color)} grow>
        {`${t('Subject weights after saving')}: ${status === 'success' ? isolatedText(`${total}%`) : '…'}`}
      </Text>
    </View>
  )
}
