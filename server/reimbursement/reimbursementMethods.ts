type Attributes = Readonly<Record<string, unknown>>;

/** How a workplace paid before a day. The earliest comes first. */
type FormerMethod = readonly [endDay: string, method: unknown];

/** "standard", "custom" or "none", as it was or is on a day such as "2024-05-31". */
export function getMethodOn(day: string, organisation: Attributes | undefined): unknown {
  const former = getFormerMethods(organisation).find(([endDay]) => day < endDay);
  return former ? former[1] : organisation?.reimbursementMethod;
}

/** What changes of a workplace that is to pay in another way, from a day on or, without one, for all trips. */
export function changeMethod(organisation: Attributes, method: string, from = ''): Attributes {
  const former = getFormerMethods(organisation);
  const kept = former.filter(([endDay]) => endDay < from);
  const [, before] = former[kept.length] ?? [from, organisation.reimbursementMethod];
  const isSettled = !from || before === method;
  return { reimbursementMethod: method, formerMethods: isSettled ? kept : [...kept, [from, before]] };
}

/** On which another way of paying began. */
export const listChangeDays = (organisation: Attributes): string[] =>
  getFormerMethods(organisation).map(([day]) => day);

function getFormerMethods(organisation: Attributes | undefined): readonly FormerMethod[] {
  return (organisation?.formerMethods as readonly FormerMethod[] | undefined) ?? [];
}
