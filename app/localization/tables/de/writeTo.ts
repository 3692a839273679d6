export const writeTo = (address: string) => address && ` Wenn das wieder passiert, schreib uns an ${address}.`;
