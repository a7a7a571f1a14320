import {
  type AutoReplyRuleRecord,
  AutoReplyRulesRepository,
} from '#/features/auto-replies/AutoReplyRulesRepository'
import {type AutoReplyForm, ruleChange, ruleValues} from '#/features/auto-replies/autoReplyForm'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The school's automatic replies, in the server's order. */
export class AutoReplyRulesCubit extends LoadingHolder<{readonly rules: readonly AutoReplyRuleRecord[]}> {
  constructor(private readonly repository = service(AutoReplyRulesRepository)) {
    super({rules: []})
  }

  loadRules() {
    return this.load('rules', () => this.repository.listRules())
  }

  createRule(form: AutoReplyForm) {
    return this.change(() => this.repository.createRule(ruleValues(form)), 'rules')
  }

  updateRule({id}: AutoReplyRuleRecord, form: AutoReplyForm) {
    return this.change(() => this.repository.updateRule({id, ...ruleChange(form)}), 'rules')
  }

  setRuleActive({id}: AutoReplyRuleRecord, is_active: boolean) {
    return this.showAndSave(
      'rules',
      rules => rules.map(rule => (rule.id === id ? {...rule, is_active} : rule)),
      () => this.repository.updateRule({id, is_active}),
      id,
    )
  }

  async deleteRule({id}: AutoReplyRuleRecord) {
    await this.remove(() => this.repository.deleteRule(id), 'rules')
    this.emit({rules: this.state.rules.filter(rule => rule.id !== id)})
  }
}
