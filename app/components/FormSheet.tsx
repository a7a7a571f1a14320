import type {ReactNode} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import type {FormPlace} from '#/components/FormEntries'
import {FormEdited, FormKept, FormObstacles, FormSubmit} from '#/components/FormSubmit'
import {Text} from '#/components/Text'
import {useAskBeforeDismissing} from '#/components/useAskBeforeDismissing'
import {useFormEdits} from '#/components/useFormEdits'
import {useTexts} from '#/shell/texts/useTexts'

export interface FormSheetProps {
  title: string
  saveLabel: string
  /** Closes the sheet once all is saved. When it fails the sheet stays, with what was typed. */
  onSave: () => Promise<unknown>
  /** What is saved, and of which record. By it a second tap is told from a second form, and what was typed is found again. */
  flight: FormPlace
  /** False while something is still under way without which nothing can be saved. */
  isReady?: boolean
  onCancel: () => void
  children: ReactNode
}

/** A sheet with a few fields; Enter saves. Nothing that closes it throws away what was typed without a question. */
export function FormSheet({
  title,
  saveLabel,
  onSave,
  flight,
  isReady = true,
  onCancel,
  children,
}: FormSheetProps) {
  const {t} = useTexts()
  const {isEdited, isSaving, note, obstacles, save: saveEdits, entries} = useFormEdits(flight)
  const cancel = useAskBeforeDismissing(isEdited, isSaving, onCancel)
  const save = async () => {
    if (isReady) await saveEdits(onSave)
  }
  return (
    <View style={{flexShrink: 1, gap: 16}}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <ScrollView style={{flexGrow: 0}} contentContainerStyle={{gap: 16}} keyboardShouldPersistTaps="handled">
        <FormEdited value={note}>
          <FormKept value={entries}>
            <FormObstacles value={obstacles}>
              <FormSubmit value={() => void save()}>{children}</FormSubmit>
            </FormObstacles>
          </FormKept>
        </FormEdited>
      </ScrollView>
      <View style={{flexDirection: 'row', gap: 8}}>
        <View style={{flex: 1}}>
          <Button
            isWide
            label={saveLabel}
            isBusy={isSaving}
            isDisabled={!isReady}
            onPress={() => void save()}
          />
        </View>
        <Button look="plain" label={t('Cancel')} onPress={cancel} />
      </View>
    </View>
  )
}
