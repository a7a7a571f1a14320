import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {PageScroll} from '#/components/PageScroll'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {hasPermission} from '#/session/permissions'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {PlainLocation} from '#/shell/router/Pages'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Leads to the school's years and terms, and to its grades and sections. */
export function AcademicConfigHubScreen() {
  const {t} = useTexts()
  const session = useSession()
  const seesYears = isGeneralSupervisorSession(session) || hasPermission(session, 'SCHOOL_SETTINGS')
  return (
    <Screen title={t('Academic Years & Terms')}>
      <PageScroll style={{gap: space.medium}}>
        {seesYears ? (
          <HubEntryCard
            icon={calendarDotsIcon}
            title={t('Academic Years & Terms')}
            subtitle={t('Manage terms and periods')}
            path="/supervisor/academic-config/years"
          />
        ) : null}
        <HubEntryCard
          icon={graduationCapIcon}
          title={t('Grades & Sections')}
          subtitle={t('Manage grades and stages')}
          path="/supervisor/academic-config/grades"
        />
      </PageScroll>
    </Screen>
  )
}

interface HubEntryCardProps {
  icon: IconShape
  title: string
  subtitle: string
  path: PlainLocation
}

function HubEntryCard({icon, title, subtitle, path}: HubEntryCardProps) {
  const colors = useColors()
  return (
    <SurfaceCard onPress={() => service(Router).push(path)}>
      <View style={beside.large}>
        <IconTile icon={icon} size={48} />
        <View style={{flex: 1}}>
          <Text variant="subtitle">{title}</Text>
          <Text variant="caption" tone="muted">
            {subtitle}
          </Text>
        </View>
        <Icon icon={caretRightIcon} size={18} color={colors.asText(colors.mutedText)} directional />
      </View>
    </SurfaceCard>
  )
}
