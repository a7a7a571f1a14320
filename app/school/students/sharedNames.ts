/** The names that several of these students have. One student may be in the list several times. */
export function sharedNames(
  students: readonly {readonly id: string; readonly name: string}[],
): ReadonlySet<string> {
  const owners = new Map<string, string>()
  const shared = new Set<string>()
  for (const {id, name} of students) {
    if ((owners.get(name) ?? id) !== id) shared.add(name)
    owners.set(name, id)
  }
  return shared
}
