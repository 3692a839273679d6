/** Names of controls that show only a picture, for people who have the screen read to them. */
export const accessibility = {
  add: 'Add',
  back: 'Back',
  calendar: 'Choose a month',
  clear: 'Clear',
  close: 'Close',
  date_and_time: 'Date and time',
  delete: 'Delete',
  download: 'Download',
  edit: 'Edit',
  email: 'Email',
  filter: 'Filter',
  help: 'Help',
  invite: 'Invite',
  more: 'More',
  search: 'Search',
  send: 'Send',
};
