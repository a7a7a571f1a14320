import {Button} from '#/components/Button'
import {Screen} from '#/components/Screen'
import {announcementSentList} from '#/features/announcements/operations.generated'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Opens the announcement that the user wrote last, to change it. */
export function EditNewestScreen() {
  const edit = async () => {
    const input = {limit: 1, offset: 0}
    const {items} = await service(GraphQLApiEndpoint).runGraphQLQuery(announcementSentList, {input})
    await service(Router).push('/supervisor/notifications/create', {notification: items[0]})
  }
  return (
    <Screen title="Newest">
      <Button label="Edit newest" onPress={() => void edit()} />
    </Screen>
  )
}
