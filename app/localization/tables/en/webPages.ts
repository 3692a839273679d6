/** Around the pages of the server within the app. */
export const webPages = {
  failed: "We couldn't load this page",
  own_window: 'This page opens in a window of its own',
  open: 'Open page',
  correct_map: 'Fix the map',
};
