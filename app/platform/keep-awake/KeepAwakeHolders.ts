/** The screen stays on while any of its holders needs it. */
export class KeepAwakeHolders {
  readonly #owners = new Set<object>()

  constructor(private readonly keepAwake: (isAwake: boolean) => void) {}

  get isHeld(): boolean {
    return this.#owners.size > 0
  }

  acquire(owner: object): void {
    const wasHeld = this.isHeld
    this.#owners.add(owner)
    if (!wasHeld) this.keepAwake(true)
  }

  release(owner: object): void {
    if (this.#owners.delete(owner) && !this.isHeld) this.keepAwake(false)
  }
}
