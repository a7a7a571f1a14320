import {useContext, useEffect, useRef, useState} from 'react'
import type {TextInput, View} from 'react-native'
import {FormObstacles} from '#/components/FormSubmit'
import {leadToField} from '#/platform/lead-to-field'
import {PageKey} from '#/shell/router/PageKey'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useLatest} from '#/state/useLatest'

interface DrawnField {
  readonly label: string
  readonly page: number | undefined
  readonly mark: (problem: string) => void
}

const drawn = new Set<DrawnField>()

/** Leads to the field with this label, which shows the problem until it is changed. False without one. */
export function markField(label: string, problem: string): boolean {
  const page = service(Router).current?.key
  // A sheet's fields come after those of the page under it.
  const field = [...drawn].findLast(one => one.label === label && one.page === page)
  field?.mark(problem)
  return field !== undefined
}

interface Field {
  label: string | undefined
  value: unknown
  /** Why no form can be saved with this value. */
  obstacle?: string | undefined
}

/**
 * A field's problem, once its user is to read it: after `markField`, or where there is an `obstacle`, as soon as the
 * form is to be saved or the field is `left`.
 */
export function useFieldProblem<Control extends TextInput | View>({label, value, obstacle}: Field) {
  const page = useContext(PageKey)
  const obstacles = useContext(FormObstacles)
  const frame = useRef<View>(null)
  const control = useRef<Control>(null)
  const [isTold, setIsTold] = useState(false)
  const [mark, setMark] = useState<{problem?: string; value: unknown}>()
  const present = useLatest(value)
  if (isTold && !obstacle) setIsTold(false)
  useEffect(() => {
    if (!obstacle || !obstacles) return
    const lead = () => {
      setIsTold(true)
      setMark({value: present.current})
    }
    obstacles.add(lead)
    return () => void obstacles.delete(lead)
  }, [obstacle, obstacles])
  useEffect(() => {
    if (!label) return
    const field = {label, page, mark: (problem: string) => setMark({problem, value: present.current})}
    drawn.add(field)
    return () => void drawn.delete(field)
  }, [label, page])
  // By then the problem is drawn, and can be seen with the field.
  useEffect(() => {
    if (mark) leadToField(control.current, frame.current)
  }, [mark])
  const marked = mark?.value === value ? mark?.problem : undefined
  return {
    frame,
    control,
    problem: isTold ? obstacle : marked,
    left: () => setIsTold(true),
  }
}
