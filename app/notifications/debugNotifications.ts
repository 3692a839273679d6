import { getUser, isEmailOfInternalUser } from '../database/user';
import { generateNotificationId, sendLocalNotification } from './localNotifications';

// For the app's makers.

export function sendDebugNotification(title: string, body: string): void {
  const email = getUser()?.email;
  if (email && isEmailOfInternalUser(email)) {
    sendLocalNotification({ id: generateNotificationId(), title: `DEBUG: ${title}`, body });
  }
}

/** As the server sends it when mails to the person come back. */
export function sendEmailBouncedNotification(title: string, body: string): void {
  sendLocalNotification(
    { id: generateNotificationId(), title, body },
    { type: 'message/user/email-bounced', url: 'jorvela://users/edit' },
  );
}
