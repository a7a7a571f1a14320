import type {ReactNode} from 'react'
import {BeginningRows} from '#/components/BeginningRows'
import {Button} from '#/components/Button'
import {FormObstacles, FormSubmit} from '#/components/FormSubmit'
import type {IconShape} from '#/components/Icon'
import {FootButtons, PageFoot} from '#/components/PageFoot'
import {PageScroll} from '#/components/PageScroll'
import {Screen, type ScreenFrameProps} from '#/components/Screen'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import type {FormFrame} from '#/components/useForm'
import {checkIcon} from '#/icons/checkIcon'
import {goBack} from '#/session/goBack'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'

interface FormScreenProps extends Omit<ScreenFrameProps, 'action'> {
  /** As `useForm` gives it. */
  form: FormFrame
  title: string
  /** Leaves the page once all is saved. When it fails the page stays, with what was typed. */
  onSave: () => Promise<unknown>
  /** "Save" unless told otherwise. */
  saveLabel?: string
  saveIcon?: IconShape
  /** False while something is missing without which nothing can be saved. */
  isReady?: boolean
  /** Shows the form without the bar to somebody who may not change it. */
  isReadOnly?: boolean
  /** Another way to save, for people who go on entering. */
  secondSave?: {label: string; onSave: () => Promise<unknown>} | undefined
  /** Offers to leave beside saving. */
  hasCancel?: boolean
  /** The form's fields or its sections, one below the other. */
  children: ReactNode
}

/**
 * A page that is a form: its fields scroll above a bar that saves them. Going back asks first when something is not
 * saved.
 */
export function FormScreen({
  form,
  onSave,
  saveLabel,
  saveIcon = checkIcon,
  isReady = true,
  isReadOnly = false,
  secondSave,
  hasCancel = false,
  children,
  ...frame
}: FormScreenProps) {
  const {t} = useTexts()
  const {hasChanges, isSaving, giveUp} = form
  useAskBeforeLeaving(hasChanges, {isSaving, giveUp})
  const save = async (saving = onSave) => {
    if (isReady && !isReadOnly) await form.save(saving)
  }
  return (
    <Screen {...frame}>
      <PageScroll style={{paddingBottom: space.largest, gap: space.large}}>
        {form.beginnings && !isReadOnly ? <BeginningRows {...form.beginnings} isSaving={isSaving} /> : null}
        <FormObstacles value={form.obstacles}>
          <FormSubmit value={() => void save()}>{children}</FormSubmit>
        </FormObstacles>
      </PageScroll>
      {isReadOnly ? null : (
        <PageFoot>
          <FootButtons>
            <Button
              isEqual
              height={52}
              icon={saveIcon}
              label={saveLabel ?? t('Save')}
              isBusy={isSaving}
              isDisabled={!isReady}
              onPress={() => void save()}
            />
            {secondSave ? (
              <Button
                isEqual
                height={52}
                look="tinted"
                label={secondSave.label}
                isDisabled={!isReady || isSaving}
                onPress={() => void save(secondSave.onSave)}
              />
            ) : null}
            {hasCancel ? <Button look="plain" label={t('Cancel')} onPress={goBack} /> : null}
          </FootButtons>
        </PageFoot>
      )}
    </Screen>
  )
}
