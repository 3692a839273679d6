import { isIPv6 } from 'node:net';

const GROUPS = 8;
const GROUP_DIGITS = 4;
/** In hexadecimal: 56 bits. */
const NETWORK_DIGITS = 14;

/**
 * The part of an address that tells one visitor from another, for limits: an IPv4 address whole, of an IPv6 address the
 * first 56 bits. Most homes get all the addresses that begin so, and choose among them at will.
 */
export function getNetwork(address: string): string {
  const ipv4 = /^::ffff:([\d.]+)$/i.exec(address)?.[1];
  if (ipv4 || !isIPv6(address)) {
    return ipv4 ?? address;
  }
  const [head = [], tail = []] = address.split('::').map((part) => part.split(':').filter(Boolean));
  const zeros = Array<string>(GROUPS - head.length - tail.length).fill('0');
  const digits = [...head, ...zeros, ...tail].map((group) => group.padStart(GROUP_DIGITS, '0')).join('');
  return `${digits.slice(0, NETWORK_DIGITS).toLowerCase()}/56`;
}
