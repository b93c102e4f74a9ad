/*
 * Assigns a handler to each type of frame that the robot sends and gives the whole table to the
 * realtime connection. That happens on import, so the module has to be imported for its effect, as
 * the store index does.
 */
import { type LocalMessageHandler, provideFrameHandlers } from '@/api-locale/realtime';
import { realtimeMapping } from './mapping-frames';
import { mapRetouching, notice } from './notice-frames';
import { structuredPoint } from './route-frames';
import {
  advancedSettings,
  baseStationBusinessStatus,
  baseStationStatus,
  robotPosition,
  robotStatus,
  taskStatus,
} from './status-frames';

/**
 * Keeps nothing itself: whoever wants the malfunctions listens for the event and gets the whole
 * frame.
 */
const robotMalfunction: LocalMessageHandler = {
  execute: (frame, { emit }) => emit('robot-malfunction:update', frame),
};

provideFrameHandlers(
  new Map([
    ['ADVANCED_SETTINGS', advancedSettings],
    ['BASE_STATION_BUSINESS_STATUS', baseStationBusinessStatus],
    ['BASE_STATION_STATUS', baseStationStatus],
    ['MAP_RETOUCHING', mapRetouching],
    ['NOTICE', notice],
    ['REALTIME_MAPPING', realtimeMapping],
    ['ROBOT', robotStatus],
    ['ROBOT_GESTURE', robotPosition],
    ['ROBOT_MALFUNCTION', robotMalfunction],
    ['STRUCTURED_POINT', structuredPoint],
    ['TASK_STATUS', taskStatus],
  ]),
);
