import { View } from 'react-native';
import { AppReviewSheet } from '../../app/feedback/AppReviewSheet';
import { EmptyStateCard } from '../../app/home/EmptyStateCard';
import { HomeCardPanel } from '../../app/home/HomeCardPanel';
import { InboxHeader } from '../../app/home/InboxHeader';
import { InboxOverview } from '../../app/home/InboxOverview';
import { Icon } from '../../app/images/icons';
import { webSitePicture } from '../../app/images/pictures';
import { PromoteWebModal } from '../../app/ui/PromoteWebModal';

const ignore = () => {};

export const inboxParts = {
  'inbox-empty': {
    'tracking off': <EmptyStateCard mode="tracking-off" onButtonPress={ignore} />,
    'tracking paused': <EmptyStateCard mode="tracking-paused" />,
    'almost ready': <EmptyStateCard mode="almost-ready" onButtonPress={ignore} />,
    ready: <EmptyStateCard mode="ready" />,
    'all reviewed': <EmptyStateCard mode="inbox-zero" />,
    offer: (
      <HomeCardPanel
        picture={Icon.pin}
        title="Forgot a trip?"
        text="Add a past trip, and we find the route and distance for you."
        negativeText="Not now"
        positiveText="Add trip"
        onNegativePress={ignore}
        onPositivePress={ignore}
      />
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
        tripCountTotal="12"
        period="21 Dec 2026 - 25 Dec 2026"
        tripCountBusiness="3"
        tripCountPersonal="9"
        totalDistance="128 km"
        totalAmount="37.0 kr"
        isLoading={false}
        onApproveAllPress={ignore}
      />
    ),
    working: <InboxOverview tripCountTotal="1" totalDistance="128 km" isLoading onApproveAllPress={ignore} />,
  },
};

export const inboxScreens = {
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
