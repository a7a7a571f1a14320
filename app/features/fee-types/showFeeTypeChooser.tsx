import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {formatAmount} from '#/components/format/formatAmount'
import {NavigationTile} from '#/components/NavigationTile'
import {RowText} from '#/components/RowText'
import {Spinner} from '#/components/Spinner'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {gradeIn, type StudentEnrollmentInfo} from '#/features/enrollments/records'
import {FeeKindBadge} from '#/features/fee-types/FeeKindBadge'
import {FeeYearChip} from '#/features/fee-types/FeeYearChip'
import {feeGroupsOf} from '#/features/fee-types/feeGroupsOf'
import {feesForYear, type TuitionTemplateInfo} from '#/features/fee-types/feeTypes'
import {TuitionTemplatesBloc} from '#/features/fee-types/TuitionTemplatesBloc'
import {slidersHorizontalIcon} from '#/icons/slidersHorizontalIcon'
import {tagIcon} from '#/icons/tagIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Without a fee type, a plan with an amount of its own. */
interface FeeTypeChoice {
  readonly feeType?: TuitionTemplateInfo
  /** The student's enrollments in the year. */
  readonly enrollments: readonly StudentEnrollmentInfo[]
}

interface Wanted {
  /** The year of the payment. */
  yearId: string | undefined
  /** The fee of the student's own grade comes first, and fees that the student already has are not offered. */
  student: {readonly id: string | undefined; readonly name: string | undefined} | undefined
}

/** Lets the user choose a student's fee; undefined when the sheet is left. */
export const showFeeTypeChooser = (page: PageScope, wanted: Wanted): Promise<FeeTypeChoice | undefined> =>
  openSheet<FeeTypeChoice>(page, close => <FeeTypeChooserSheet {...wanted} onPick={close} />)

interface FeeTypeChooserSheetProps extends Wanted {
  onPick: (choice: FeeTypeChoice) => void
}

function FeeTypeChooserSheet({yearId, student, onPick}: FeeTypeChooserSheetProps) {
  const {t} = useTexts()
  const holder = useOwnHolder(() => new TuitionTemplatesBloc())
  const {templates, payer} = useHolderState(holder)
  const ofStudent = student?.id && yearId ? (['payer'] as const) : []
  const {status, error, reload} = useLoads(holder, 'templates', ...ofStudent)
  useLoad(() => {
    void holder.loadTemplates({is_active: true})
    if (student?.id && yearId) void holder.loadPayer(student.id, yearId)
  })
  const mayAdd = hasPermission(useSession(), 'TUITION_MANAGE')
  const addFirst = async () => {
    await service(Router).push('/supervisor/tuition-templates/form')
    void reload()
  }
  const {takenIds = [], enrollments = []} = payer ?? {}
  const offered = feesForYear(templates, yearId).filter(({id}) => !takenIds.includes(id))
  const gradeId = gradeIn(enrollments)?.id
  const ownFirst = [true, false].flatMap(isOwn => offered.filter(fee => (fee.grade_id === gradeId) === isOwn))
  const content = () => {
    if (status === 'failure') return <ErrorView error={error} onRetry={reload} />
    if (status === 'loading') return <Spinner size={32} />
    if (offered.length === 0) {
      return (
        <EmptyListView
          icon={tagIcon}
          message={t('No fee types yet')}
          actionLabel={t('Add a fee type')}
          onAction={mayAdd && templates.length === 0 ? () => void addFirst() : undefined}
        />
      )
    }
    return feeGroupsOf(ownFirst).map(({kind, title, feeTypes}) => (
      <FeeTypeGroup
        key={kind}
        title={t(title)}
        feeTypes={feeTypes}
        yearId={yearId}
        onPick={feeType => onPick({feeType, enrollments})}
      />
    ))
  }
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <View style={stacked.tiny}>
        <Text role="heading" variant="title">
          {t('Choose a fee type')}
        </Text>
        {student?.name ? <Text weight="bold">{student.name}</Text> : null}
      </View>
      <SheetScroll isLast={false} contentContainerStyle={{minHeight: 200, gap: space.large}}>
        {content()}
      </SheetScroll>
      <NavigationTile
        icon={slidersHorizontalIcon}
        title={t('Custom plan')}
        isChosen
        onPress={() => onPick({enrollments})}
      />
    </View>
  )
}

interface FeeTypeGroupProps {
  title: string
  feeTypes: readonly TuitionTemplateInfo[]
  yearId: string | undefined
  onPick: (feeType: TuitionTemplateInfo) => void
}

function FeeTypeGroup({title, feeTypes, yearId, onPick}: FeeTypeGroupProps) {
  const texts = useTexts()
  return (
    <View style={stacked.small}>
      <Text role="heading" weight="bold">
        {title}
      </Text>
      {feeTypes.map(feeType => (
        <SurfaceCard key={feeType.id} padding={space.medium} onPress={() => onPick(feeType)}>
          <View style={beside.medium}>
            <RowText
              gap={space.tiny}
              end={
                <Text weight="bold" tone="accent">
                  {formatAmount(feeType.total_amount, texts)}
                </Text>
              }
            >
              <Text weight="medium" numberOfLines={2}>
                {feeType.name}
              </Text>
              <View style={wrapped.tiny}>
                <FeeKindBadge fee={feeType} />
                <FeeYearChip feeType={feeType} yearId={yearId} />
              </View>
            </RowText>
          </View>
        </SurfaceCard>
      ))}
    </View>
  )
}
