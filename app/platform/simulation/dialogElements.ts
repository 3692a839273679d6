// The few elements of which the stand-ins for pages of the system are made.

/** A control with its name above it. */
export function label(text: string, input: HTMLInputElement): HTMLLabelElement {
  const element = create('label', { style: 'display: grid; gap: 4px' }, text);
  element.append(input);
  return element;
}

export function create<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  { style, ...attributes }: Record<string, string>,
  text = '',
): HTMLElementTagNameMap[Name] {
  const element = document.createElement(name);
  for (const [attribute, value] of Object.entries(attributes)) {
    element.setAttribute(attribute, value);
  }
  // The page's policy lets scripts style elements, but no attributes.
  element.style.cssText = style ?? '';
  element.textContent = text;
  return element;
}
