import {useState} from 'react'

/** Whether something is under way for one row, while the others stay as they are. */
export function useBusy() {
  const [isBusy, setIsBusy] = useState(false)
  const whileBusy = async <Result>(action: () => Promise<Result>): Promise<Result> => {
    setIsBusy(true)
    try {
      return await action()
    } finally {
      setIsBusy(false)
    }
  }
  return [isBusy, whileBusy] as const
}
