/*
 * Lets the user pick a spreadsheet and follows its upload until the mapping page can open. The
 * state comes from `StudentImportFileCubit`: a `name` brings up the file's card, a defined `share`
 * means an upload is running and blocks another pick, and a `fileId` brings up the foot with the
 * button to go on. That button hands `fileId` and the name to the mapping route, which takes the
 * place of this page.
 */
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {fileNameText} from '#/components/format/isolatedText'
import {IconLine} from '#/components/IconLine'
import {IconTile} from '#/components/IconTile'
import {FootButtons, PageFoot} from '#/components/PageFoot'
import {PageScroll} from '#/components/PageScroll'
import {ProgressRing} from '#/components/ProgressRing'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {StudentImportFileCubit} from '#/features/student-import/StudentImportFileCubit'
import {fileArrowUpIcon} from '#/icons/fileArrowUpIcon'
import {fileXlsIcon} from '#/icons/fileXlsIcon'
import {NoYearView} from '#/school/academic/NoYearView'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** The first step from a spreadsheet to students: the file. */
export function StudentImportUploadScreen() {
  const {t} = useTexts()
  const file = useHolder(StudentImportFileCubit)
  const {name, share, fileId} = useHolderState(file)
  // True blocks choosing a file, as a running upload does. It does not touch a file that already
  // has its `fileId`, so going on stays possible.
  const lacksYear = useLacksYear()
  const goOn = () => {
    // The button exists only with a `fileId`, but that check in the JSX does not narrow the type
    // inside this function, so it is repeated here.
    if (fileId) void service(Router).replace('/supervisor/student-import/mapping', {fileId, fileName: name})
  }
  return (
    <Screen title={t('Import students from file')}>
      <PageScroll style={stacked.large}>
        <NoYearView />
        <Text>{t('import.intro')}</Text>
        <View style={stacked.small}>
          <IconLine variant="label" text={t('Maximum file size: 10 MB')} />
          <IconLine variant="label" text={t('import.noOldExcel')} />
        </View>
        {name === undefined ? null : <ChosenFile name={name} share={share} />}
        <Button
          isWide
          height={52}
          look={fileId ? 'tinted' : 'filled'}
          icon={fileArrowUpIcon}
          label={t(fileId ? 'Change file' : 'Choose file')}
          isDisabled={lacksYear || share !== undefined}
          onPress={() => void file.pickAndUpload()}
        />
      </PageScroll>
      {fileId ? (
        <PageFoot>
          <FootButtons>
            <View style={{flex: 1}}>
              <Button isWide height={52} label={t('Continue')} onPress={goOn} />
            </View>
          </FootButtons>
        </PageFoot>
      ) : null}
    </Screen>
  )
}

function ChosenFile({name, share}: {name: string; share: number | undefined}) {
  const {t} = useTexts()
  const colors = useColors()
  // Compared with undefined because 0 is a real share: an upload that has just begun counts as
  // sending. The ring then gets undefined instead of 0, through `share || undefined`, while 0.4 is
  // passed as it is.
  const isSending = share !== undefined
  return (
    <SurfaceCard>
      <View style={beside.medium}>
        {isSending ? (
          <ProgressRing share={share || undefined} size={44} color={colors.brand} />
        ) : (
          <IconTile icon={fileXlsIcon} color={colors.success} />
        )}
        <View style={{flex: 1}}>
          <Text weight="medium" numberOfLines={2}>
            {fileNameText(name)}
          </Text>
          {isSending ? (
            <Text variant="caption" tone="muted" role="status">
              {t('Uploading file…')}
            </Text>
          ) : null}
        </View>
      </View>
    </SurfaceCard>
  )
}
