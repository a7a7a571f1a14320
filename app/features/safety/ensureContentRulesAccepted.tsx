import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon} from '#/components/Icon'
import {openExternalLink} from '#/components/openExternalLink'
import {Text} from '#/components/Text'
import {SafetyRepository} from '#/features/safety/SafetyRepository'
import {shieldCheckIcon} from '#/icons/shieldCheckIcon'
import {hasOwnerAccess} from '#/session/permissions'
import {SessionCubit} from '#/session/SessionCubit'
import {reportError} from '#/shell/crashReporting'
import {service} from '#/shell/service'
import {settings} from '#/shell/settings'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {privacyPageAddress, termsPageAddress} from '#/shell/websitePages'
import {runSingleFlight} from '#/state/runSingleFlight'
import type {PageScope} from '#/state/useHolder'

/** Whether the user has agreed to the rules for texts to parents. Asks them where they have not yet. */
export async function ensureContentRulesAccepted(page: PageScope): Promise<boolean> {
  const session = service(SessionCubit)
  if (hasOwnerAccess(session.state) || session.contentRulesAccepted) return true
  const hasAgreed = await runSingleFlight('content-rules', undefined, () =>
    openSheet<boolean>(page, close => <ContentRulesSheet onAgree={() => close(true)} />),
  )
  if (!hasAgreed) return false
  session.markContentRulesAccepted()
  // The comment does not wait until the server has noted it.
  service(SafetyRepository)
    .acceptContentRules()
    .catch(error => reportError(error, 'ensureContentRulesAccepted'))
  return true
}

function ContentRulesSheet({onAgree}: {onAgree: () => void}) {
  const {t, language} = useTexts()
  const colors = useColors()
  return (
    <View style={{flexShrink: 1, gap: space.large}}>
      <View style={beside.medium}>
        <Icon icon={shieldCheckIcon} size={28} color={colors.asText(colors.brand)} />
        <Text role="heading" variant="title" grow>
          {t('safety.rules.title')}
        </Text>
      </View>
      <SheetScroll isLast={false}>
        <Text>{t('safety.rules.body')}</Text>
      </SheetScroll>
      <View style={[columns.large, {flexWrap: 'wrap', justifyContent: 'center'}]}>
        <Button
          look="plain"
          label={t('about.terms')}
          onPress={() => openExternalLink(termsPageAddress(language))}
        />
        <Button
          look="plain"
          label={t('about.privacy')}
          onPress={() => openExternalLink(privacyPageAddress(language))}
        />
      </View>
      <Button isWide label={t('safety.rules.agree')} onPress={onAgree} />
      <Text variant="caption" tone="muted" align="center">
        {t('safety.contactHint', {email: settings.supportEmail})}
      </Text>
    </View>
  )
}
