import type { PartOf } from '../../translationTable';
import type * as en from '../en/permission';

const notification = {
  decline_title: 'Enklare att kategorisera',
  decline_text:
    'Med notiser kan du kategorisera resor direkt i notisen, utan att öppna appen. Du kan tillåta dem senare i Inställningar.',
  permission_screen: {
    button_accept: 'Fortsätt',
    button_go_to_settings: 'Öppna inställningar',
    button_cancel: 'Avbryt',
    title_direct: 'Slå på notiser',
    subtitle_direct: 'Du får veta när en resa börjar och slutar, så att du kan granska den direkt.',
    context: {
      motion_or_beacon: {
        headline: 'Granska resor från låsskärmen',
        body: 'Tillåt notiser, så får du veta direkt när en resa är klar att granska.',
      },
      settings: {
        headline: 'Håll koll på dina resor',
        body: 'Notiser är av för appen. Du kan slå på dem i telefonens inställningar.',
      },
      trip: {
        headline: 'Få en påminnelse om du glömmer att avsluta en resa',
        body: 'Tillåt notiser, så frågar vi dig när det ser ut som att du är framme.',
      },
      default: {
        headline: 'Håll koll på dina resor',
        body: 'Tillåt notiser, så får du veta när du behöver göra något.',
      },
    },
  },
};

const LOCATION_USE =
  'Jorvela samlar in platsdata för att registrera dina resor, även när appen är stängd eller inte används.';

const location = {
  titleWhenNotEnabled: 'Appen har inte tillgång till din plats',
  titleWhenOff: 'Platstjänster är av',
  instructions:
    'Jorvela behöver alltid ha tillgång till din plats (”Alltid”). Om du bara tillåter det när appen används kan registreringen avbrytas mitt i en resa.',
  settingsButton: 'Öppna inställningar',
  decline_title: 'Inga resor utan din plats',
  decline_text:
    'Jorvela kan inte registrera resor utan tillgång till din plats. Du kan tillåta det i telefonens inställningar.',
  decline_text_browser:
    'Jorvela kan inte registrera resor utan tillgång till din plats. Du kan tillåta det för sidan i webbläsaren.',
  decline_text_http:
    'Webbläsaren delar din plats bara med sidor vars adress börjar med https. Öppna Jorvela på en sådan adress.',
  change_to_always_in_settings_title_ios: 'Ändra Plats till ”Alltid”',
  change_to_always_in_settings_title_android: 'Ändra Plats till ”Tillåt alltid”',
  change_to_always_in_settings_text:
    'Då kan Jorvela registrera dina resor från start till slut, även när telefonen är låst.',
  change_to_always_positive_btn: 'Ändra till ”Tillåt alltid”',
  change_to_always_negative_btn: 'Avbryt',
  open_settings_alert_text:
    'Tryck på Fortsätt för att alltid ge appen tillgång till din plats. Sedan:\n\n1. Gå till ”Behörigheter” → ”Plats”\n\n2. Välj ”Tillåt alltid”\n\n3. Gå tillbaka till appen för att bli klar.',
  decline_toast: 'Appen behöver tillgång till din plats',
  ibeacon: {
    decline_text: 'Utan tillgång till din plats kan vi inte känna av din iBeacon eller registrera dina resor.',
  },
  permission_screen: {
    headline: 'Tillåt åtkomst till plats',
    headline_always: 'Tillåt alltid åtkomst till plats',
    headline_add_beacon: 'Behörighet för plats',
    body: LOCATION_USE,
    body_browser: 'Jorvela behöver din plats för att registrera resor. Ha appen öppen på skärmen när du kör.',
    body_add_beacon:
      'Jorvela samlar in platsdata för att känna av din iBeacon och registrera dina resor, även när appen är stängd eller inte används.',
    note: 'Jorvela använder bara din plats för att registrera resor.',
    subheadline: 'Jorvela behöver din plats för att registrera resor',
    button_accept: 'Fortsätt',
    partial: {
      title_when_in_use: 'I nästa steg trycker du på\n”Tillåt när appen används”',
      title_always: 'I nästa steg trycker du på\n”Ändra till Tillåt alltid”',
    },
    title_direct: 'Åtkomst till plats',
    subtitle_direct: `${LOCATION_USE} Tillåt alltid åtkomst.`,
  },
};

