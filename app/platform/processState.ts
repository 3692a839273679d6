const resets: (() => void)[] = [];

/**
 * What a module remembers while the process runs, in place of `let` variables and collections at its top:
 * `const memory = processState(() => ({ config: undefined as Config | undefined }))`, then `memory.config`.
 * The tests' set-up puts all of it back after each test. `create` gives plain values and calls no other module, since it
 * runs while modules load. What only saves work and can never be wrong, such as a formatter, needs none of this.
 */
export function processState<State extends object>(create: () => State): State {
  const state = create();
  resets.push(() => {
    for (const name of Object.keys(state)) {
      delete state[name as keyof State];
    }
    Object.assign(state, create());
  });
  return state;
}

/** As if the process had just started. */
export function resetProcessState(): void {
  for (const reset of resets) {
    reset();
  }
}
