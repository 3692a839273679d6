import { findExceededRate } from '../../app/domain/rateAmounts';
import { getCurrencyId, getDistanceUnit } from '../../app/localization/countries';
import { getToday, isDay } from '../localTimes';
import { getFirstOpenDay } from '../reimbursement/rateDays';
import type { StandardRate } from '../reimbursement/standardRates';
import type { Wording } from '../wording/wording';
import { createErrorMark, createErrorText, createRadios, type Fields } from './formParts';
import { type Html, html } from './html';
import type { Visitor } from './personalPages';
import { describeRate, getPaidTypes } from './rateParts';

export const METHODS = ['standard', 'custom', 'none'] as const;

/** How one workplace pays. `errors` are by the names of the fields. */
export function createFields(id: string, { countryId, wording }: Visitor, fields: Fields, errors: Fields = {}): Html {
  const countryName = wording.country(countryId);
  const choices = METHODS.map((value) => ({
    value,
    title: wording.t(`setup.reimbursement.rates.${value}.title`, { countryName }),
    text: wording.t(`setup.reimbursement.rates.${value}.description`, { countryName }),
  }));
  const unit = getDistanceUnit(countryId) ?? 'km';
  const currency = getCurrencyId(countryId) ?? '';
  const createDay = (field: 'from' | 'start') => html`<label>${wording.t('pages.rates.from')}
    <input type="date" name="${field}.${id}" value="${fields[field]}"${createErrorMark(errors[field])}>
    ${createErrorText(errors[field])}</label>`;
  const createAmount = (type: number) => {
    const typed = fields[`amount${type}`];
    const error = errors[`amount${type}`];
    // What is wrong with an amount that can be read is only a question.
    const isAsked = Boolean(error && readAmount(typed));
    const isSure = !error && Boolean(typed) && typed === fields[`sure${type}`];
    const sure = html`name="sure${type}.${id}" value="${typed}"`;
    return html`<div><label>${wording.t('pages.rates.custom', { type: wording.tripType(type), currency, unit })}
      <input name="amount${type}.${id}" inputmode="decimal" value="${typed}"${createErrorMark(error)}>
      ${createErrorText(error)}</label>
      ${isAsked && html`<label><input type="checkbox" ${sure}> ${wording.t('buttons.yes')}</label>`}
      ${isSure && html`<input type="hidden" ${sure}>`}</div>`;
  };
  return html`${createRadios(`method.${id}`, choices, fields.method ?? '')}
    <div class="custom-rates">
      <div class="fields">${getPaidTypes(countryId).map(createAmount)}
        ${createDay('from')}
      </div>
    </div>
    <div class="fields other-rates">${createDay('start')}</div>
    <p class="quiet">${wording.t('pages.rates.from_help')}</p>`;
}

/** By its field, what is wrong with the rates of a workplace, or has to be asked. `stored` is what holds already. */
export function findErrors(
  { countryId, wording }: Visitor,
  fields: Fields,
  stored: Fields,
  standardRates: readonly StandardRate[],
): Fields {
  const ask = (type: number, amount: number) => {
    const rates = standardRates.filter(({ tripTypeId }) => tripTypeId === type);
    const official = findExceededRate(
      amount,
      rates.map((rate) => rate.amount),
    );
    const write = (key: 'question' | 'official', rate: number) =>
      wording.t(`setup.reimbursement.rates.custom.${key}`, { rate: describeRate(rate, countryId, wording) });
    return official && `${write('question', amount)} ${write('official', official)}`;
  };
  const paidTypes = fields.method === 'custom' ? getPaidTypes(countryId) : [];
  const errors = paidTypes.flatMap((type, index) => {
    const field = `amount${type}`;
    const typed = fields[field];
    const amount = readAmount(typed);
    const isSettled = amount === readAmount(stored[field]) || typed === fields[`sure${type}`];
    const error = Number.isNaN(amount)
      ? describeAmount(wording)
      : amount
        ? !isSettled && ask(type, amount)
        : index === 0 && wording.t('pages.rates.missing');
    return error ? [[field, error]] : [];
  });
  const today = getToday(countryId);
  const start = getFirstOpenDay(countryId);
  const dayField = getDayField(fields);
  const day = fields[dayField];
  const isDayWrong = !isDay(day) || day < start || day > today;
  return {
    ...Object.fromEntries(errors),
    ...(isDayWrong && {
      [dayField]: wording.t('pages.rates.wrong_day', { from: wording.day(start), to: wording.day(today) }),
    }),
  };
}

/** The first day of an own rate mostly is another one than that of the other ways of paying. */
export const getDayField = ({ method }: Fields) => (method === 'custom' ? 'from' : 'start');

/** What the fields take. */
const describeAmount = (wording: Wording) =>
  wording.t('setup.reimbursement.rates.custom.invalid', { example: wording.rate(0.45) });

export function readAmount(text = ''): number | undefined {
  const typed = text.trim();
  const amount = /^(?=.)\d{0,6}([.,]\d{1,4})?$/.test(typed) ? Number(typed.replace(',', '.')) : Number.NaN;
  return typed ? amount : undefined;
}
