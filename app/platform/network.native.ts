import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';
import type { Network } from './network.types';
import { defineService } from './service';

export const network = defineService<Network>(() => ({
  isReachable: async () => (await getNetworkStateAsync()).isInternetReachable,
  addListener(listener) {
    const subscription = addNetworkStateListener((state) => listener(state.isInternetReachable));
    return () => subscription.remove();
  },
}));
