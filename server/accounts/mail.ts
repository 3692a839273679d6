/** Stands in for an e-mail: whoever runs the server reads it in its log. */
export function sendMail(address: string, text: string): void {
  console.log(`To ${address}: ${text}`);
}
