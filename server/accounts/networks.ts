import { isIPv6 } from 'node:net';

const GROUP_COUNT = 8;
const GROUP_DIGITS = 4;
/** 48 bits, as hexadecimal digits. */
const NETWORK_DIGITS = 12;

/**
 * The part of an address that distinguishes visitors, for limits: all of an IPv4 address, or the first 48 bits of an
 * IPv6 address. Anybody can get all addresses that begin with the same 48 bits, for free, and use any of them.
 */
export function getNetwork(address: string): string {
  const ipv4 = /^::ffff:([\d.]+)$/i.exec(address)?.[1];
  if (ipv4 || !isIPv6(address)) {
    return ipv4 ?? address;
  }
  const [head = [], tail = []] = address.split('::').map((part) => part.split(':').filter(Boolean));
  const zeros = Array<string>(GROUP_COUNT - head.length - tail.length).fill('0');
  const digits = [...head, ...zeros, ...tail].map((group) => group.padStart(GROUP_DIGITS, '0')).join('');
  return `${digits.slice(0, NETWORK_DIGITS).toLowerCase()}/48`;
}
