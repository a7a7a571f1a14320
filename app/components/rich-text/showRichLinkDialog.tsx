/*
 * Opens a dialog with a field for an address and resolves to what the user decided. The buttons
 * and the form's submit lead to onClose, which is the close function of openDialog, and its
 * argument becomes the result. Saving goes through a check that can keep the dialog open.
 */
import {useState} from 'react'
import {Button} from '#/components/Button'
import {FormSubmit} from '#/components/FormSubmit'
import {DialogBody} from '#/components/floating/DialogBody'
import {openDialog} from '#/components/floating/openSheet'
import {normalizeRichLink} from '#/components/rich-text/normalizeRichLink'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

/**
 * Leaving by "Cancel" gives undefined instead, so callers have three outcomes to tell apart.
 */
type RichLinkDialogResult = 'remove' | {readonly address: string; readonly label: string}

/** Asks for a link's address, and for a new link in the middle of the text also for its words. */
export const showRichLinkDialog = (
  page: PageScope,
  address: string | undefined,
  asksLabel: boolean,
): Promise<RichLinkDialogResult | undefined> =>
  openDialog<RichLinkDialogResult>(page, close => (
    <RichLinkDialog initialAddress={address} asksLabel={asksLabel} onClose={close} />
  ))

interface RichLinkDialogProps {
  initialAddress: string | undefined
  asksLabel: boolean
  onClose: (answer?: RichLinkDialogResult) => void
}

function RichLinkDialog({initialAddress, asksLabel, onClose}: RichLinkDialogProps) {
  const {t} = useTexts()
  const [address, setAddress] = useState(initialAddress ?? '')
  // Stays empty when no words are asked for, and is handed over unchecked even when they are.
  const [label, setLabel] = useState('')
  const [isInvalid, setIsInvalid] = useState(false)
  const save = () => {
    if (normalizeRichLink(address)) onClose({address: address.trim(), label})
    else setIsInvalid(true)
  }
  return (
    <DialogBody
      buttons={
        <>
          {initialAddress === undefined ? null : (
            <Button look="plain" label={t('richText.link.remove')} onPress={() => onClose('remove')} />
          )}
          <Button look="plain" label={t('Cancel')} onPress={() => onClose()} />
          <Button label={t('Save')} onPress={save} />
        </>
      }
    >
      <Text role="heading" variant="title">
        {t('richText.link')}
      </Text>
      <FormSubmit value={save}>
        <TextField
          label={t('richText.link.url')}
          hint="https://"
          value={address}
          onChange={text => {
            // Typing takes the error away at once; the address is not checked again until the next
            // attempt to save.
            setAddress(text)
            setIsInvalid(false)
          }}
          error={isInvalid ? t('richText.link.invalid') : undefined}
          inputMode="url"
          autoCapitalize="none"
          autoFocus
        />
        {asksLabel ? <TextField label={t('richText.link.label')} value={label} onChange={setLabel} /> : null}
      </FormSubmit>
    </DialogBody>
  )
}
