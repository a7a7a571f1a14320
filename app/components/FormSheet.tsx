import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FormObstacles, FormSubmit} from '#/components/FormSubmit'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Text} from '#/components/Text'
import {useAskBeforeDismissing} from '#/components/useAskBeforeDismissing'
import type {FormFrame} from '#/components/useForm'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'

interface FormSheetProps {
  /** As `useForm` gives it. */
  form: FormFrame
  title: string
  /** "Save" unless told otherwise. */
  saveLabel?: string
  /** Closes the sheet once all is saved. When it fails the sheet stays, with what was typed. */
  onSave: () => Promise<unknown>
  /** False while something is still under way without which nothing can be saved. */
  isReady?: boolean
  onCancel: () => void
  /** Stays in sight above the buttons: a hint for the moment of saving. */
  foot?: ReactNode
  children: ReactNode
}

/** A sheet with a few fields; Enter saves. Nothing that closes it throws away what was typed without a question. */
export function FormSheet({
  form,
  title,
  saveLabel,
  onSave,
  isReady = true,
  onCancel,
  foot,
  children,
}: FormSheetProps) {
  const {t} = useTexts()
  const {hasChanges, isSaving} = form
  const cancel = useAskBeforeDismissing(hasChanges, isSaving, onCancel)
  const save = async () => {
    if (isReady) await form.save(onSave)
  }
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <SheetScroll isLast={false} contentContainerStyle={stacked.large} keyboardShouldPersistTaps="handled">
        <FormObstacles value={form.obstacles}>
          <FormSubmit value={() => void save()}>{children}</FormSubmit>
        </FormObstacles>
      </SheetScroll>
      {foot}
      <View style={columns.small}>
        <View style={{flex: 1}}>
          <Button
            isWide
            label={saveLabel ?? t('Save')}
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
