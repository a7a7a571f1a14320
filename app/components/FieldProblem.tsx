import {Text} from '#/components/Text'
import type {FieldState} from '#/platform/field-state/FieldState'

interface FieldProblemProps {
  text: string | undefined
  /** Ties the problem to its field for a screen reader. */
  heard?: FieldState['problem']
}

/** Says below a field what is wrong with it. */
export const FieldProblem = ({text, heard}: FieldProblemProps) =>
  text ? (
    <Text {...heard} role="alert" variant="caption" tone="error">
      {text}
    </Text>
  ) : null
