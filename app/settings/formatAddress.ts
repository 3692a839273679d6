/** One line of several parts of an address, whatever line ends and commas they bring. */
export function formatAddress(parts: readonly string[]): string {
  return parts
    .map((part) =>
      part
        .replace(/[\r\n]/g, '')
        .replace(/[\s,]+$/, '')
        .trim(),
    )
    .filter(Boolean)
    .join(', ');
}

export const formatAddressFromMultilineStr = (address?: string | null): string =>
  formatAddress((address ?? '').split('\n'));
