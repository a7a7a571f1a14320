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
}

interface Wanted {
  /** The year that is paid for. */
  yearId: string | undefined
  /** What this student has already is not offered. */
  studentId: string | undefined
}

/** Lets the user say what a student will pay for; undefined when the sheet is left. */
export const showFeeTypeChooser = (page: PageScope, wanted: Wanted): Promise<FeeTypeChoice | undefined> =>
  openSheet<FeeTypeChoice>(page, close => <FeeTypeChooserSheet {...wanted} onPick={close} />)

interface FeeTypeChooserSheetProps extends Wanted {
  onPick: (choice: FeeTypeChoice) => void
}

function FeeTypeChooserSheet({yearId, studentId, onPick}: FeeTypeChooserSheetProps) {
  const {t} = useTexts()
  const holder = useOwnHolder(() => new TuitionTemplatesBloc())
  const {templates, taken} = useHolderState(holder)
  const ofStudent = studentId && yearId ? (['taken'] as const) : []
  const {status, error, reload} = useLoads(holder, 'templates', ...ofStudent)
  useLoad(() => {
    void holder.loadTemplates({is_active: true})
    if (studentId && yearId) void holder.loadTaken(studentId, yearId)
  })
  const mayAdd = hasPermission(useSession(), 'TUITION_MANAGE')
  const addFirst = async () => {
    await service(Router).push('/supervisor/tuition-templates/form')
    void reload()
  }
  const offered = feesForYear(templates, yearId).filter(({id}) => !taken.includes(id))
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
    return feeGroupsOf(offered).map(({kind, title, feeTypes}) => (
      <FeeTypeGroup
        key={kind}
        title={t(title)}
        feeTypes={feeTypes}
        yearId={yearId}
        onPick={feeType => onPick({feeType})}
      />
    ))
  }
  return (
    <View style={{flexShrink: 1, gap: space.medium}}>
      <Text role="heading" variant="title">
        {t('Choose a fee type')}
      </Text>
      <SheetScroll isLast={false} contentContainerStyle={{minHeight: 200, gap: space.large}}>
        {content()}
      </SheetScroll>
      <NavigationTile
        icon={slidersHorizontalIcon}
        title={t('Custom plan')}
        isChosen
        onPress={() => onPick({})}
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
