/*
 * Gives the browser tests an HTTP server on this machine for a built app, with its address and a
 * way to stop it.
 */
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.ico': 'image/x-icon',
};

/** Serves an exported browser build on a free port; a path that names no file gets the app. */
export async function serve(root: string) {
  const server = createServer(async (request, response) => {
    try {
      const path = normalize(decodeURIComponent(new URL(request.url!, 'http://app').pathname));
      // The extension alone decides: /login gets index.html, while /app.js is read as it is.
      const file = extname(path) ? path : 'index.html';
      // The file is read whole before the head is written, so a failed read can still become a
      // 404.
      const body = await readFile(join(root, file));
      const type = types[extname(file)] ?? 'application/octet-stream';
      response.writeHead(200, { 'content-type': type }).end(body);
    } catch {
      response.writeHead(404).end('Not found');
    }
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    stop: () =>
      new Promise<void>((closed) => {
        // close waits for connections that are still open, and a browser may keep some; cutting
        // them lets the callback come.
        server.close(() => closed());
        server.closeAllConnections();
      }),
  };
}
