import {expoModules, type Follow} from './expoModules'
import {constants, idle, type Members} from './idle'
import type {PhoneServices} from './PhoneServices'
import {type System, systems} from './systems'
import type {VirtualScreen} from './VirtualScreen'

/** These have to be there; no page depends on what they do. */
const idleModules =
  /^(Clipboard|Compressor|ImageLoader|KeyboardObserver|MLRN\w+|Networking|NfcManager|RNBackgroundDownloader|RNSVGRenderableModule|ShareModule|WebSocketModule)$/

/** Removes methods that Node.js knows and the phones' engine does not. */
function forgetNews({Array: {prototype: array}, Promise: promise, Iterator: iterator}: Members): void {
  delete array.toSorted
  delete promise.try
  delete promise.withResolvers
  // A world without an Iterator is left alone: the optional chain then skips the deletion.
  for (const name of [
    'drop',
    'every',
    'filter',
    'find',
    'flatMap',
    'forEach',
    'map',
    'reduce',
    'some',
    'take',
  ])
    delete iterator?.prototype[name]
}

/**
 * Gives the program's own world what a phone would, each thing as simple as the program can live with. Returns how to
 * tell it of something that happens to the phone.
 */
export function equip(
  world: Members,
  system: System,
  screen: VirtualScreen,
  services: PhoneServices,
  life: AbortSignal,
  complain: (problem: unknown) => void,
  follow: Follow,
  device: Members,
): (event: string, details: object) => void {
  forgetNews(world)
  // Work that is still queued when the life ends does nothing when its turn comes. Errors are
  // caught here because one thrown out of a timer would end the Node.js process.
  const run = (act: Function, ...given: unknown[]) => {
    if (life.aborted) return
    try {
      return act(...given)
    } catch (error) {
      // Something thrown that has no stack, such as a plain string, is passed on as it is.
      complain((error as Error)?.stack ?? error)
    }
  }
  // The answer comes after the current call has returned, so the program never gets it in the
  // middle of its own request.
  const soon = (act: Function, ...given: unknown[]) => void setImmediate(run, act, ...given)

  const {texts, said} = services
  const screenReader = idle({
    announceForAccessibility: (text: string) => void said.push(text),
    announceForAccessibilityWithOptions: (text: string) => void said.push(text),
  })
  const {width, height, textScale, colors, language} = screen.setup
  // At 160 dots per inch, Android's baseline, one unit is one pixel, so the setup's sizes serve as
  // physical pixels unchanged.
  const window = {width, height, scale: 1, fontScale: textScale, densityDpi: 160}
  const isRTL = language === 'ar'
  // Order matters: the system's own modules replace entries of the same name above them, and give
  // way to those below.
  const modules: Members = {
    NativeReactNativeFeatureFlagsCxx: new Proxy({}, {get: () => () => false}),
    NativeDOMCxx: idle({...screen.uiManager, linkRootNode: () => ({}), isConnected: () => true}),
    NativeMicrotasksCxx: {queueMicrotask: (act: Function) => queueMicrotask(() => run(act))},
    NativeIdleCallbacksCxx: {requestIdleCallback: soon},
    ...systems[system].modules,
    AccessibilityInfo: screenReader,
    AccessibilityManager: screenReader,
    AppState: idle({
      getConstants: () => ({initialAppState: services.appState}),
      getCurrentAppState: (tell: Function) => soon(tell, {app_state: services.appState}),
    }),
    Appearance: idle({getColorScheme: () => colors}),
    DeviceInfo: constants({Dimensions: {windowPhysicalPixels: window, screenPhysicalPixels: window}}),
    I18nManager: constants({isRTL, doLeftAndRightSwapInRTL: true}),
    SourceCode: constants({}),
    StatusBarManager: constants({}),
    UIManager: constants({}),
    RNCSafeAreaContext: constants({}),
    RNSVGSvgViewModule: {
      // The picture is made when its turn comes, from the views that are on the screen by then.
      toDataURL: (tag: number, _: object, tell: Function) => soon(() => tell(screen.pictureOf(tag))),
    },
    ExceptionsManager: idle({reportException: ({message}: Members) => complain(message)}),
    MLRNLogModule: idle({onLog: () => ({remove() {}})}),
    [systems[system].animator]: idle({
      startAnimatingNode(_id: number, _node: number, {iterations, toValue}: Members, tell: Function) {
        // An animation ends at its final value without steps between. One that repeats forever
        // (-1) never reports an end.
        if (iterations !== -1) soon(tell, {finished: true, value: toValue})
      },
    }),
    RNCAsyncStorage: {
      getAllKeys: (tell: Function) => soon(tell, null, [...texts.keys()]),
      // A key without a text yields undefined beside it, and the answers keep the order of the
      // keys.
      multiGet: (keys: string[], tell: Function) =>
        soon(
          tell,
          null,
          keys.map(key => [key, texts.get(key)]),
        ),
      multiSet(entries: [string, string][], tell: Function) {
        for (const [key, text] of entries) texts.set(key, text)
        soon(tell, null)
      },
      multiRemove(keys: string[], tell: Function) {
        for (const key of keys) texts.delete(key)
        soon(tell, null)
      },
    },
  }

  const parts = new Map<string, () => Members>()
  const silent = () => {}
  Object.assign(world, {
    window: world,
    global: world,
    console: {log: silent, info: silent, debug: silent, assert: silent, warn: complain, error: complain},
    // The plus turns the timer object of Node.js into its number, which clearTimeout accepts as
    // well.
    setTimeout: (act: Function, delay = 0, ...given: unknown[]) => +setTimeout(run, delay, act, ...given),
    clearTimeout: (id: number) => clearTimeout(id),
    setInterval: (act: Function, delay = 0, ...given: unknown[]) => +setInterval(run, delay, act, ...given),
    clearInterval: (id: number) => clearInterval(id),
    requestAnimationFrame: (act: Function) => +setTimeout(() => run(act, performance.now()), 16),
    cancelAnimationFrame: (id: number) => clearTimeout(id),
    nativePerformanceNow: () => performance.now(),
    TextEncoder,
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, part: () => Members) => parts.set(name, part),
    nativeFabricUIManager: screen.uiManager,
    nativeRuntimeScheduler: scheduler(soon),
    nativeModuleProxy: new Proxy(
      {},
      {get: (_, name: string) => modules[name] ?? (idleModules.test(name) ? idle({}) : null)},
    ),
    expo: expoModules(system, services, follow, device),
  })
  // The emitter has to be registered before the first event. Its function is called anew for each
  // event, and outside of the guard, so an error reaches the caller.
  return (event, details) => void parts.get('RCTDeviceEventEmitter')!().emit(event, details)
}

/** Runs each task on its own, whatever its rank. */
function scheduler(soon: (act: Function) => void): Members {
  const schedule = (_rank: number, act: Function | undefined) => {
    // The function sits in an object so that cancelling can still empty it while the task waits.
    const task = {act}
    const work = () => {
      // A task that returns a function goes on with it in a later turn: one that does so once
      // takes two turns.
      const next = task.act?.(false)
      task.act = typeof next === 'function' ? next : undefined
      if (task.act) soon(work)
    }
    soon(work)
    return task
  }
  return {
    unstable_scheduleCallback: schedule,
    unstable_cancelCallback(task: {act: Function | undefined}) {
      task.act = undefined
    },
    unstable_shouldYield: () => false,
    unstable_requestPaint() {},
    unstable_now: () => performance.now(),
    // Matches the normal priority below, whatever rank a task was given.
    unstable_getCurrentPriorityLevel: () => 3,
    unstable_ImmediatePriority: 1,
    unstable_UserBlockingPriority: 2,
    unstable_NormalPriority: 3,
    unstable_LowPriority: 4,
    unstable_IdlePriority: 5,
  }
}
