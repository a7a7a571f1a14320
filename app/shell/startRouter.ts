import {Router} from '#/shell/router/Router'
import {routeTable} from '#/shell/routeTable'
import {service} from '#/shell/service'

export function startRouter(): void {
  const router = service(Router)
  router.start(
    {
      redirect: () => undefined,
      pageOf: path => {
        const entry = routeTable.get(path)
        return entry?.shell?.name ?? entry?.path
      },
      recover: () => router.go('/login'),
    },
    '/login',
  )
}
