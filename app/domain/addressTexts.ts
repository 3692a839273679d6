/** What stands before the first comma: the street and number. */
export function getAddressPartFromFormattedAddress(text: string): string {
  return text.split(',', 1)[0] ?? '';
}
