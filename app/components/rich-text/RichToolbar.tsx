/*
 * Draws a sideways row of buttons that read their state from the controller and send it the user's
 * choices. The four flags and the eraser act at once, with no selection handed over. Colour,
 * highlight and link first wait for a sheet or dialog, so their handlers note the selection before
 * it opens, apply the answer to that selection and then call onDone. What is active at the moment
 * lights a button, and a chosen colour also shows as a bar under its icon.
 */
import {ScrollView, View} from 'react-native'
import {useTooltip} from '#/components/floating/useTooltip'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import type {RichStyleFlag, RichTextController} from '#/components/rich-text/RichTextController'
import {richHighlightColor, richTextColor} from '#/components/rich-text/richSpanStyle'
import {showRichLinkDialog} from '#/components/rich-text/showRichLinkDialog'
import {showRichSwatchSheet} from '#/components/rich-text/showRichSwatchSheet'
import {eraserIcon} from '#/icons/eraserIcon'
import {highlighterIcon} from '#/icons/highlighterIcon'
import {linkIcon} from '#/icons/linkIcon'
import {paletteIcon} from '#/icons/paletteIcon'
import {textBIcon} from '#/icons/textBIcon'
import {textItalicIcon} from '#/icons/textItalicIcon'
import {textStrikethroughIcon} from '#/icons/textStrikethroughIcon'
import {textUnderlineIcon} from '#/icons/textUnderlineIcon'
import {sidewaysBar} from '#/platform/scroll-bar'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space, tinted} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolderState, usePage} from '#/state/useHolder'

/**
 * The order here is the order on the screen. A flag's name also serves as its React key and as the
 * end of its text key, so that 'bold' is labelled by richText.bold and a new flag needs such a
 * text.
 */
const flags: readonly (readonly [RichStyleFlag, IconShape])[] = [
  ['bold', textBIcon],
  ['italic', textItalicIcon],
  ['underline', textUnderlineIcon],
  ['strike', textStrikethroughIcon],
]

/** A browser would take the focus, and with it the keyboard, from the text that is being written. */
const keepsFocus = {onMouseDown: (event: {preventDefault: () => void}) => event.preventDefault()}

interface RichToolbarProps {
  controller: RichTextController
  /** Called after each choice, for the user to go on writing. */
  onDone: () => void
}

