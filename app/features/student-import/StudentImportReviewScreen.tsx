import {useState} from 'react'
import {View} from 'react-native'
import type {StudentImportRowStatus} from '#/api/types.generated'
import {Button} from '#/components/Button'
import {showLoadingOverlay, useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {fileNameText} from '#/components/format/isolatedText'
import {HolderList} from '#/components/HolderList'
import {HolderView} from '#/components/HolderView'
import {FootButtons, PageFoot} from '#/components/PageFoot'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {StatTile} from '#/components/StatTile'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {ImportOutcome} from '#/features/student-import/ImportOutcome'
import {ImportRowCard} from '#/features/student-import/ImportRowCard'
import {importRowDisplayName, type StudentImportRecord} from '#/features/student-import/records'
import {StudentImportCubit} from '#/features/student-import/StudentImportCubit'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {fileXlsIcon} from '#/icons/fileXlsIcon'
import {sigmaIcon} from '#/icons/sigmaIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {warningIcon} from '#/icons/warningIcon'
import {YearEndedNotice} from '#/school/academic/YearEndedNotice'
import {leavePage} from '#/session/goBack'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The last step: every row of the file as the server has read it. Approving them adds the students. */
export function StudentImportReviewScreen({extra: id}: ScreenProps<string>) {
  const {t} = useTexts()
  const page = usePage()
  const holder = useHolder(StudentImportCubit)
  const {summary, saving} = useHolderState(holder)
  useLoadingOverlay(saving)
  useLoad(() => holder.loadImport(id), [id])
  const isInReview = summary?.status === 'REVIEW'
  const chooseAnother = async (file: string) => {
    const isSure = await showConfirmDialog(page, {
      title: t('import.another.title'),
      message: t('import.another.body', {file: fileNameText(file)}),
      confirmLabel: t('import.anotherFile'),
    })
    if (isSure) void service(Router).replace('/supervisor/student-import')
  }
  return (
    <Screen title={t('Review import')}>
      {isInReview ? (
        <StagedRows summary={summary} />
      ) : (
        <HolderView holder={holder} parts={['summary']}>
          {() => (summary ? <ImportOutcome summary={summary} /> : null)}
        </HolderView>
      )}
      {isInReview ? (
        <DecisionBar summary={summary} />
      ) : summary ? (
        <PageFoot>
          <FootButtons>
            {/* Reading may take long, and a server that was interrupted never ends it. */}
            {summary.status === 'APPLYING' ? (
              <Button
                isEqual
                height={52}
                look="tinted"
                label={t('import.anotherFile')}
                onPress={() => void chooseAnother(summary.file_name)}
              />
            ) : null}
            <Button isEqual height={52} label={t('Done')} onPress={leavePage} />
          </FootButtons>
        </PageFoot>
      ) : null}
    </Screen>
  )
}

function StagedRows({summary}: {summary: StudentImportRecord}) {
  const {t} = useTexts()
  const holder = useHolder(StudentImportCubit)
  const [status, setStatus] = useState<StudentImportRowStatus>()
  useLoad(() => holder.loadRows(status), [status])
  return (
    <HolderList
      holder={holder}
      part="rows"
      rowHeight={84}
      nameOf={importRowDisplayName}
      intro={
        <View style={{gap: space.medium, paddingBottom: space.medium}}>
          <YearEndedNotice />
          <Text role="heading" variant="subtitle" weight="bold" numberOfLines={1}>
            {fileNameText(summary.file_name)}
          </Text>
          <Figures summary={summary} />
          <SegmentedChoice
            label={t('Review import')}
            value={status}
            onChange={setStatus}
            options={[
              {value: undefined, label: t('All')},
              {value: 'VALID', label: t('import.status.VALID')},
              {value: 'WARNING', label: t('import.status.WARNING')},
              {value: 'ERROR', label: t('import.status.ERROR')},
            ]}
          />
        </View>
      }
      empty={{icon: fileXlsIcon, message: t('No matching rows')}}
      row={row => <ImportRowCard row={row} />}
    />
  )
}

function Figures({summary}: {summary: StudentImportRecord}) {
  const {t} = useTexts()
  const colors = useColors()
  const {valid_count, warning_count, error_count, total_rows} = summary
  return (
    <View style={stacked.small}>
      <View style={columns.small}>
        <StatTile
          value={`${valid_count}`}
          label={t('Valid rows')}
          icon={checkCircleIcon}
          color={colors.success}
        />
        <StatTile
          value={`${warning_count}`}
          label={t('Warning rows')}
          icon={warningIcon}
          color={colors.amber}
        />
      </View>
      <View style={columns.small}>
        <StatTile
          value={`${error_count}`}
          label={t('Error rows')}
          icon={warningCircleIcon}
          color={colors.error}
        />
        <StatTile value={`${total_rows}`} label={t('Total')} icon={sigmaIcon} />
      </View>
    </View>
  )
}

function DecisionBar({summary: {id, error_count, total_rows}}: {summary: StudentImportRecord}) {
  const {t} = useTexts()
  const page = usePage()
  const holder = useHolder(StudentImportCubit)
  const leave = useLeavePage()
  const askAboutKnown = (known: number) =>
    showConfirmDialog(page, {
      title: t('import.known.title'),
      message: t('import.known.body', {known, total: total_rows - error_count}),
      confirmLabel: t('Continue anyway'),
    })
  const confirm = () =>
    saveOnce('import-decide', id, async () => {
      const known = await holder.countKnown().finally(showLoadingOverlay())
      if (known > 0 && !(await askAboutKnown(known))) return
      if (await holder.confirmImport(false)) return
      const isSure = await showConfirmDialog(page, {
        title: t('Rows with errors'),
        message: t('import.errorRowsQuestion', {count: error_count}),
        confirmLabel: t('Continue anyway'),
      })
      if (isSure) await holder.confirmImport(true)
    })
  const cancel = () =>
    saveOnce('import-decide', id, async () => {
      const isSure = await showConfirmDialog(page, {
        title: t('Cancel import'),
        message: t('import.cancelQuestion'),
        confirmLabel: t('Cancel import'),
        isDestructive: true,
      })
      if (!isSure) return
      await holder.cancelImport()
      showAppSnackbar(t('Import cancelled'))
      leave()
    })
  return (
    <PageFoot>
      <FootButtons>
        <Button
          isEqual
          height={52}
          look="tinted"
          isDestructive
          label={t('Cancel import')}
          onPress={() => void cancel()}
        />
        <Button isEqual height={52} label={t('Confirm import')} onPress={() => void confirm()} />
      </FootButtons>
    </PageFoot>
  )
}
