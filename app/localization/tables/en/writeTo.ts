/** Ends a text about something that failed. Nothing where the support has no address. */
export const writeTo = (address: string) => address && ` If this keeps happening, write to ${address}.`;
