import {View} from 'react-native'
import {UserFormTextField} from '#/features/user-form/UserFormTextField'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'

export function NameFields() {
  const {t} = useTexts()
  return (
    <View style={columns.medium}>
      <View style={{flex: 1}}>
        <UserFormTextField name="first_name" label={t('First name')} isRequired />
      </View>
      <View style={{flex: 1}}>
        <UserFormTextField name="last_name" label={t('Last name')} isRequired />
      </View>
    </View>
  )
}
