import { isIPv6 } from 'node:net';

const GROUPS = 8;
/** The other half of an address its owner chooses anew at will. */
const NETWORK_GROUPS = 4;

/**
 * The part of an address that tells one visitor from another, for limits: an IPv4 address whole, of an IPv6 address the
 * first 64 bits, which are what a home or a rented machine gets at least.
 */
export function getNetwork(address: string): string {
  const ipv4 = /^::ffff:([\d.]+)$/i.exec(address)?.[1];
  if (ipv4 || !isIPv6(address)) {
    return ipv4 ?? address;
  }
  const [head = [], tail = []] = address.split('::').map((part) => part.split(':').filter(Boolean));
  const zeros = Array<string>(GROUPS - head.length - tail.length).fill('0');
  const groups = [...head, ...zeros, ...tail].map((group) => Number.parseInt(group, 16).toString(16));
  return `${groups.slice(0, NETWORK_GROUPS).join(':')}::/64`;
}
