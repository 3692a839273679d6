import { ScrollView, View } from 'react-native';
import { getCurrencyOptions } from '../../app/domain/currencies';
import { AppReviewSheet } from '../../app/feedback/AppReviewSheet';
import { EmptyStateCard } from '../../app/home/EmptyStateCard';
import {
  AddPreviousTripHomeCardContainer,
  BackgroundLocationIndicatorHomeCardContainer,
  BeaconPromotionHomeCardContainer,
  CategorisationScheduleHomeCardContainer,
  TeamsPromotionHomeCardContainer,
  TrackingScheduleHomeCardContainer,
} from '../../app/home/homeCardContainers';
import { InboxHeader } from '../../app/home/InboxHeader';
import { InboxOverview } from '../../app/home/InboxOverview';
import { TripCard } from '../../app/home/TripCard';
import { webSitePicture } from '../../app/images/pictures';
import { PromoteWebModal } from '../../app/ui/PromoteWebModal';
import { Spacing } from '../../app/ui/sizes';

const ignore = () => {};
const VEHICLE = { id: 'van', name: 'Blue van', distanceUnit: 'km', countryId: 'DK' };
const WORKPLACE = { id: 'acme', name: 'Acme Ltd' };
const TRIP = { id: 'trip', startAt: new Date(2026, 2, 4, 8, 5), stopAt: new Date(2026, 2, 4, 8, 40), tripTypeId: 1 };
const MAP = {
  polyline: [],
  distance: '119.2',
  isEstimate: true,
  shouldShowReimbursement: true,
  reimbursement: '452.96',
  currencyOptions: getCurrencyOptions('DK'),
};

export const inboxParts = {
  'inbox-empty': {
    'tracking off': <EmptyStateCard mode="tracking-off" onButtonPress={ignore} />,
    'tracking paused': <EmptyStateCard mode="tracking-paused" />,
    'almost ready': <EmptyStateCard mode="almost-ready" onButtonPress={ignore} />,
    'at a computer': <EmptyStateCard mode="left-to-phone-http" />,
    ready: <EmptyStateCard mode="ready" />,
    'all reviewed': <EmptyStateCard mode="inbox-zero" />,
  },
  'home-cards': {
    offers: (
      <View style={{ gap: Spacing.s05 }}>
        <AddPreviousTripHomeCardContainer onCardDismissed={ignore} />
        <CategorisationScheduleHomeCardContainer onCardDismissed={ignore} />
        <TrackingScheduleHomeCardContainer onCardDismissed={ignore} />
        <BackgroundLocationIndicatorHomeCardContainer onCardDismissed={ignore} />
        <BeaconPromotionHomeCardContainer onCardDismissed={ignore} />
        <TeamsPromotionHomeCardContainer onCardDismissed={ignore} />
      </View>
    ),
  },
  'inbox-overview': {
    headers: (
      <View>
        <InboxHeader tripsCount={0} onButtonRightPress={ignore} />
        <InboxHeader tripsCount={1240} onButtonRightPress={ignore} />
      </View>
    ),
    overview: (
      <InboxOverview
        tripCountTotal={12}
        period="21 Dec 2026 - 25 Dec 2026"
        tripCountBusiness="3"
        tripCountPersonal="9"
        totalDistance="128 km"
        totalAmount="37.0 kr"
        isLoading={false}
        onApproveAllPress={ignore}
      />
    ),
    working: <InboxOverview tripCountTotal={1} totalDistance="128 km" isLoading onApproveAllPress={ignore} />,
  },
};

export const inboxScreens = {
  'inbox-trip': (
    <ScrollView contentContainerStyle={{ padding: Spacing.s05 }}>
      <TripCard
        trip={TRIP as never}
        map={MAP}
        startLocation={{ name: 'Office', address: 'Vesterbrogade 12' } as never}
        stopLocation={{ name: '', address: 'Strandvejen 340' } as never}
        vehicle={VEHICLE as never}
        vehicles={[VEHICLE, VEHICLE] as never}
        workplace={WORKPLACE as never}
        workplaces={[WORKPLACE, WORKPLACE] as never}
        tags={[]}
        taggingEnabled
        setTripType={ignore}
        setVehicle={ignore}
        setOrganisation={ignore}
        setNote={ignore}
        setDateTime={ignore}
        onTagsPress={ignore}
        onWriting={ignore}
        onLocationPress={ignore}
        onMapPress={ignore}
        onReviewedPress={ignore}
        onDeletePress={ignore}
      />
    </ScrollView>
  ),
  'web-promotion': (
    <PromoteWebModal
      visible
      image={webSitePicture}
      title="Many trips to edit?"
      subtitle="Review, edit and delete trips in bulk on our web site"
      onClose={ignore}
    />
  ),
  'review-sheet': (
    <AppReviewSheet
      visible
      onQualifyingQuestionAnswered={ignore}
      onAcceptReview={ignore}
      onSubmitFeedback={async () => true}
      onClosePress={ignore}
      onDismiss={ignore}
    />
  ),
};
