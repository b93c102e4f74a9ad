import { Platform } from 'react-native';
import { buildFilePart } from './file-part';

test.each([
  ['start-1.wav', 'start-1.wav'],
  ['Звук 1.mp3', 'file.mp3'],
  ['Звук', 'file'],
])('a file named %j is sent as %j', async (name, sent) => {
  const part = await buildFilePart({ uri: 'data:audio/wav;base64,AAEC', name, type: 'audio/wav' });
  expect(part).toMatchObject({ name: sent, type: 'audio/wav' });
});

test('an Android phone sends a picture without what it tells of its place', async () => {
  jest.replaceProperty(Platform, 'OS', 'android');
  const uri = `data:image/jpeg;base64,${btoa('\xff\xd8\xff\xe1\x00\x04at\xff\xda')}`;
  const part = await buildFilePart({ uri, name: 'me.jpg', type: 'image/jpeg' });
  expect([...(await part.bytes())]).toEqual([0xff, 0xd8, 0xff, 0xda]);
});
