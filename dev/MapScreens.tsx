/*
 * Provides two screens that show the same kind of map scene, joined by a link one way and a back
 * button the other. The first signs in and waits for a map id, while the second starts from a
 * fixed one and lets the user select points.
 */
import { type Href, Link, router } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { getDeviceUsemapApi } from '@/api/device';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { cloudMaps, SHOWN_POINTS } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { Pressable } from '@/components/widgets/Pressable';
import { useRobotStore, useUserStore } from '@/stores';

const load = { image: 'fresh', zones: true, points: SHOWN_POINTS } as const;

/** Signs in on the simulated fleet server and opens the map of the first robot; gives its id. */
function useDemoMap() {
  // Stays empty until the sign-in and the map request have both been answered, so the scene hook
  // has to accept an empty id.
  const [mapId, setMapId] = useState('');
  useEffect(() => {
    const open = async () => {
      const { login } = useUserStore.getState();
      await login({ username: 'demo', password: btoa('demo') });
      const { data } = await getDeviceUsemapApi({ id: '101' });
      // Stored before the id is set, so the render that first has the id finds the map's details
      // in the store.
      useRobotStore.getState().SET_BASE_INFO(data.mapinfo!);
      setMapId(data.mapinfo!.id);
    };
    open();
  }, []);
  return mapId;
}

/** Two screens that take the one scene from each other: this one builds it anew each time. */
export function MapPage() {
  const scene = useMapScene({ source: cloudMaps, mapId: useDemoMap(), followsFocus: true, load });
  return (
    <View style={styles.fill}>
      <MapPanel scene={scene} mapName="Lobby" />
      <Link href={'/point-edit' as Href} style={styles.button}>
        Edit
      </Link>
    </View>
  );
}

export function PointEditor() {
  const scene = useMapScene({
    source: cloudMaps,
    mapId: '11',
    setUp: (manager) => manager.setMode('selectPoint'),
    load,
  });
  // The panel counts as loading until the points are ready too, not just the scene, since this
  // screen is for selecting them.
  return (
    <View style={styles.fill}>
      <MapPanel
        scene={scene}
        mapName="Lobby"
        isLoading={scene.isLoading || scene.points !== 'ready'}
      />
      <Pressable role="button" onPress={() => router.back()}>
        <Text style={styles.button}>Back</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, button: { padding: 16 } });
