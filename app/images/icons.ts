/**
 * Each icon as the lines of a path on a square of 24, to be drawn 2 wide with round ends. `Picture` draws them in any
 * colour.
 */
export const Icon = {
  add: 'M12 5v14M5 12h14',
  arrowBack: 'M20 12H4.5M11 5l-7 7 7 7',
  calendar: 'M5 5.5h14a1 1 0 0 1 1 1V19a1 1 0 0 1-1 1H5a1 1 0 0 1-1-1V6.5a1 1 0 0 1 1-1zM4 10h16M8 3v4M16 3v4',
  check: 'M5 12.5l4.5 4.5L19 7.5',
  chevronDown: 'M6.5 9.5l5.5 5.5 5.5-5.5',
  chevronRight: 'M9.5 6.5l5.5 5.5-5.5 5.5',
  close: 'M6 6l12 12M18 6L6 18',
  danger: 'M8.3 3.5h7.4l4.8 4.8v7.4l-4.8 4.8H8.3l-4.8-4.8V8.3zM12 8v4.5M12 16v.1',
  delete: 'M4.5 7h15M9.5 7V4.5h5V7M6.5 7l.8 12.5h9.4L17.5 7M10 11v5M14 11v5',
  download: 'M12 4v11M7 10.5l5 5 5-5M5 20h14',
  edit: 'M4.5 19.5l.8-4L16 4.8a1.5 1.5 0 0 1 2.1 0l1.1 1.1a1.5 1.5 0 0 1 0 2.1L8.5 18.7zM13.8 7l3.2 3.2',
  filter: 'M4 7h16M7 12h10M10 17h4',
  help: 'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17zM9.5 9.7a2.5 2.5 0 1 1 3.7 2.2c-.8.4-1.2.9-1.2 1.7M12 16.6v.1',
  info: 'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17zM12 11v5.5M12 7.8v.1',
  mail: 'M4.5 5.5h15a1 1 0 0 1 1 1v11a1 1 0 0 1-1 1h-15a1 1 0 0 1-1-1v-11a1 1 0 0 1 1-1zM4 7l8 6 8-6',
  more: 'M12 5a.4.4 0 1 1 0 .8.4.4 0 0 1 0-.8zM12 11.6a.4.4 0 1 1 0 .8.4.4 0 0 1 0-.8zM12 18.2a.4.4 0 1 1 0 .8.4.4 0 0 1 0-.8z',
  pause: 'M8.5 6v12M15.5 6v12',
  personAdd: 'M9.5 4.5a3.5 3.5 0 1 1 0 7 3.5 3.5 0 0 1 0-7zM3 19.5c0-3 2.5-5 6.5-5s6.5 2 6.5 5M19 7.5v6M16 10.5h6',
  search: 'M10.5 4.5a6 6 0 1 1 0 12 6 6 0 0 1 0-12zM15 15l5 5',
  send: 'M4 4.5l16.5 7.5L4 19.5l2-7.5zM6 12h7',
  success: 'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17zM8.2 12.3l2.6 2.6 5-5.2',
  warning: 'M12 4l9 15.5H3zM12 10v4.5M12 17v.1',
} as const;
