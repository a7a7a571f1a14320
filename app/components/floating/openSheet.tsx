import type {ReactNode} from 'react'
import {FloatingCubit, type LayerProps} from '#/components/floating/FloatingCubit'
import {LayerView} from '#/components/floating/LayerView'
import {service} from '#/shell/service'
import type {PageScope} from '#/state/useHolder'

const Sheet = (props: LayerProps) => <LayerView {...props} kind="sheet" />
const Dialog = (props: LayerProps) => <LayerView {...props} kind="dialog" />
const Drawer = (props: LayerProps) => <LayerView {...props} kind="drawer" />

/** Slides a sheet up from the bottom: `openSheet(page, close => <GradeSheet onPick={close} />)`. */
export const openSheet = <Answer,>(
  page: PageScope,
  content: (close: (answer?: Answer) => void) => ReactNode,
): Promise<Answer | undefined> => service(FloatingCubit).open(page, Sheet, content)

export const openDialog = <Answer,>(
  page: PageScope,
  content: (close: (answer?: Answer) => void) => ReactNode,
): Promise<Answer | undefined> => service(FloatingCubit).open(page, Dialog, content)

/** Slides a menu in from the side where lines begin. */
export const openDrawer = (page: PageScope, content: (close: () => void) => ReactNode): Promise<unknown> =>
  service(FloatingCubit).open(page, Drawer, content)
