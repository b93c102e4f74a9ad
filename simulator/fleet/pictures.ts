/*
 * Draws a round badge for a name on request, so no image has to be stored. pictureOf makes the
 * address, and the open route takes the name back out of it.
 */
import type { Family } from '../family';
import type { User } from '../world/people';

/** The address of a picture that stands for something of this name; browsers alone can draw it. */
export const pictureOf = (name: string, origin: string) =>
  `${origin}/files/picture/${encodeURIComponent(name)}.svg`;

/**
 * "Operation log" gives "OL"; a third word is cut off by the limit of 2.
 */
const initials = (name: string) =>
  name
    .split(/[^\p{L}\d]+/u, 2)
    .map((word) => [...word][0]?.toUpperCase())
    .join('');

function draw(name: string) {
  // The same name keeps its colour: "AB" gives (65 + 66) * 7 = 917, and 917 % 360 = 197.
  const hue = [...name].reduce((sum, letter) => sum + letter.charCodeAt(0) * 7, 0) % 360;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 100 100">
<circle cx="50" cy="50" r="49" fill="hsl(${hue} 70% 92%)"/>
<circle cx="50" cy="50" r="34" fill="none" stroke="hsl(${hue} 55% 62%)" stroke-width="5" stroke-dasharray="12 5.8"/>
<text x="50" y="50" dy=".36em" text-anchor="middle" font-family="sans-serif" font-size="26" fill="hsl(${hue} 55% 36%)">${initials(name)}</text>
</svg>`;
}

export const pictures: Family<User> = {
  open: {
    'GET /files/picture/:name': ({ params }) => ({
      type: 'image/svg+xml',
      body: draw(params.name!.replace('.svg', '')),
    }),
  },
};
