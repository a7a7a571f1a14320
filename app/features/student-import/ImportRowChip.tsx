import {StatusChip} from '#/components/StatusChip'
import type {StudentImportRowModel} from '#/features/student-import/records'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** The row's status, or once the import is over its outcome. */
export function ImportRowChip({row: {status, result}}: {row: StudentImportRowModel}) {
  const {word} = useTexts()
  const colors = useColors()
  const outcome = result === 'FAILED' || result === 'SKIPPED' ? result : status
  const color =
    {VALID: colors.success, WARNING: colors.amber, SKIPPED: colors.amber}[outcome as string] ?? colors.error
  const key = `import.status.${outcome}`
  const label = word(key)
  return <StatusChip isDense label={label === key ? outcome : label} color={color} />
}
