/** An outside help desk's own screens, over those of the app. */
export interface HelpCenterBeacon {
  init(beaconId: string): void;
  identify(email: string, name: string): void;
  addAttribute(name: string, value: string): void;
  logout(): void;
  open(signature: string): void;
  openArticle(articleId: string, signature: string): void;
  /** "/" is the front page, "/ask/message/" the contact form. */
  navigate(route: string): void;
}

export interface HelpCenterService {
  /** Missing where no help desk is built in. */
  readonly beacon?: HelpCenterBeacon;
}
