import type {FieldState} from '#/platform/field-state/FieldState'

const none: FieldState = {typed: {}, chosen: {}, mark: {}, problem: {}}

/** Phones have no such words for a field: its problem is read aloud when it comes, and stands behind it. */
export const useFieldState = (_hasProblem: boolean, _isRequired: boolean): FieldState => none
