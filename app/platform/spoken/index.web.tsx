import {View, type ViewProps} from 'react-native'
import type {AlertViewProps} from '#/platform/spoken/AlertViewProps'

/** A browser reads aloud what stands in an alert. */
export const SpokenNews = (_: {text: string}) => null

export const AlertView = ({text: _, ...view}: AlertViewProps) => <View role="alert" {...view} />

export const namedView: ViewProps = {}

export const pressableRole = (role: ViewProps['role']): ViewProps['role'] => role
