import {readFileSync} from 'node:fs'
import {setTimeout as wait} from 'node:timers/promises'
import {createContext, runInContext} from 'node:vm'
import {equip} from './equip'
import type {Members} from './idle'
import {PhoneServices} from './PhoneServices'
import {type PhoneSetup, usualPhone} from './PhoneSetup'
import {type System, systems} from './systems'
import {VirtualFiles} from './VirtualFiles'
import {VirtualPhotos} from './VirtualPhotos'
import {textOf, type View, VirtualScreen} from './VirtualScreen'

/** How long a test waits for something to appear, in milliseconds. */
const patience = 20_000
/** In milliseconds: by then a page has drawn the last answer. */
const drawingTime = 60
const keyboardHeight = 300

/**
 * Runs the phone version without a phone: whatever a phone gives the program has a stand-in here, as simple as the
 * program can live with. What a person does fails when it leads to nothing, or when the program has complained.
 */
export class VirtualPhone {
  readonly #complaints = new Set<string>()
  readonly #complain = (...problem: unknown[]) => void this.#complaints.add(problem.join(' '))
  readonly #screen: VirtualScreen
  readonly #services: PhoneServices
  /** The program's own, for as long as it runs. */
  #world: Members = {}
  #life: AbortController | undefined
  #emit: (event: string, details: object) => void = () => {}
  #windows = 0
  readonly photos: VirtualPhotos
  readonly #device: Members
  /** How many answers of the school service are on their way, and when the last one came. */
  #awaited = 0
  #answeredAt = 0

  constructor(
    private readonly program: string,
    private readonly schoolUrl: string,
    private readonly system: System,
    private readonly setup: PhoneSetup = usualPhone,
  ) {
    this.#screen = new VirtualScreen(setup, systems[system].bars, this.#complain)
    const files = new VirtualFiles(system, (...request) => this.#follow(this.#services.send(...request)))
    this.photos = new VirtualPhotos(files)
    const loader = {
      isLoaded: () => this.#life !== undefined,
      load: () => this.#load(),
      end: () => this.endProgram(),
    }
    this.#services = new PhoneServices(system, loader, this.#complain)
    this.#device = {
      ExpoLocalization: {getLocales: () => [{languageTag: setup.language}]},
      FileSystem: files.module,
      ...this.photos.modules,
      ...this.#services.modules,
    }
    this.start()
  }

