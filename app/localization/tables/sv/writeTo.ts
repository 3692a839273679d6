export const writeTo = (address: string) => address && ` Mejla oss på ${address} om det händer igen.`;
