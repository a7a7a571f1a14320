import type {CustomPostType} from '#/features/post-types/AvailablePostTypesCubit'
import type {
  SchoolPostSubtypeCreateInput,
  SchoolPostSubtypeUpdateInput,
  SchoolPostTypeCreateInput,
  SchoolPostTypeUpdateInput,
} from '#/features/post-types/operations.generated'
import {PostTypesRepository} from '#/features/post-types/PostTypesRepository'
import {service} from '#/shell/service'
import {inOrder} from '#/state/inOrder'
import {LoadingHolder} from '#/state/LoadingHolder'
import {moved} from '#/state/moved'

export const subtypesIn = (types: readonly CustomPostType[], typeId: string) =>
  types.find(({id}) => id === typeId)?.subtypes ?? []

/** The school's own types of announcement, also those that are switched off. */
export class CustomPostTypesCubit extends LoadingHolder<{readonly types: readonly CustomPostType[]}> {
  constructor(private readonly repository = service(PostTypesRepository)) {
    super({types: []})
  }

  loadTypes(): Promise<void> {
    return this.load('types', () => this.repository.listTypes({includeInactive: true}))
  }

  createType(input: SchoolPostTypeCreateInput) {
    return this.change(() => this.repository.createType(input), 'types')
  }

  updateType(input: SchoolPostTypeUpdateInput) {
    return this.change(() => this.repository.updateType(input), 'types')
  }

  setTypeActive(id: string, is_active: boolean): Promise<void> {
    const withChange = (types: readonly CustomPostType[]) =>
      types.map(type => (type.id === id ? {...type, is_active} : type))
    return this.showAndSave('types', withChange, () => this.repository.updateType({id, is_active}), id)
  }

  deleteType(id: string) {
    return this.remove(() => this.repository.deleteType(id), 'types')
  }

  reorderTypes(from: number, to: number): Promise<void> {
    const ids = moved(this.state.types, from, to).map(type => type.id)
    return this.showAndSave(
      'types',
      types => inOrder(types, ids, type => type.id),
      () => this.repository.reorderTypes(ids),
    )
  }

  createSubtype(input: SchoolPostSubtypeCreateInput) {
    return this.change(() => this.repository.createSubtype(input), 'types')
  }

  updateSubtype(input: SchoolPostSubtypeUpdateInput) {
    return this.change(() => this.repository.updateSubtype(input), 'types')
  }

  deleteSubtype(id: string) {
    return this.remove(() => this.repository.deleteSubtype(id), 'types')
  }

  reorderSubtypes(typeId: string, from: number, to: number): Promise<void> {
    const ids = moved(subtypesIn(this.state.types, typeId), from, to).map(({id}) => id)
    const withOrder = (types: readonly CustomPostType[]) =>
      types.map(type =>
        type.id === typeId ? {...type, subtypes: inOrder(type.subtypes, ids, ({id}) => id)} : type,
      )
    return this.showAndSave('types', withOrder, () => this.repository.reorderSubtypes(typeId, ids))
  }
}
