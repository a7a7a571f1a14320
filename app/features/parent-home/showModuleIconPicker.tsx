import {View} from 'react-native'
import {Button} from '#/components/Button'
import {FittingText} from '#/components/FittingText'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {TileGrid} from '#/components/TileGrid'
import {ModuleIconPreview} from '#/features/parent-home/ModuleIconPreview'
import {moduleIconKeys, moduleIconLabelKey} from '#/features/parent-home/moduleIcons'
import type {ModuleIconChoice} from '#/features/parent-home/moduleUpdateOf'
import {cameraPlusIcon} from '#/icons/cameraPlusIcon'
import {PictureUploadCubit} from '#/school/files/PictureUploadCubit'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {corners, faded, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useHolderState, useOwnHolder} from '#/state/useHolder'

interface ModuleIconPickerProps {
  current: ModuleIconChoice
  /** The label of the button that brings back the usual icon. */
  resetLabel: string
}

/** Lets the user pick an icon for a module, or send a picture of their own; undefined when they leave it. */
export const showModuleIconPicker = (
  page: PageScope,
  picker: ModuleIconPickerProps,
): Promise<ModuleIconChoice | undefined> =>
  openSheet<ModuleIconChoice>(page, close => <ModuleIconPicker {...picker} onPick={close} />)

function ModuleIconPicker({
  current,
  resetLabel,
  onPick,
}: ModuleIconPickerProps & {onPick: (choice: ModuleIconChoice) => void}) {
  const {t, word} = useTexts()
  const upload = useOwnHolder(() => new PictureUploadCubit())
  const {isUploading} = useHolderState(upload)
  const send = async () => {
    const fileId = await upload.pickAndUpload()
    if (fileId) onPick({fileId})
  }
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <Text role="heading" variant="title">
        {t('settings.parentModules.iconPickerTitle')}
      </Text>
      <SheetScroll isLast={false} contentContainerStyle={stacked.medium}>
        {current.fileId ? (
          <>
            <Heading text={t('settings.parentModules.iconCurrent')} />
            <TileGrid mostWidth={tileWidth} leastColumns={3}>
              <ModuleIconTile
                choice={current}
                label={t('settings.parentModules.iconUploaded')}
                isSelected
                isDisabled={isUploading}
                onPick={onPick}
              />
            </TileGrid>
          </>
        ) : null}
        <Heading text={t('settings.parentModules.iconBundled')} />
        <TileGrid mostWidth={tileWidth} leastColumns={3}>
          {moduleIconKeys.map(iconKey => (
            <ModuleIconTile
              key={iconKey}
              choice={{iconKey}}
              label={word(moduleIconLabelKey(iconKey))}
              isSelected={!current.fileId && iconKey === current.iconKey}
              isDisabled={isUploading}
              onPick={onPick}
            />
          ))}
        </TileGrid>
      </SheetScroll>
      <View style={wrapped.small}>
        <Button
          look="tinted"
          icon={cameraPlusIcon}
          label={t(
            isUploading ? 'settings.parentModules.iconUploading' : 'settings.parentModules.iconUpload',
          )}
          isBusy={isUploading}
          onPress={send}
        />
        <Button look="plain" label={resetLabel} isDisabled={isUploading} onPress={() => onPick({})} />
      </View>
    </View>
  )
}

/** Wide enough for the longest word. */
const tileWidth = 130

const Heading = ({text}: {text: string}) => (
  <Text role="heading" variant="label" tone="muted">
    {text}
  </Text>
)

interface ModuleIconTileProps {
  choice: ModuleIconChoice
  label: string
  isSelected: boolean
  isDisabled: boolean
  onPick: (choice: ModuleIconChoice) => void
}

function ModuleIconTile({choice, label, isSelected, isDisabled, onPick}: ModuleIconTileProps) {
  const colors = useColors()
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      disabled={isDisabled}
      onPress={() => onPick(choice)}
      style={{
        minHeight: 112,
        alignItems: 'center',
        gap: space.tight,
        paddingTop: space.medium,
        paddingHorizontal: space.tiny,
        borderRadius: corners.large,
        borderWidth: 1,
        borderColor: isSelected ? colors.asText(colors.brand) : 'transparent',
        backgroundColor: isSelected ? withOpacity(colors.brand, 0.08) : 'transparent',
        opacity: isDisabled ? faded : 1,
      }}
    >
      <ModuleIconPreview size={44} {...choice} />
      <FittingText text={label} room={88} size={13} align="center" numberOfLines={2} />
    </Pressable>
  )
}
