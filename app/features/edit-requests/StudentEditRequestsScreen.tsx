import {useState} from 'react'
import {View} from 'react-native'
import type {StudentUpdateRequestStatus} from '#/api/types.generated'
import {isolatedName} from '#/components/format/isolatedText'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {HolderList} from '#/components/HolderList'
import {IconTile} from '#/components/IconTile'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {EditRequestStatusChip} from '#/features/edit-requests/EditRequestStatusChip'
import {editRequestName, editRequestPlace, type StudentEditRequest} from '#/features/edit-requests/records'
import {StudentEditRequestsCubit} from '#/features/edit-requests/StudentEditRequestsCubit'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad} from '#/state/useHolder'

/** The parents' requests for changes of their children's records, waiting ones first. */
export function StudentEditRequestsScreen() {
  const {t} = useTexts()
  const requests = useHolder(StudentEditRequestsCubit)
  const [status, setStatus] = useState<StudentUpdateRequestStatus | undefined>('PENDING')
  useLoad(() => requests.loadRequests(status ? {status} : {}), [status])
  return (
    <Screen title={t('studentEditReq.title')}>
      <PageHead>
        <SegmentedChoice
          label={t('studentEditReq.title')}
          value={status}
          onChange={setStatus}
          options={[
            {value: 'PENDING', label: t('studentEditReq.pending')},
            {value: 'APPROVED', label: t('studentEditReq.approved')},
            {value: 'REJECTED', label: t('studentEditReq.rejected')},
            {value: undefined, label: t('All')},
          ]}
        />
      </PageHead>
      <HolderList
        holder={requests}
        part="requests"
        rowHeight={92}
        nameOf={editRequestName}
        empty={{
          icon: listChecksIcon,
          message: t('studentEditReq.empty'),
          detail: t('studentEditReq.emptyHint'),
        }}
        row={request => <EditRequestCard request={request} />}
      />
    </Screen>
  )
}

function EditRequestCard({request}: {request: StudentEditRequest}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const place = editRequestPlace(request)
  const age = useTimeAgo(request.created_at)
  return (
    <SurfaceCard
      padding={space.medium}
      onPress={() => service(Router).push('/supervisor/student-update-requests/detail', request)}
    >
      <View style={beside.medium}>
        <IconTile icon={notePencilIcon} />
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="medium" numberOfLines={1}>
            {editRequestName(request)}
          </Text>
          <Text variant="caption" tone="muted">
            {[place && isolatedName(place), age].filter(Boolean).join(' · ')}
          </Text>
          <View style={wrapped.tight}>
            <EditRequestStatusChip isDense status={request.status} />
            <StatusChip
              isDense
              label={t('studentEditReq.fieldCount', {count: request.changes.length})}
              color={colors.brand}
            />
          </View>
        </View>
      </View>
    </SurfaceCard>
  )
}
