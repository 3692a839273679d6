/** Each script of the web app has a hash in its name. A phone app has only one script. */
const POSITION = /(?:[\w-]+-[\da-f]{32}\.js|index\.android\.bundle|main\.jsbundle):\d+:\d+/;
/** In Chrome and on phones, lines of a stack begin with "at". In Safari and Firefox, they are "function@file:1:2". */
const FUNCTION = /^ +at (?:async |new )?([\w$.]+) |^([\w$.]+)@/;
const ENGINE_ERRORS = [TypeError, RangeError, ReferenceError, SyntaxError];
const MAX_FRAMES = 10;

/**
 * Describes an error without its message, which may quote what the user has entered. The name and the stack can contain
 * such texts too, so this takes only the kind of the error, and the functions and positions in the app's scripts.
 */
export function summarizeError(error: Error): string {
  // Errors of the phone or the browser often have no stack. The current one shows at least where the app noticed them.
  const frames = findFrames(error.stack) || findFrames(new Error().stack);
  return getKind(error) + frames;
}

function getKind(error: Error): string {
  const isOfBrowser = typeof DOMException !== 'undefined' && error instanceof DOMException;
  return isOfBrowser ? error.name : (ENGINE_ERRORS.find((type) => error instanceof type)?.name ?? 'Error');
}

function findFrames(stack = ''): string {
  const frames = stack.split('\n').flatMap((line) => {
    const position = POSITION.exec(line)?.[0];
    const [, name, nameInSafari = ''] = FUNCTION.exec(line) ?? [];
    return position ? [`\n    at ${name ?? nameInSafari} (${position})`] : [];
  });
  return frames.slice(0, MAX_FRAMES).join('');
}
