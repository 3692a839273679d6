export const writeTo = (address: string) => address && ` Si cela se reproduit, écrivez-nous à ${address}.`;
