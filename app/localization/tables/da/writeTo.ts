export const writeTo = (address: string) => address && ` Sker det igen, så skriv til ${address}.`;
