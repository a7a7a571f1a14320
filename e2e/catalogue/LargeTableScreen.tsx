import {ScrollView} from 'react-native'
import {FrozenColumnTable} from '#/components/FrozenColumnTable'
import {Screen} from '#/components/Screen'

const count = (length: number) => Array.from({length}, (_, index) => index + 1)
const columns = count(30).map(day => `${day}/10`)
const rows = count(60).map(place => ({
  id: `${place}`,
  title: `ليلى الأحمد ${place}`,
  cells: columns.map((_, day) => (place * day) % 21),
}))

export const LargeTableScreen = () => (
  <Screen title="60 × 30">
    <ScrollView contentContainerStyle={{padding: 16}}>
      <FrozenColumnTable cornerLabel="الطلاب" columns={columns} rows={rows} onRowPress={() => {}} />
    </ScrollView>
  </Screen>
)
