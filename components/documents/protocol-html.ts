/** Without an iPhone's menu for pictures: the app may save none, and would end. */
const HEAD = `<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1.0, maximum-scale=1.0, user-scalable=no">
<style>
html, body { margin: 0; padding: 0; background: #ffffff; }
body { padding: 16px; color: #333333; font-family: system-ui, sans-serif; font-size: 14px; line-height: 1.7; overflow-wrap: anywhere; box-sizing: border-box; }
* { max-width: 100%; box-sizing: border-box; -webkit-touch-callout: none; }
p, ul, ol, blockquote, pre, table { margin: 0 0 12px; }
ul, ol { padding-left: 20px; }
h1, h2, h3, h4, h5, h6 { margin: 0 0 12px; line-height: 1.4; color: #111111; }
img, video, iframe { display: block; max-width: 100% !important; height: auto !important; }
table { width: 100% !important; border-collapse: collapse; table-layout: fixed; }
td, th { padding: 8px; border: 1px solid #e5e7eb; text-align: left; vertical-align: top; }
a { color: #3978F6; word-break: break-all; }
</style>`;

const page = (body: string) =>
  `<!DOCTYPE html><html><head>${HEAD}</head><body>${body}</body></html>`;

const insertAfter = (text: string, tag: RegExpExecArray, added: string) => {
  const end = tag.index + tag[0].length;
  return text.slice(0, end) + added + text.slice(end);
};

/** A document as the server keeps it (a page or a piece of one) as a page for a phone's width. */
export function buildProtocolHtml(text: string): string {
  const content = text.trim();
  if (/<html[\s>]/i.test(content)) {
    const head = /<head(\s[^>]*)?>/i.exec(content);
    if (head) return insertAfter(content, head, HEAD);
    const html = /<html(\s[^>]*)?>/i.exec(content);
    return html ? insertAfter(content, html, `<head>${HEAD}</head>`) : page(content);
  }
  const body = /<body[^>]*>([\s\S]*?)<\/body>/i.exec(content);
  return page(body?.[1] || content);
}
