/** Whether both addresses belong to one server. Web views on Android tell no more of a page than its origin. */
export const haveSameOrigin = (url: string, other: string): boolean => getOrigin(url) === getOrigin(other);

/** "https://log.example" of "https://log.example/reports". */
const getOrigin = (url: string): string => url.split('/', 3).join('/');
