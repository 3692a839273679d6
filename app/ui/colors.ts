/** The colours of texts, surfaces and controls. Drawings bring their own. */
export const Color = {
  interactivePrimary: '#003328',
  interactiveContrast: '#FFFFFF',
  backgroundSentimentWarning: '#F6E6B9',
  contentPrimary: '#121212',
  contentSecondary: '#424242',
  contentBrand: '#008568',
  backgroundElevatedBrand: '#EFF8F8',
} as const;
