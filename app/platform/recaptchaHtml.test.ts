import { runInNewContext } from 'node:vm';
import { expect, it } from 'vitest';
import { getRecaptchaHtml } from './recaptchaHtml';

it('defines the function that Google’s script calls after it has loaded', () => {
  const html = getRecaptchaHtml('visible', 'our <key>');
  const keys: string[] = [];
  const page: Record<string, unknown> = {
    grecaptcha: { enterprise: { render: (_: string, { sitekey }: { sitekey: string }) => keys.push(sitekey) } },
  };
  runInNewContext(/<script>(.*?)<\/script>/s.exec(html)?.[1] ?? '', page);
  const [, callback = ''] = /onload=(\w+)/.exec(html) ?? [];
  (page[callback] as () => void)();
  expect(keys).toEqual(['our <key>']);
});
