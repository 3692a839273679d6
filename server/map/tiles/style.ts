export const TileColor = {
  LAND: '#F5F5F3',
  WATER: '#D3E6F3',
  SHORE: '#BFD8E8',
  COUNTRY_BORDER: '#BDBDBD',
  STATE_BORDER: '#DCDCDC',
  STREET: '#FFFFFF',
  STREET_EDGE: '#CDCDC9',
  LABEL: '#6B6B6B',
  SMALL_LABEL: '#949494',
} as const;

export const TileFont = { REGULAR: 'Map Regular', BOLD: 'Map Bold' } as const;
