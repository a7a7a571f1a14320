import {StyleSheet} from 'react-native'

/** Taps beside a view's content reach what lies below. In browsers only a registered style can say so. */
export const {passThrough} = StyleSheet.create({passThrough: {pointerEvents: 'box-none'}})
