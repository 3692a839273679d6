/** What stands before the first comma: the street and number. */
export function getAddressPartFromFormattedAddress(text: string): string {
  return text.split(',', 1)[0] ?? '';
}

/**
 * The lines of a place in one. A town that stands for a place without a street is both its address and its postal
 * district, and is told once; not at all below a first line that says the same.
 */
export function joinAddress(parts: readonly (string | null | undefined)[], firstLine?: string | null): string {
  const text = [...new Set(parts.filter(Boolean))]
    // In some countries the town's state follows it: "Boise, Idaho".
    .filter((part, i, all) => !all[i + 1]?.startsWith(`${part}, `))
    .join(', ');
  return text === firstLine ? '' : text;
}
