/** Pixels of 0.05 m; the floor has a room for each cell of the grid. */
export const FLOOR = { width: 4000, height: 3000, columns: 10, rows: 5 };

const SHADES = { unknown: '#cdcdcd', open: '#fefefe', wall: '#000000' };
const DOOR = 40;

/** A large floor as a robot maps it, as the address of a picture. */
export async function drawFloor({ width, height, columns, rows } = FLOOR): Promise<string> {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d')!;
  const fill = (shade: string, x: number, y: number, w: number, h: number) => {
    context.fillStyle = shade;
    context.fillRect(x, y, w, h);
  };
  // Each fill covers what was painted before, so the order matters: unknown ground first, then
  // walls, then open floor, then doors.
  fill(SHADES.unknown, 0, 0, width, height);
  const cell = { width: width / columns, height: height / rows };
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      const x = column * cell.width + 8;
      const y = row * cell.height + 8;
      // The black box starts 8 pixels inside the cell and the open one 4 pixels further in, which
      // leaves a wall 4 pixels thick.
      fill(SHADES.wall, x, y, cell.width - 16, cell.height - 16);
      fill(SHADES.open, x + 4, y + 4, cell.width - 24, cell.height - 24);
      fill(SHADES.wall, x + cell.width * 0.7, y + cell.height * 0.2, 12, 12);
    }
  }
  for (let column = 0; column < columns; column++) {
    for (let row = 0; row < rows; row++) {
      const x = column * cell.width;
      const y = row * cell.height;
      // Reaches 12 pixels to either side of the border: through the 8 pixel margin and the 4 pixel
      // wall of both neighbours, which must be painted already.
      if (column > 0) fill(SHADES.open, x - 12, y + cell.height / 2, 24, DOOR);
      if (row > 0) fill(SHADES.open, x + cell.width / 2, y - 12, DOOR, 24);
    }
  }
  const blob = await new Promise<Blob | null>((drawn) => canvas.toBlob(drawn));
  // The address holds the picture in memory until it is revoked or the page goes, which is left to
  // the caller.
  return URL.createObjectURL(blob!);
}
