import { Children, isValidElement, type ReactNode } from 'react';

const MISUSE =
  'If component must have exactly one True and one False component as children (or contain neither a True nor False components)';

/** Shows its children when the condition holds; with an `If.True` and an `If.False` in it, one of those two. */
export function If({ condition, children }: { condition: unknown; children?: ReactNode }) {
  const parts = Children.toArray(children);
  const isBranch = (part: ReactNode, branch?: typeof True) =>
    isValidElement(part) && (branch ? part.type === branch : part.type === True || part.type === False);
  if (parts.length === 2 && isBranch(parts[0], True) && isBranch(parts[1], False)) {
    return condition ? parts[0] : parts[1];
  }
  if (parts.some((part) => isBranch(part))) {
    throw new Error(MISUSE);
  }
  return condition ? children : null;
}

function True({ children }: { children?: ReactNode }) {
  return children;
}

function False({ children }: { children?: ReactNode }) {
  return children;
}

If.True = True;
If.False = False;