const motion = {
  decline_title_ios: 'Ingen autoregistrering utan Rörelse och kondition',
  decline_title_android: 'Ingen autoregistrering utan Fysisk aktivitet',
  decline_text: 'Utan behörigheten märker vi inte när du börjar köra. Du kan tillåta den i telefonens inställningar.',
  open_settings_alert_text:
    'Tryck på Fortsätt för att ge appen tillgång till fysisk aktivitet. Sedan:\n\n1. Gå till ”Behörigheter” → ”Fysisk aktivitet”\n\n2. Välj ”Tillåt”\n\n3. Gå tillbaka till appen för att bli klar.',
  permission_screen: {
    headline: 'Låt telefonen märka när du kör',
    headline_tracking: 'Behörighet för rörelse',
    body: 'Telefonen känner skillnad på att köra och att gå. Med den här behörigheten vet vi när en resa börjar och slutar.',
    button_accept_ios: 'Fortsätt',
    button_accept_android: 'Tillåt fysisk aktivitet',
    title_direct_ios: 'Åtkomst till Rörelse och kondition',
    title_direct_android: 'Åtkomst till Fysisk aktivitet',
    subtitle_direct_ios: 'Jorvela fungerar bara som den ska med tillgång till ”Rörelse och kondition”.',
    subtitle_direct_android: 'Jorvela fungerar bara som den ska med tillgång till ”Fysisk aktivitet”.',
  },
  warning_sheet: {
    text_1_of_2: 'Utan behörigheten kan telefonen inte tala om för oss när du börjar köra.',
    text_2_of_2: 'Då missar Jorvela resor.',
    button_accept: 'Tillåt åtkomst',
  },
};

const bluetooth = {
  decline_title: 'Ingen iBeacon utan Bluetooth',
  decline_text:
    'Utan tillgång till Bluetooth kan vi inte känna av din iBeacon. Du kan tillåta det i telefonens inställningar.',
  permission_screen: {
    headline: 'Tillåt Bluetooth',
    headline_add_beacon: 'Behörighet för Bluetooth',
    body: 'Då kan Jorvela återansluta till din iBeacon i bakgrunden och starta dina resor.',
    body_add_beacon: 'Jorvela använder Bluetooth för att hitta och ansluta din iBeacon.',
    button_accept: 'Fortsätt',
  },
};

const battery = {
  permission_screen: {
    headline: 'Undvik luckor i dina resor',
    body: 'Androids batterioptimering hindrar oss från att registrera dina resor.',
    button_accept: 'Stäng av optimering',
    title_direct: 'Stäng av batterioptimering',
    subtitle_direct: 'Annars kan telefonen stoppa appen mitt i en resa.',
  },
  warning_sheet: {
    text_1_of_2: 'När batterioptimering är på kan telefonen stoppa appen mitt i en resa.',
    text_2_of_2: 'Då missar Jorvela resor.',
    button_accept: 'Stäng av optimering',
  },
  open_settings_alert_text_samsung:
    'Tryck på Fortsätt för att låta appen köras i bakgrunden. Sedan:\n\n1. Gå till ”Batteri” (du kan behöva rulla ned)\n\n2. Välj ”Obegränsad”\n\n3. Gå tillbaka till appen för att bli klar.',
  open_settings_alert_text_generic:
    'Tryck på Fortsätt för att låta appen köras i bakgrunden. Sedan:\n\n1. Gå till ”Batteri” (du kan behöva rulla ned)\n\n2. Tillåt att appen körs i bakgrunden\n\n3. Gå tillbaka till appen för att bli klar.',
};

export const permission = {
  label_tracking_setup: 'Ställ in registrering',
  label_ibeacon_setup: 'Ställ in iBeacon',
  label_notification_setup: 'Notiser',
  cancel_button: 'Avbryt',
  open_settings: 'Öppna inställningar',
  continue: 'Fortsätt',
  continue_anyway: 'Fortsätt ändå',
  step_based_permission_flow_header_title: 'Ställ in registrering',
  warning_sheet_title: 'Är du säker?',
  warning_sheet_skip_button: 'Hoppa över ändå',
  open_settings_alert_title: 'Ändra telefonens inställningar',
  notification,
  location,
  motion,
  bluetooth,
  bluetooth_enable: {
    permission_screen: {
      headline: 'Slå på Bluetooth',
      body: 'Bluetooth måste vara på för att Jorvela ska kunna ansluta till din iBeacon.',
      button_accept: 'Fortsätt',
    },
  },
  battery,
  storage: {
    decline_title: 'Inga nedladdningar utan tillgång till dina filer',
    decline_text: 'Utan tillgång till dina filer kan Jorvela inte skapa och ladda ned din körjournal.',
  },
} satisfies PartOf<typeof en.permission>;
