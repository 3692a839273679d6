const STYLES = `
      @font-face { font-family: OpenSans; src: url(/fonts/OpenSans-Regular.woff2); font-display: swap }
      @font-face { font-family: OpenSans; src: url(/fonts/OpenSans-Semibold.woff2); font-weight: 600; font-display: swap }
      body { max-width: 34em; margin: 0 auto; padding: 24px; font: 16px/1.6 OpenSans, sans-serif; color: #121212 }
      h1 { font-size: 24px; font-weight: 600; line-height: 1.4; color: #003328 }
      form { max-width: 24em }
      label { display: block; font-weight: 600 }
      input, button { box-sizing: border-box; width: 100%; height: 48px; border-radius: 4px; font: inherit }
      input { margin: 8px 0 24px; padding: 0 16px; border: 1px solid #717171 }
      button { border: 0; background: #008568; color: #fff; font-weight: 600 }
      :focus-visible { outline: 2px solid #008568; outline-offset: 2px }`;

/** A page of the server's own, in the looks of the app. `content` is HTML. */
export const createPage = (title: string, content: string): string => `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>${title} – Jorvela</title>
    <style>${STYLES}
    </style>
  </head>
  <body>
    <h1>${title}</h1>
    ${content}
  </body>
</html>
`;
