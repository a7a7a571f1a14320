import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/expenses': undefined
    '/supervisor/expense-types': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/expenses',
    screen: async () => (await import('#/features/expenses/ExpensesScreen')).ExpensesScreen,
  }),
  route({
    path: '/supervisor/expense-types',
    screen: async () => (await import('#/features/expenses/ExpenseTypesScreen')).ExpenseTypesScreen,
  }),
]
