/** For a badge: "9+" for more than `max`, and nothing where there is nothing to tell. */
export function getItemCountDisplayString(count: number | undefined, max: number, showZero = true): string | undefined {
  if (typeof count !== 'number' || (count === 0 && !showZero)) {
    return undefined;
  }
  return count > max ? `${max}+` : String(count);
}
