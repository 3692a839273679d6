/**
 * The one seam between the app and the phone. Each file of this folder defines one service;
 * app code calls it as `deviceInfo().getBrand()`, and a test or a scenario replaces it, whole or in part,
 * with `replaceService(deviceInfo, { getBrand: () => 'samsung' })`.
 */
export interface Service<T extends object> {
  (): T;
  /** Used by `replaceService`; app code calls the service itself. */
  readonly slot: ServiceSlot<T>;
}

interface ServiceSlot<T extends object> {
  create: () => T;
  real?: T;
  replacement?: T;
}

const replaced = new Set<ServiceSlot<object>>();

/** `create` runs at the first use, never while modules load. */
export function defineService<T extends object>(create: () => T): Service<T> {
  const slot: ServiceSlot<T> = { create };
  const service = () => slot.replacement ?? getReal(slot);
  return Object.assign(service, { slot });
}

/** Members that `members` leaves out keep answering as before. Gives the function that undoes this replacement. */
export function replaceService<T extends object>(service: Service<T>, members: Partial<T>): () => void {
  const { slot } = service;
  const previous = slot.replacement;
  // The real service is made only when a member is missing: it may be one that cannot start here.
  slot.replacement = new Proxy(members as T, {
    get: (own, name) => Reflect.get(name in own ? own : (previous ?? getReal(slot)), name),
  });
  replaced.add(slot as ServiceSlot<object>);
  return () => {
    slot.replacement = previous;
  };
}

/** Puts every replaced service back; the set-up of the tests calls it after each test. */
export function restoreServices(): void {
  for (const slot of replaced) {
    slot.replacement = undefined;
  }
  replaced.clear();
}

function getReal<T extends object>(slot: ServiceSlot<T>): T {
  slot.real ??= slot.create();
  return slot.real;
}
