export const getHeaderIconButtonTestID = (type: string) => `nav-header-${type}`;

/** For the rows of settings lists. */
export const getListItemTestId = (key: string) => `list-item-${key}`;
