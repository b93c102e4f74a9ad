/*
 * Checks which wrapping buildProtocolHtml picks for fragments, bodies and whole pages.
 */
import { buildProtocolHtml } from './protocol-html';

/**
 * The body is regex source, hence the escaped "$" below; the s flag lets the dot cross the line
 * breaks of the head.
 */
const page = (body: string) =>
  new RegExp(`^<!DOCTYPE html><html><head><meta.*</style></head>${body}</html>$`, 's');

// An empty body is no match worth taking: its whole text, "x" included, goes into the new page.
test.each([
  ['white space', ' \n ', page('<body></body>')],
  ['a fragment', '<p>$& costs</p>', page('<body><p>\\$& costs</p></body>')],
  [
    'a body with text around it',
    'x<BODY class="a"><p>a</p></body>y',
    page('<body><p>a</p></body>'),
  ],
  ['an empty body', 'x<body></body>', page('<body>x<body></body></body>')],
  [
    'a page with a head',
    '<html lang="en"><header>h</header><head id="h"><title>t</title></head></html>',
    /^<html lang="en"><header>h<\/header><head id="h"><meta charset.*<\/style><title>t<\/title>/s,
  ],
  ['a page without a head', '<HTML ><p>a</p></HTML>', /^<HTML ><head><meta.*<\/head><p>a<\/p>/s],
  ['an html tag that never closes', '<html lang="en"', page('<body><html lang="en"</body>')],
])('%s becomes a page for a phone', (_, text, expected) => {
  expect(buildProtocolHtml(text)).toMatch(expected);
});
