import { joinAddress } from '../domain/addressTexts';

/** One line of several parts of an address, whatever line ends and commas they bring. */
export function formatAddress(parts: readonly string[]): string {
  return joinAddress(
    parts.map((part) =>
      part
        .replace(/[\r\n]/g, '')
        .replace(/[\s,]+$/, '')
        .trim(),
    ),
  );
}

export const formatAddressFromMultilineStr = (address?: string | null): string =>
  formatAddress((address ?? '').split('\n'));
