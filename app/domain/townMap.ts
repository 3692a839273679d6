/** The source of a place that was pinned on a map without streets, where a pin that looks right can stand far off. */
export const TOWN_MAP = 'townMap';
/** So far from a trip's end, in metres, it is still offered for that. */
export const TOWN_MAP_REACH = 5000;