  #load(): void {
    this.#life = new AbortController()
    const {signal} = this.#life
    const context = createContext({SCHOOL_SETTINGS: {apiUrl: this.schoolUrl}})
    this.#world = runInContext('globalThis', context)
    this.#emit = equip(
      this.#world,
      this.system,
      this.#screen,
      this.#services,
      signal,
      (...problem: unknown[]) => signal.aborted || this.#complain(...problem),
      answer => untilEnd(signal, this.#follow(answer)),
      this.#device,
    )
    runInContext(this.program, context, {filename: 'program.js'})
  }

  /** Somebody taps on its icon. */
  start(): void {
    this.#services.appState = 'active'
    if (!this.#life) this.#load()
    this.#emit('appStateDidChange', {app_state: 'active'})
    const rootTag = 1 + 10 * this.#windows++
    this.#world.RN$AppRegistry.runApplication('main', {rootTag, initialProps: {}}, 1)
  }

  /** Its window is swiped away. Tasks that the phone runs for the program go on. */
  swipeAway(): void {
    this.#services.appState = 'background'
    this.#emit('appStateDidChange', {app_state: 'background'})
    this.#world.RN$stopSurface(1 + 10 * (this.#windows - 1))
  }

  /** The phone needs its memory for something else. */
  endProgram(): void {
    this.#services.appState = 'background'
    this.#life?.abort()
    this.#life = undefined
    this.#services.tell = () => {}
    this.#screen.clear()
  }

  /** Its user deletes the program, and somebody installs it again. An iPhone keeps the secrets meanwhile. */
  installAnew(): void {
    this.endProgram()
    this.#services.texts.clear()
    if (this.system === 'android') this.#services.secrets.clear()
    this.start()
  }

  /** The school sends a message while nobody sees the program, and somebody taps on what the phone shows of it. */
  async openMessage(message: {readonly title: string; readonly [name: string]: string}): Promise<void> {
    this.#services.receive(message)
    await this.#until(() => this.#services.findNotice(message.title) !== undefined, message.title)
    this.#services.answer(message.title)
    this.start()
  }

  /** The phone lies locked on a table, and shows a message that the program has to draw. */
  async showWhileLocked(message: {readonly title: string; readonly [name: string]: string}): Promise<void> {
    this.endProgram()
    this.#services.isLocked = true
    this.#services.handOver(message)
    await this.#until(() => this.#services.findNotice(message.title) !== undefined, message.title)
    this.#services.isLocked = false
  }

  moveTo = (latitude: number, longitude: number) => this.#services.moveTo(latitude, longitude)

  set hasReception(hasReception: boolean) {
    this.#services.hasReception = hasReception
  }

  /** Opens a page as a link from outside does. */
  async open(page: string): Promise<void> {
    this.#emit('url', {url: `sudrin-staff:/${page}`})
    await this.#rest()
    await this.#until(() => this.#texts.length > 0, page)
  }

  async see(text: string): Promise<void> {
    await this.#until(() => this.#texts.some(shown => shown.includes(text)), text)
  }

  /** What the screen reader says by itself. */
  async hear(text: string): Promise<void> {
    await this.#until(() => this.#services.said.includes(text), `The spoken "${text}"`)
  }

  /** For a view without a text; `kind` is the phone's name for it. */
  async seeView(kind: string): Promise<View> {
    const find = () => this.#screen.visible.find(view => view.kind === kind)
    await this.#until(() => find() !== undefined, kind)
    return find()!
  }

  /** What it draws within its window, and who says where that lies. */
  get screen(): Pick<VirtualScreen, 'roots' | 'layOut' | 'tellFrames'> {
    return this.#screen
  }

  /** From the first page, with a password. */
  async signIn(account: string, password: string): Promise<void> {
    const texts: {readonly [key: string]: string} = JSON.parse(
      readFileSync(`assets/language/${this.setup.language}.json`, 'utf8'),
    )
    await this.tap(texts['Sign in with password']!)
    await this.type(texts['Email or phone number']!, account)
    await this.type(texts.Password!, password)
    await this.tap(texts['Sign in']!)
    await this.#until(() => !this.#texts.includes(texts['Sign in']!), 'The first page')
  }

  /** The view is found by all that it says, or by a part of that. */
  async tap(name: string | RegExp): Promise<void> {
    const view = await this.#find(name, ({props}) => props.onClick === true)
    const touch = {identifier: 0, pageX: 9, pageY: 9, locationX: 9, locationY: 9, target: view.tag}
    this.#screen.tell(view, {topTouchStart: {touches: [touch], changedTouches: [touch]}})
    await wait(drawingTime)
    this.#screen.tell(view, {topTouchEnd: {touches: [], changedTouches: [touch]}})
    await this.#rest()
  }

  async goBack(): Promise<void> {
    // An iPhone has no button for it.
    if (this.system === 'ios') return this.#swipeBack()
    this.#emit('hardwareBackPress', {})
    await this.#rest()
  }

  /** From the right side of the screen, where Arabic lines begin. */
  async #swipeBack(): Promise<void> {
    const view = this.#screen.visible.findLast(({kind}) => kind === 'RCTView')!
    const at = (way: number) => {
      const pageX = this.setup.width - 5 - way
      return {
        identifier: 0,
        pageX,
        pageY: 400,
        locationX: pageX,
        locationY: 400,
        target: view.tag,
        timestamp: way + 1,
      }
    }
    this.#screen.tell(view, {topTouchStart: {touches: [at(0)], changedTouches: [at(0)]}})
    for (let way = 20; way <= 200; way += 20)
      this.#screen.tell(view, {topTouchMove: {touches: [at(way)], changedTouches: [at(way)]}})
    this.#screen.tell(view, {topTouchEnd: {touches: [], changedTouches: [at(200)]}})
    await this.#rest()
  }

  /** With two fingers. Fails when the picture is no sharper then, or when moving it would turn the page. */
  async enlargePicture(): Promise<void> {
    const picture = () => this.#screen.visible.findLast(({kind}) => kind.includes('ExpoImage'))!
    await this.#until(() => picture() !== undefined, 'a picture')
    const view = picture()
    const fingersAt = (distance: number) =>
      [0, 1].map(identifier => {
        const at = 200 + (identifier - 0.5) * distance
        return {
          identifier,
          pageX: at,
          pageY: 300,
          locationX: at,
          locationY: 300,
          target: view.tag,
          timestamp: distance,
        }
      })
    const touch = (event: string, distance: number, isOver = false) => {
      const fingers = fingersAt(distance)
      this.#screen.tell(view, {[event]: {touches: isOver ? [] : fingers, changedTouches: fingers}})
    }
    touch('topTouchStart', 100)
    touch('topTouchMove', 110)
    touch('topTouchMove', 250)
    touch('topTouchEnd', 250, true)
    await wait(drawingTime)
    const pages = this.#screen.commands.findLast(command => command.startsWith('setScrollEnabled'))
    const [{scale}] = picture().props.transform as [{scale: number}]
    if (scale >= 1 || pages !== 'setScrollEnabledImperatively(false)')
      throw new Error('An enlarged photo is not sharp, or turns the page when it is moved')
  }

  /** Letter by letter; then the keyboard is put away. Returns what the field shows. */
  async type(name: string, text: string): Promise<unknown> {
    const find = () => this.#find(name, this.#isField)
    const field = await find()
    this.#screen.tell(field, {topFocus: {}})
    await wait(drawingTime)
    this.#screen.commands.length = 0
    if (this.system === 'ios') this.#emit('keyboardWillShow', {endCoordinates: {height: keyboardHeight}})
    await wait(drawingTime)
    this.#emit('keyboardDidShow', {endCoordinates: {height: keyboardHeight}})
    await wait(drawingTime)
    const isFound =
      this.system === 'android' || this.#screen.commands.some(command => command.startsWith('scrollTo('))
    if (!isFound || !this.#screen.endsAbove(keyboardHeight, await find()))
      throw new Error(`The keyboard hides "${name}"`)
    for (let length = 1; length <= text.length; length++) {
      const selection = {start: length, end: length}
      this.#screen.tell(field, {
        topChange: {text: text.slice(0, length), eventCount: length, selection},
        topSelectionChange: {selection},
      })
      await wait(1)
    }
    this.#emit(this.system === 'ios' ? 'keyboardWillHide' : 'keyboardDidHide', {endCoordinates: {height: 0}})
    await this.#rest()
    return (await find()).props.text
  }

  /** Presses the keyboard's Enter in a field. Returns the name of the one where the cursor is then. */
  async pressEnter(name: string): Promise<unknown> {
    const field = await this.#find(name, this.#isField)
    this.#screen.tell(field, {topFocus: {}})
    this.#screen.tell(field, {topSubmitEditing: {text: ''}})
    await wait(drawingTime)
    return this.#screen.focused && this.#screen.nameOf(this.#screen.focused)
  }

  readonly #isField = ({kind}: View) => systems[this.system].textFields.includes(kind)

  get #texts(): readonly string[] {
    return this.#screen.visible.filter(({kind}) => kind === 'RCTText').map(textOf)
  }

  async #find(name: string | RegExp, fits: (view: View) => boolean): Promise<View> {
    const isCalled = (label: string) => (typeof name === 'string' ? label === name : name.test(label))
    const find = () => this.#screen.visible.find(view => fits(view) && isCalled(this.#screen.nameOf(view)))
    await this.#until(() => find() !== undefined, String(name))
    return find()!
  }

  async #until(isThere: () => boolean, what: string): Promise<void> {
    for (const end = Date.now() + patience; ; await wait(20)) {
      if (this.#complaints.size)
        throw new Error(`Before "${what}" came:\n${[...this.#complaints].join('\n')}`)
      if (isThere()) return
      if (Date.now() > end) throw new Error(`"${what}" does not come. There is: ${this.#texts.join(' | ')}`)
    }
  }

  async #follow<Answer>(answer: Promise<Answer>): Promise<Answer> {
    this.#awaited++
    try {
      return await answer
    } finally {
      this.#awaited--
      this.#answeredAt = Date.now()
    }
  }

  async #rest(): Promise<void> {
    await wait(drawingTime)
    for (const end = Date.now() + patience; Date.now() < end; await wait(10))
      if (this.#awaited === 0 && Date.now() > this.#answeredAt + drawingTime) return
  }
}

/** A program that has ended hears no answer any more, and does nothing about it. */
const untilEnd = <Answer>(life: AbortSignal, answer: Promise<Answer>): Promise<Answer> =>
  new Promise((resolve, reject) => {
    answer.then(
      value => life.aborted || resolve(value),
      error => life.aborted || reject(error),
    )
  })
