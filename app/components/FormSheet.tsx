import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FormEdited, FormKept, FormObstacles, FormSubmit} from '#/components/FormSubmit'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Text} from '#/components/Text'
import {useAskBeforeDismissing} from '#/components/useAskBeforeDismissing'
import type {FormFrame, FormPlace} from '#/components/useForm'
import {useFormEdits} from '#/components/useFormEdits'
import {useTexts} from '#/shell/texts/useTexts'

interface FormSheetProps {
  /** What `useForm` gives. */
  form: FormFrame
  title: string
  saveLabel: string
  /** Closes the sheet once all is saved. When it fails the sheet stays, with what was typed. */
  onSave: () => Promise<unknown>
  /** False while something is still under way without which nothing can be saved. */
  isReady?: boolean
  onCancel: () => void
  children: ReactNode
}

/** A sheet whose fields keep what is typed by themselves. */
function FlightSheet({flight, ...sheet}: Omit<FormSheetProps, 'form'> & {flight: FormPlace}) {
  const {isEdited: hasChanges, isSaving, note, obstacles, save, entries} = useFormEdits(flight)
  return (
    <FormEdited value={note}>
      <FormKept value={entries}>
        <SheetFrame form={{hasChanges, isSaving, obstacles, save}} {...sheet} />
      </FormKept>
    </FormEdited>
  )
}

/** A sheet with a few fields; Enter saves. Nothing that closes it throws away what was typed without a question. */
export const FormSheet = (props: FormSheetProps | (Omit<FormSheetProps, 'form'> & {flight: FormPlace})) =>
  'form' in props ? <SheetFrame {...props} /> : <FlightSheet {...props} />

function SheetFrame({form, title, saveLabel, onSave, isReady = true, onCancel, children}: FormSheetProps) {
  const {t} = useTexts()
  const {hasChanges, isSaving} = form
  const cancel = useAskBeforeDismissing(hasChanges, isSaving, onCancel)
  const save = async () => {
    if (isReady) await form.save(onSave)
  }
  return (
    <View style={{flexShrink: 1, gap: 16}}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <SheetScroll contentContainerStyle={{gap: 16}} keyboardShouldPersistTaps="handled">
        <FormObstacles value={form.obstacles}>
          <FormSubmit value={() => void save()}>{children}</FormSubmit>
        </FormObstacles>
      </SheetScroll>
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
