import { act, type ReactElement } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished } from 'vitest';

export interface Drawn {
  /** What stands on the page, modals included. */
  page: HTMLElement;
  /** The control with that test identifier, name or text. */
  find(name: string): HTMLElement;
  press(name: string): Promise<void>;
  /** Types into a field, over what stands in it. */
  fill(name: string, text: string): Promise<void>;
  /** Draws again, with other properties. */
  update(element: ReactElement): Promise<void>;
  remove(): Promise<void>;
}

/**
 * Until the screens have heard of a change: that takes some turns, each of which begins after what waited before it. On a
 * busy machine, a pause of some milliseconds can be over sooner.
 */
export const settle = () =>
  act(async () => {
    for (let turns = 0; turns < 5; turns++) {
      await new Promise((resolve) => setTimeout(resolve, 0));
    }
  });

/** Draws components as a browser does. For tests that start with `// @vitest-environment page`. */
export async function draw(element: ReactElement): Promise<Drawn> {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const page = document.body;
  const root = createRoot(page.appendChild(document.createElement('div')));
  const remove = () => act(async () => root.unmount());
  onTestFinished(async () => {
    await remove();
    page.replaceChildren();
  });
  const find = (name: string) => {
    const found = [...page.querySelectorAll<HTMLElement>('[data-testid],[aria-label],[role],input,textarea')].filter(
      (candidate) =>
        [candidate.dataset.testid, candidate.getAttribute('aria-label'), candidate.textContent].includes(name),
    );
    const innermost = found.at(-1);
    if (!innermost) {
      throw new Error(`There is no "${name}" in: ${page.innerHTML}`);
    }
    return innermost;
  };
  await act(async () => root.render(element));
  return {
    page,
    find,
    press: (name) => act(async () => find(name).click()),
    fill: (name, text) =>
      act(async () => {
        const field = find(name);
        // A value that is set in the usual way goes by the listeners of React.
        Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')?.set?.call(field, text);
        field.dispatchEvent(new Event('input', { bubbles: true }));
      }),
    update: (next) => act(async () => root.render(next)),
    remove,
  };
}
