/** Lets the wheel of a mouse move the app from every place of the window. Gives the function that ends it. */
export type FollowWheel = () => () => void;
