import type {ReactNode} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {FormEdited, FormKept, FormObstacles, FormSubmit} from '#/components/FormSubmit'
import type {IconShape} from '#/components/Icon'
import {FootButtons, PageFoot} from '#/components/PageFoot'
import {Screen, type ScreenFrameProps} from '#/components/Screen'
import {usePagePadding} from '#/components/screenSize'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import type {FormFrame, FormPlace} from '#/components/useForm'
import {useFormEdits} from '#/components/useFormEdits'
import {checkIcon} from '#/icons/checkIcon'
import {steadyBar} from '#/platform/scroll-bar'
import {goBack} from '#/session/goBack'
import {useTexts} from '#/shell/texts/useTexts'

interface FormScreenProps extends Omit<ScreenFrameProps, 'action'> {
  /** What `useForm` gives. */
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
  /** Another way to save, for those who go on entering. */
  secondSave?: {label: string; onSave: () => Promise<unknown>} | undefined
  /** Offers to leave beside saving. */
  hasCancel?: boolean
  /** The form's fields or its sections, one below the other. */
  children: ReactNode
}

interface FlightScreenProps extends Omit<FormScreenProps, 'form'> {
  flight: FormPlace
  /** The user has entered something that is not saved: leaving asks first. */
  hasChanges: boolean
  /** The page itself keeps what is entered and not saved. */
  keepsInput?: boolean
}

/** A page whose fields keep what is typed by themselves. */
function FlightScreen({flight, hasChanges, keepsInput = false, ...screen}: FlightScreenProps) {
  const {isSaving, note, obstacles, save, entries} = useFormEdits(flight, hasChanges)
  return (
    <FormEdited value={note}>
      <FormKept value={keepsInput ? undefined : entries}>
        <ScreenForm form={{hasChanges, isSaving, obstacles, save}} {...screen} />
      </FormKept>
    </FormEdited>
  )
}

/**
 * A page that is a form: its fields scroll above a bar that saves them. Going back asks first when something is not
 * saved.
 */
export const FormScreen = (props: FormScreenProps | FlightScreenProps) =>
  'form' in props ? <ScreenForm {...props} /> : <FlightScreen {...props} />

function ScreenForm({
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
  const padding = usePagePadding()
  const {hasChanges, isSaving} = form
  useAskBeforeLeaving(hasChanges, {isSaving})
  const save = async (saving = onSave) => {
    if (isReady && !isReadOnly) await form.save(saving)
  }
  return (
    <Screen {...frame}>
      <ScrollView
        style={steadyBar}
        tabIndex={-1}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[padding, {paddingBottom: 32, gap: 16}]}
      >
        <FormObstacles value={form.obstacles}>
          <FormSubmit value={() => void save()}>{children}</FormSubmit>
        </FormObstacles>
      </ScrollView>
      {isReadOnly ? null : (
        <PageFoot>
          <FootButtons>
            <View style={{flex: 1}}>
              <Button
                isWide
                height={52}
                icon={saveIcon}
                label={saveLabel ?? t('Save')}
                isBusy={isSaving}
                isDisabled={!isReady}
                onPress={() => void save()}
              />
            </View>
            {secondSave ? (
              <View style={{flex: 1}}>
                <Button
                  isWide
                  height={52}
                  look="tinted"
                  label={secondSave.label}
                  isDisabled={!isReady || isSaving}
                  onPress={() => void save(secondSave.onSave)}
                />
              </View>
            ) : null}
            {hasCancel ? <Button look="plain" label={t('Cancel')} onPress={goBack} /> : null}
          </FootButtons>
        </PageFoot>
      )}
    </Screen>
  )
}