/** Styles the marked text, or the text that is typed next. */
export function RichToolbar({controller, onDone}: RichToolbarProps) {
  const {t} = useTexts()
  const page = usePage()
  const colors = useColors()
  // Undefined leaves the button unlit and without a bar. The same value goes to the sheet as the
  // present choice.
  const color = useHolderState(controller, () => controller.commonValue('color'))
  const highlight = useHolderState(controller, () => controller.commonValue('highlight'))
  const isLinked = useHolderState(controller, () => controller.linkRangeAt() !== undefined)

  const chooseColor = async () => {
    // Read before the wait: the choice then reaches the text that was marked when the button was
    // pressed, whatever the selection has become while the sheet was open.
    const selection = controller.effectiveSelection()
    const choice = await showRichSwatchSheet(page, 'color', color)
    // The choice itself is tested, not its name. A sheet that closes without a choice changes
    // nothing, but onDone is called all the same.
    if (choice) controller.setColor(choice.name, selection)
    onDone()
  }
  const chooseHighlight = async () => {
    const selection = controller.effectiveSelection()
    const choice = await showRichSwatchSheet(page, 'highlight', highlight)
    if (choice) controller.setHighlight(choice.name, selection)
    onDone()
  }
  const editLink = async () => {
    const selection = controller.effectiveSelection()
    // Without a selection there is no place for a link, so no dialog opens and onDone is not
    // called.
    if (!selection) return
    const link = controller.linkRangeAt(selection)
    const isCaret = selection.start === selection.end
    // Words are asked for only where there are none yet: at a caret outside a link. Marked text or
    // an existing link already has its own.
    const answer = await showRichLinkDialog(page, link?.address, isCaret && !link)
    // 'remove' must be tested first, since as a non-empty string it would also pass the test for
    // an answer. With the caret at 7 in a link from 3 to 10, the new address goes to 3 to 10; with
    // 4 to 6 marked, only to 4 to 6. A cancelled dialog gives undefined and changes nothing.
    if (answer === 'remove') controller.removeLink(selection)
    // From within a link all of it gets the new address.
    else if (answer) controller.applyLink(answer.address, link && isCaret ? link : selection, answer.label)
    onDone()
  }
  return (
    <View role="toolbar" style={{borderBottomWidth: 1, borderColor: colors.outline}} {...keepsFocus}>
      <ScrollView
        horizontal
        {...sidewaysBar}
        keyboardShouldPersistTaps="always"
        contentContainerStyle={{alignItems: 'center', paddingHorizontal: space.tiny}}
      >
        {flags.map(([flag, icon]) => (
          <FlagButton key={flag} {...{controller, flag, icon}} />
        ))}
        <Separator />
        <RichToolbarButton
          icon={paletteIcon}
          label={t('richText.color')}
          isActive={color !== undefined}
          bar={color && richTextColor(color, colors.brightness)}
          onPress={chooseColor}
        />
        <RichToolbarButton
          icon={highlighterIcon}
          label={t('richText.highlight')}
          isActive={highlight !== undefined}
          bar={highlight && richHighlightColor(highlight)}
          onPress={chooseHighlight}
        />
        <RichToolbarButton
          icon={linkIcon}
          label={t('richText.link')}
          isActive={isLinked}
          onPress={editLink}
        />
        <Separator />
        <RichToolbarButton
          icon={eraserIcon}
          label={t('richText.clear')}
          onPress={() => controller.clearFormatting()}
        />
      </ScrollView>
    </View>
  )
}

interface FlagButtonProps {
  controller: RichTextController
  flag: RichStyleFlag
  icon: IconShape
}

/**
 * A component of its own, so that each flag has its own hook call instead of one inside the
 * toolbar's loop.
 */
function FlagButton({controller, flag, icon}: FlagButtonProps) {
  const {t} = useTexts()
  return (
    <RichToolbarButton
      icon={icon}
      label={t(`richText.${flag}`)}
      isActive={useHolderState(controller, () => controller.isFlagActive(flag))}
      onPress={() => controller.toggleFlag(flag)}
    />
  )
}

/**
 * The height has to be given: the row centres its children rather than stretching them, and an
 * empty view would otherwise have none.
 */
function Separator() {
  const colors = useColors()
  return (
    <View style={{width: 1, height: 24, marginHorizontal: space.tiny, backgroundColor: colors.outline}} />
  )
}

interface RichToolbarButtonProps {
  icon: IconShape
  label: string
  isActive?: boolean
  /** The colour that was chosen with this button. */
  bar?: string | undefined
  onPress: () => void
}

/**
 * The eraser passes no isActive, so its isChosen is undefined rather than false. The bar is placed
 * absolutely and therefore does not push the icon up when it appears; its outline sets pale
 * highlights off from the background.
 */
function RichToolbarButton({icon, label, isActive, bar, onPress}: RichToolbarButtonProps) {
  const colors = useColors()
  return (
    <Pressable
      {...useTooltip(label)}
      label={label}
      isChosen={isActive}
      onPress={onPress}
      style={{
        width: 40,
        height: 44,
        alignItems: 'center',
        justifyContent: 'center',
        borderRadius: corners.small,
        backgroundColor: isActive ? withOpacity(colors.brand, tinted) : 'transparent',
      }}
    >
      <Icon icon={icon} size={20} color={colors.asText(isActive ? colors.brand : colors.mutedText)} />
      {bar ? (
        <View
          style={{
            position: 'absolute',
            bottom: 5,
            width: 20,
            height: 4,
            borderRadius: corners.round,
            borderWidth: 1,
            borderColor: colors.fieldLine,
            backgroundColor: bar,
          }}
        />
      ) : null}
    </Pressable>
  )
}
