const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';

/** Base64 of Latin-1 texts, in which each character stands for one byte. */
export const Base64 = { btoa, atob };

function btoa(text = ''): string {
  const codes = Array.from({ length: text.length }, (_, index) => text.charCodeAt(index));
  if (codes.some((code) => code > 255)) {
    throw new Error("'btoa' failed: The string to be encoded contains characters outside of the Latin1 range.");
  }
  const letters = regroupBits(codes, 8, 6, true).map((value) => ALPHABET.charAt(value));
  return letters.join('') + '='.repeat((4 - (letters.length % 4)) % 4);
}

/** Skips blanks, line breaks and all else outside the alphabet; the padding may be missing. */
function atob(text = ''): string {
  const letters = text.replace(/[^A-Za-z0-9+/]/g, '');
  if (letters.length % 4 === 1) {
    throw new Error("'atob' failed: The string to be decoded is not correctly encoded.");
  }
  const values = Array.from(letters, (letter) => ALPHABET.indexOf(letter));
  return regroupBits(values, 6, 8, false)
    .map((code) => String.fromCharCode(code))
    .join('');
}

/** Reads values of `fromSize` bits as values of `toSize` bits; the bits left over fill one more value or are dropped. */
function regroupBits(values: number[], fromSize: number, toSize: number, keepRest: boolean): number[] {
  const result: number[] = [];
  let bits = 0;
  let count = 0;
  for (const value of values) {
    bits = (bits << fromSize) | value;
    count += fromSize;
    while (count >= toSize) {
      count -= toSize;
      result.push(bits >> count);
      bits &= (1 << count) - 1;
    }
  }
  if (keepRest && count > 0) {
    result.push(bits << (toSize - count));
  }
  return result;
}
