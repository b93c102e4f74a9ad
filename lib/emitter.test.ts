/*
 * Checks that neither a handler's removal nor its failure keeps the others from an event.
 */
import { EventEmitter } from './emitter';

test('every handler is called, whatever another one does', () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const emitter = new EventEmitter();
  const heard: string[] = [];
  const once = emitter.on('robot', (name: string) => {
    heard.push(`once ${name}`);
    // Safe during the emit: `off` stores a new array, and the running loop keeps the old one.
    once();
  });
  emitter.on('robot', () => {
    throw new Error('broken');
  });
  emitter.on('robot', (name: string) => heard.push(`always ${name}`));

  emitter.emit('robot', 'a');
  emitter.emit('robot', 'b');
  emitter.off('robot');
  emitter.emit('robot', 'c');
  expect(heard).toEqual(['once a', 'always a', 'always b']);
});
