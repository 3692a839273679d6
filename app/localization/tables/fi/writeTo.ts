export const writeTo = (address: string) => address && ` Jos tämä toistuu, kirjoita meille: ${address}`;
