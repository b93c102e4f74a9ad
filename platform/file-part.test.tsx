import { buildFilePart } from './file-part';

test.each([
  ['start-1.wav', 'start-1.wav'],
  ['Звук 1.mp3', 'file.mp3'],
  ['Звук', 'file'],
])('a file named %j is sent as %j', async (name, sent) => {
  const part = await buildFilePart({ uri: 'data:audio/wav;base64,AAEC', name, type: 'audio/wav' });
  expect(part).toMatchObject({ name: sent, type: 'audio/wav' });
});
