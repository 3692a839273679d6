export const writeTo = (address: string) => address && ` Blijft dit gebeuren? Mail ons via ${address}.`;
