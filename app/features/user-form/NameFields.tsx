import {View} from 'react-native'
import {useTextScale} from '#/components/screenSize'
import {UserFormTextField} from '#/features/user-form/UserFormTextField'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'

export function NameFields() {
  const {t} = useTexts()
  const field = {flexGrow: 1, flexBasis: 130 * useTextScale()}
  return (
    <View style={[wrapped.medium, {alignItems: 'flex-start'}]}>
      <View style={field}>
        <UserFormTextField name="first_name" label={t('First name')} isRequired />
      </View>
      <View style={field}>
        <UserFormTextField name="last_name" label={t('Last name')} isRequired />
      </View>
    </View>
  )
}
