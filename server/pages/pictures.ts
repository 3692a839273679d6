import { html } from './html';

/** The picture that the app shows for reports. */
export const REPORT_PICTURE = html`<svg class="picture" aria-hidden="true" viewBox="0 0 320 200">
  <rect width="320" height="200" rx="16" fill="#DCF0E9"/>
  <path d="M0 112c50-34 96-32 148-10 40-30 112-34 172-2V184a16 16 0 0 1-16 16H16a16 16 0 0 1-16-16z" fill="#CFEBE0"/>
  <path d="M0 142c64-30 126-34 190-12 44-18 90-18 130-6V184a16 16 0 0 1-16 16H16a16 16 0 0 1-16-16z" fill="#8FD3BA"/>
  <path d="M0 162c90-14 220-16 320-4V184a16 16 0 0 1-16 16H16a16 16 0 0 1-16-16z" fill="#008568"/>
  <g transform="translate(160 176) scale(1.25)">
  <rect x="-34" y="-92" width="68" height="92" rx="6" fill="#FFFFFF"/>
  <rect x="-24" y="-80" width="30" height="6" rx="3" fill="#003328"/>
  <g>
  <rect x="-24" y="-64" width="28" height="5" rx="2.5" fill="#8FD3BA"/>
  <rect x="12" y="-64" width="12" height="5" rx="2.5" fill="#008568"/></g>
  <g>
  <rect x="-24" y="-50" width="28" height="5" rx="2.5" fill="#8FD3BA"/>
  <rect x="12" y="-50" width="12" height="5" rx="2.5" fill="#008568"/></g>
  <g>
  <rect x="-24" y="-36" width="28" height="5" rx="2.5" fill="#8FD3BA"/>
  <rect x="12" y="-36" width="12" height="5" rx="2.5" fill="#008568"/></g>
  <rect x="-24" y="-18" width="48" height="7" rx="3.5" fill="#5FE0B0"/></g>
  <g transform="translate(206 92)">
  <circle cx="0" cy="-18" r="18" fill="#008568"/>
  <path d="M-8-18l5.5 5.5L8.5-24" fill="none" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/></g>
</svg>`;
