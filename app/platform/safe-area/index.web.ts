import {Fragment} from 'react'

const none = {top: 0, bottom: 0, left: 0, right: 0}

/** A browser keeps the page clear of the screen's edges by itself. */
export const useSafeAreaInsets = () => none

export const SafeAreaProvider = Fragment
