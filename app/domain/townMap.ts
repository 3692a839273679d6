/** The source of a place that was pinned on a map without streets, where a pin that looks right can stand far off. */
export const TOWN_MAP = 'townMap';
/** So far from a trip's end, in metres, it is still offered for that. */
export const TOWN_MAP_REACH = 5000;

/** The source of a place whose address was suggested, and which stands in the middle of its street. */
export const STREET = 'street';
