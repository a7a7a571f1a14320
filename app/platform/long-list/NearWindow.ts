import type {RefObject} from 'react'

type Listener = (isNear: boolean, height: number) => void

/**
 * Tells the parts of a scrolled page when they come near the window and when they leave it.
 * One comes in at a time, the latest first, so that every frame is drawn in time however fast the page moves.
 */
export class NearWindow {
  #observer: IntersectionObserver | undefined
  readonly #listeners = new Map<Element, Listener>()
  readonly #coming = new Set<Element>()
  #frame = 0

  constructor(private readonly scroller: RefObject<HTMLElement | null>) {}

  watch(part: HTMLElement, listener: Listener): () => void {
    this.#observer ??= new IntersectionObserver(entries => this.#sort(entries), {
      root: this.scroller.current,
      rootMargin: '600px 0px',
    })
    this.#listeners.set(part, listener)
    this.#observer.observe(part)
    return () => {
      this.#listeners.delete(part)
      this.#coming.delete(part)
      this.#observer!.unobserve(part)
    }
  }

  #sort(entries: readonly IntersectionObserverEntry[]): void {
    for (const {target, isIntersecting, boundingClientRect} of entries) {
      if (isIntersecting) this.#coming.add(target)
      else if (!this.#coming.delete(target) && !target.contains(document.activeElement)) {
        // A field that is being typed into stays, however far it is scrolled away.
        this.#listeners.get(target)?.(false, boundingClientRect.height)
      }
    }
    if (this.#coming.size > 0 && this.#frame === 0) this.#frame = requestAnimationFrame(() => this.#letIn())
  }

  #letIn(): void {
    const next = [...this.#coming].at(-1)
    this.#frame = 0
    if (!next) return
    this.#coming.delete(next)
    this.#listeners.get(next)?.(true, 0)
    if (this.#coming.size > 0) this.#frame = requestAnimationFrame(() => this.#letIn())
  }
}
