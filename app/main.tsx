import {registerRootComponent} from 'expo'
import {Text} from 'react-native'
import {word} from '#/word'

registerRootComponent(() => <Text>{word}</Text>)
