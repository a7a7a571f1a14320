/** What the toolkit itself costs: `npm run bench` compares the program with it. */
import {registerRootComponent} from 'expo'
import {Text} from 'react-native'

registerRootComponent(() => <Text role="heading">Nothing</Text>)
