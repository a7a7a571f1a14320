import {markField} from '#/components/useFieldProblem'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {StateHolder} from '#/state/StateHolder'

export type SnackbarType = 'success' | 'error' | 'info' | 'warning'

export interface Snackbar {
  readonly key: number
  readonly text: string
  readonly type: SnackbarType
  readonly duration: number
  /** The page shows the same text: a screen reader need not say it twice. */
  readonly isInSight: boolean
}

/** How high the feet of pages are, by the router's keys of the pages: no message lies on one. */
export class PageFeet extends StateHolder<{readonly heights: ReadonlyMap<number | undefined, number>}> {
  constructor() {
    super({heights: new Map()})
  }

  set(page: number | undefined, height: number): void {
    this.emit({heights: new Map(this.state.heights).set(page, height)})
  }
}

/** The one message at the foot of the screen; a new one takes the old one's place. */
export class SnackbarCubit extends StateHolder<{readonly bar: Snackbar | undefined}> {
  #nextKey = 0

  constructor() {
    super({bar: undefined})
  }

  show(bar: Omit<Snackbar, 'key'>): void {
    this.emit({bar: {...bar, key: this.#nextKey++}})
  }

  /** Takes this bar away, unless a newer one has already replaced it. */
  dismiss(key: number): void {
    if (this.state.bar?.key === key) this.emit({bar: undefined})
  }
}

/** Removes the message of a failure, since its action is being tried again. */
export function dismissFailure(): void {
  const {bar} = service(SnackbarCubit).state
  if (bar?.type === 'error') service(SnackbarCubit).dismiss(bar.key)
}

/** In milliseconds: a longer message stays until it can have been read. */
const readingTime = (text: string) => Math.max(3000, text.length * 70)

export function showAppSnackbar(
  text: string,
  type: SnackbarType = 'info',
  duration = readingTime(text),
  isInSight = false,
): void {
  service(SnackbarCubit).show({text, type, duration, isInSight})
}

export function serverErrorText(message: string | undefined): string {
  const text = message?.trim() || translate('Something went wrong')
  const lead = translate('Server error')
  return text.toLowerCase().includes(lead.toLowerCase()) ? text : `${lead}: ${text}`
}

/** Shows a problem at the field with this label, or at the screen's foot where no such field is drawn. */
export function showFieldWarning(label: string, problem: string): void {
  if (!markField(label, problem)) showAppSnackbar(problem, 'warning')
}

/** A field without a label is found by its hint. */
export const showFieldRequiredWarning = (field: string, label = field): void =>
  showFieldWarning(label, translate('Please enter {field}', {field}))
