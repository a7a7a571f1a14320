import {useEffect, useState} from 'react'
import {Pressable, Text, View} from 'react-native'
import {takeNewWindow} from '#/platform/launch-intents'
import {launchScreen} from '#/platform/launch-screen'
import {reloadIfReplaced} from '#/platform/program-release'
import {AppRoot} from '#/shell/AppRoot'
import {runPostStartHooks, start} from '#/shell/start'
import {corners, space} from '#/shell/theme/measures'

type Phase = 'starting' | 'ready' | 'failed'

/**
 * Kept outside of the view: phones take the view away and bring a new one while the program runs on, as when its user
 * chooses another size of text, or swipes it away during a trip.
 */
let started: Promise<void> | undefined
let isFollowedUp = false

function startOnce(): Promise<void> {
  started ??= start().catch(error => {
    started = undefined
    throw error
  })
  return started
}

function followUp(): void {
  if (isFollowedUp) takeNewWindow()
  else runPostStartHooks()
  isFollowedUp = true
}

/** Nothing until the program can start; a way to try again when it could not. */
export function StartView({begun}: {begun: Promise<void> | undefined}) {
  const [attempt, setAttempt] = useState(() => begun ?? startOnce())
  const [phase, setPhase] = useState<Phase>('starting')
  const [isSeen, setIsSeen] = useState(false)
  useEffect(() => {
    attempt.then(
      () => setPhase('ready'),
      async error => {
        console.error(error)
        if (!(await reloadIfReplaced())) setPhase('failed')
      },
    )
  }, [attempt])
  useEffect(() => {
    if (phase !== 'starting') launchScreen.release()
    // The frame after the next one: by then the first page can be seen.
    const onSeen = () => {
      followUp()
      setIsSeen(true)
    }
    if (phase === 'ready') requestAnimationFrame(() => setTimeout(onSeen))
  }, [phase])
  const retry = () => {
    setPhase('starting')
    setAttempt(startOnce())
  }
  if (phase === 'ready') return <AppRoot isSeen={isSeen} />
  return phase === 'failed' ? <StartFailure onRetry={retry} /> : null
}

/** The language tables may be missing, so both languages stand here. */
function StartFailure({onRetry}: {onRetry: () => void}) {
  return (
    <View
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: space.larger,
        padding: space.larger,
      }}
    >
      <Text style={{fontSize: 18, textAlign: 'center'}}>{'تعذّر بدء التطبيق\nThe app could not start'}</Text>
      <Pressable
        role="button"
        onPress={onRetry}
        style={{padding: space.large, borderRadius: corners.larger, backgroundColor: '#148483'}}
      >
        <Text style={{fontSize: 16, color: '#FFFFFF'}}>إعادة المحاولة · Retry</Text>
      </Pressable>
    </View>
  )
}
