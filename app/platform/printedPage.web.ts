const STYLE = `
@media screen { #printed-page { display: none } }
@media print {
  html, body { height: auto; overflow: visible; background: none }
  body > :not(#printed-page) { display: none !important }
}`;

/**
 * Of a frame, browsers print only what is in sight. So a copy of its whole page is printed in the place of the app. Gives
 * the function that ends it.
 */
export function printWholePage(frame: HTMLIFrameElement): () => void {
  let copy: HTMLElement | undefined;
  const removeCopy = () => copy?.remove();
  const prepare = () => {
    // Only now, as some browsers say that they have printed before they do it.
    removeCopy();
    const page = frame.contentDocument;
    if (page && isInFront(frame)) {
      const rules = Array.from(page.styleSheets, ({ cssRules }) => Array.from(cssRules, ({ cssText }) => cssText));
      const style = Object.assign(document.createElement('style'), {
        textContent: `@media print { ${rules.flat().join('\n')} } ${STYLE}`,
      });
      copy = Object.assign(document.createElement('div'), { id: 'printed-page' });
      copy.append(style, ...document.importNode(page.body, true).childNodes);
      document.body.append(copy);
    }
  };
  addEventListener('beforeprint', prepare);
  return () => {
    removeEventListener('beforeprint', prepare);
    removeCopy();
  };
}

/** Screens below the one in front keep their frames. */
function isInFront(frame: HTMLIFrameElement): boolean {
  const { left, top, width, height } = frame.getBoundingClientRect();
  return document.elementFromPoint(left + width / 2, top + height / 2) === frame;
}
