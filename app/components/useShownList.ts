import type {LoadingHolder} from '#/state/LoadingHolder'
import {useHolderState} from '#/state/useHolder'

/** For a form that adds to a list of its page: what the page shows of that list, and how to ask for it again. */
export function useShownList<Data extends object, Part extends keyof Data & string>(
  holder: LoadingHolder<Data>,
  part: Part,
) {
  return {shown: useHolderState(holder, state => state[part]), list: () => holder.fetchAgain(part)}
}
