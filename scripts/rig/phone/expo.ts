/**
 * Listeners are kept in a set per event name, and the other classes inherit this.
 */
type Listener = (...args: unknown[]) => void;

// Replacements for the classes that Expo's native code provides to all of its modules.
class EventEmitter {
  private readonly listeners = new Map<string, Set<Listener>>();

  addListener(event: string, listener: Listener) {
    const eventListeners = this.listeners.get(event) ?? new Set();
    // Adding the same listener twice keeps it once.
    this.listeners.set(event, eventListeners.add(listener));
    return { remove: () => void eventListeners.delete(listener) };
  }

  emit(event: string, ...args: unknown[]) {
    // Iterates over a copy, so listeners added during the call wait for the next `emit`.
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener(...args);
  }
}
export class NativeModule extends EventEmitter {}
export class SharedObject extends EventEmitter {
  release() {}
}
class SharedRef extends SharedObject {}

export const expoClasses = { EventEmitter, NativeModule, SharedObject, SharedRef };
