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
import {LoadingHolder} from '#/state/LoadingHolder'
import {moved} from '#/state/moved'

interface ParentHome {
  readonly modules: readonly ParentHomeModule[]
  /** What the modules are called in Arabic by themselves, whichever language the supervisor reads. */
  readonly arabicTexts: Texts | undefined
}

/** Which modules parents see on their home, in which order, under which name and picture. */
export class ParentHomeModulesCubit extends LoadingHolder<ParentHome> {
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
    const modules = moved(this.state.modules, from, to)
    return this.showAndSave('modules', modules, () => this.repository.reorder(modules.map(({key}) => key)))
  }

  setVisible(key: string, visible: boolean) {
    return this.showAndSave('modules', this.#with({key, visible}), async () => {
      const saved = await this.repository.update({key, visible})
      if (saved.visible !== visible) {
        throw new AppException(translate('settings.parentModules.customTypeInactive'))
      }
    })
  }

  updateModule(input: ParentHomeModuleUpdateInput) {
    return this.change(async () => {
      const saved = await this.repository.update(input)
      this.emit({modules: this.#with(saved)})
    })
  }

  #with(change: Partial<ParentHomeModule>): readonly ParentHomeModule[] {
    return this.state.modules.map(module => (module.key === change.key ? {...module, ...change} : module))
  }
}
