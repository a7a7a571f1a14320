package app.sudrin.staff;

import android.content.Context;
import android.content.Intent;

import expo.modules.notifications.notifications.model.Notification;
import expo.modules.notifications.notifications.model.triggers.FirebaseNotificationTrigger;
import expo.modules.notifications.service.NotificationsService;

/** Leaves the school's messages to the program. By itself, the library would show each of them a second time. */
public class SchoolNotificationsService extends NotificationsService {
  @Override
  public void onReceiveNotification(Context context, Intent intent) {
    Notification notification = intent.getParcelableExtra(NOTIFICATION_KEY);
    boolean isMessage = notification != null
      && notification.getNotificationRequest().getTrigger() instanceof FirebaseNotificationTrigger;
    if (!isMessage) super.onReceiveNotification(context, intent);
  }
}
