/*
 * Holds the modules of the parents' home and saves changes to them. Reordering and hiding are
 * shown at once and saved afterwards, while other edits appear only when the server has answered.
 * Both ways replace the list in the state and leave the old one untouched.
 */
import type {ParentHomeModuleUpdateInput} from '#/features/parent-home/operations.generated'
import {
  type ParentHomeModule,
  ParentHomeModulesRepository,
} from '#/features/parent-home/ParentHomeModulesRepository'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {LanguageCubit} from '#/shell/texts/LanguageCubit'
import type {Texts} from '#/shell/texts/Texts'
import {translate} from '#/shell/texts/translate'
import {inOrder} from '#/state/inOrder'
import {LoadingHolder} from '#/state/LoadingHolder'
import {moved} from '#/state/moved'

interface ParentHomeModulesState {
  readonly modules: readonly ParentHomeModule[]
  /** The modules' usual names in Arabic, whichever language the supervisor reads. */
  readonly arabicTexts: Texts | undefined
}

/** The modules on the parents' home, with their order, names and pictures. */
export class ParentHomeModulesCubit extends LoadingHolder<ParentHomeModulesState> {
  constructor(private readonly repository = service(ParentHomeModulesRepository)) {
    super({modules: [], arabicTexts: undefined})
  }

  async loadModules() {
    await Promise.all([
      this.load('arabicTexts', () => service(LanguageCubit).textsIn('ar')),
      this.load('modules', () => this.repository.list()),
    ])
  }

  reorder(from: number, to: number) {
    // The whole order is worked out once, for display and saving alike: moving 0 to 1 in A, B, C
    // sends B, A, C.
    const keys = moved(this.state.modules, from, to).map(({key}) => key)
    return this.showAndSave(
      'modules',
      modules => inOrder(modules, keys, ({key}) => key),
      () => this.repository.reorder(keys),
    )
  }

  setVisible(key: string, visible: boolean) {
    const save = async () => {
      const saved = await this.repository.update({key, visible})
      // The server can answer without an error and still keep the module hidden. Throwing turns
      // that into a failed save, so the switch goes back and the user is told why.
      if (saved.visible !== visible) {
        throw new AppException(translate('settings.parentModules.customTypeInactive'))
      }
    }
    return this.showAndSave('modules', modules => withChange(modules, {key, visible}), save, key)
  }

  updateModule(input: ParentHomeModuleUpdateInput) {
    return this.change(async () => {
      const saved = await this.repository.update(input)
      // Reads the modules after the answer has come, so changes made during the wait are kept.
      this.emit({modules: withChange(this.state.modules, saved)})
    }, 'modules')
  }
}

/**
 * Matches by key and keeps the order; a key that is not in the list changes nothing and adds no
 * module.
 */
const withChange = (modules: readonly ParentHomeModule[], change: Partial<ParentHomeModule>) =>
  modules.map(module => (module.key === change.key ? {...module, ...change} : module))
