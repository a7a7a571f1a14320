import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {FormScreen} from '#/components/FormScreen'
import {useLoadingOverlay} from '#/components/floating/loadingOverlay'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {fileNameText} from '#/components/format/isolatedText'
import {SkeletonList} from '#/components/SkeletonList'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {askToDiscard} from '#/components/useAskBeforeLeaving'
import {useForm} from '#/components/useForm'
import {ImportColumnCard} from '#/features/student-import/ImportColumnCard'
import {
  hasRowsAboveHeadings,
  type ImportMapping,
  mappingProblem,
  restoredMapping,
} from '#/features/student-import/importMapping'
import {StudentImportUploadCubit} from '#/features/student-import/StudentImportUploadCubit'
import {useImportTargets} from '#/features/student-import/useImportTargets'
import {fileXlsIcon} from '#/icons/fileXlsIcon'
import {warningIcon} from '#/icons/warningIcon'
import {useLeavePage} from '#/session/useLeavePage'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

export interface ImportedFile {
  readonly fileId: string
  readonly fileName?: string | undefined
}

/** The second step: a field for each column of the file. */
export function StudentImportMappingScreen({extra: {fileId, fileName}}: ScreenProps<ImportedFile>) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const columns = useHolder(StudentImportUploadCubit)
  const leave = useLeavePage()
  const {preview, saved, customFields, saving} = useHolderState(columns)
  const {status, error, reload} = useLoads(columns, 'preview', 'saved', 'customFields')
  const targets = useImportTargets(customFields)
  useLoadingOverlay(saving, t('Saving'))
  useLoad(() => columns.loadColumns(fileId), [fileId])

  const count = Math.max(0, ...preview.map(row => row.length))
  const examples = preview.filter((row, place) => place === 0 || row.some(cell => cell.trim()))
  const offered = targets.map(({target}) => target)
  const form = useForm(['import-mapping', fileId], {mapping: restoredMapping(saved, count, offered)})
  const {mapping} = form.fields
  const choose = (mapping: ImportMapping) => form.change({mapping})
  const isReady = status === 'success' && count > 0
  const save = async () => {
    const problem = mappingProblem(mapping)
    if (problem) {
      const {text, column} = problem
      const place = column === undefined ? '' : `${t('import.column', {number: column + 1})}: `
      return showAppSnackbar(`${place}${t(text)}`, 'error')
    }
    const {id} = await columns.saveAndStage(fileId, mapping)
    leave(() => service(Router).replace('/supervisor/student-import/review', id))
  }
  const chooseAgain = async () => {
    if (!form.hasChanges || (await askToDiscard(page))) service(Router).replace('/supervisor/student-import')
  }
  const content = () => {
    if (status === 'failure') {
      return (
        <ErrorView error={error} onRetry={reload}>
          <Button look="plain" label={t('Change file')} onPress={() => void chooseAgain()} />
        </ErrorView>
      )
    }
    if (status !== 'success') return <SkeletonList itemHeight={180} />
    if (count === 0) {
      return (
        <EmptyListView
          icon={fileXlsIcon}
          message={t('import.noColumns')}
          actionLabel={t('Change file')}
          onAction={() => void chooseAgain()}
        />
      )
    }
    return (
      <>
        {hasRowsAboveHeadings(preview) ? (
          <View style={{alignItems: 'flex-start'}}>
            <TintedNoticeRow icon={warningIcon} color={colors.amber} text={t('import.rowsAboveHeadings')} />
            <Button look="plain" isFlush label={t('Change file')} onPress={() => void chooseAgain()} />
          </View>
        ) : null}
        {saved?.columns.length ? (
          <TintedNoticeRow icon={warningIcon} color={colors.amber} text={t('import.fromLastFile')} />
        ) : null}
        <SurfaceCard padding={space.large}>
          <SwitchRow
            title={t('First row is a header')}
            detail={t('The first row will be skipped when importing')}
            value={mapping.skipsHeader}
            onChange={skipsHeader => choose({...mapping, skipsHeader})}
          />
        </SurfaceCard>
        {[...Array(count).keys()].map(index => (
          <ImportColumnCard
            key={index}
            index={index}
            values={examples.map(row => row[index] ?? '')}
            targets={targets}
            mapping={mapping}
            onChange={choose}
          />
        ))}
      </>
    )
  }
  return (
    <FormScreen
      form={form}
      title={t('Column mapping')}
      subtitle={fileName ? fileNameText(fileName) : t('import.matchColumns')}
      saveLabel={t('Save and continue')}
      isReady={isReady}
      onSave={save}
    >
      {content()}
    </FormScreen>
  )
}
