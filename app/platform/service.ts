import { processState } from './processState';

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
  real?: T;
  /** The newest comes first. Each answers for the members that it has. */
  replacements: Partial<T>[];
  /** Asks the replacements, then the real service. */
  layered?: T;
}

const slots: ServiceSlot<object>[] = [];

/** `create` runs at the first use, never while modules load. */
export function defineService<T extends object>(create: () => T): Service<T> {
  const slot = processState<ServiceSlot<T>>(() => ({ replacements: [] }));
  slots.push(slot as ServiceSlot<object>);
  const getReal = () => {
    slot.real ??= create();
    return slot.real;
  };
  const createLayered = () =>
    new Proxy({} as T, {
      // The real service is made only when a member is missing: it may be one that cannot start here.
      get: (_, name) => Reflect.get(slot.replacements.find((members) => name in members) ?? getReal(), name),
    });
  const service = () => {
    if (slot.replacements.length === 0) {
      return getReal();
    }
    slot.layered ??= createLayered();
    return slot.layered;
  };
  return Object.assign(service, { slot });
}

/**
 * Members that `members` leaves out keep answering as before. Gives the function that undoes this replacement, and none
 * of those that came before or after it. The tests' set-up undoes all of them after each test.
 */
export function replaceService<T extends object>({ slot }: Service<T>, members: Partial<T>): () => void {
  slot.replacements.unshift(members);
  return () => {
    slot.replacements = slot.replacements.filter((replacement) => replacement !== members);
  };
}

/** For tests that start the process anew on the same phone. Gives the function that puts all replacements back. */
export function holdReplacements(): () => void {
  const held = slots.map(({ replacements }) => replacements);
  return () => {
    for (const [index, replacements] of held.entries()) {
      const slot = slots[index];
      if (slot) {
        slot.replacements = replacements;
      }
    }
  };
}
