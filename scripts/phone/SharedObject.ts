export class EventEmitter {
  private listeners: {[event: string]: Set<Function>} = {}

  addListener(event: string, listener: Function) {
    this.listeners[event] ??= new Set()
    this.listeners[event].add(listener)
    return {remove: () => this.removeListener(event, listener)}
  }

  removeListener(event: string, listener: Function) {
    this.listeners[event]?.delete(listener)
  }

  removeAllListeners(event: string) {
    this.listeners[event]?.clear()
  }

  emit(event: string, ...details: unknown[]) {
    for (const listener of [...(this.listeners[event] ?? [])]) listener(...details)
  }
}

/** Lives half in the program and half in the phone. */
export class SharedObject extends EventEmitter {
  release() {}
}
