/*
 * Fills and opens a window that offers the pack of one track. Open creates the alert and then
 * hands it the activity; SetData writes the texts, the reward cards and the buy button from that
 * activity and its Track. The window doesn't follow later changes of the activity.
 */
#include "activities/tasks/gentlesecret/ActivityGentleSecretDialog.h"

#include "activities/common/stores/PackButton.h"
#include "activities/tasks/gentlesecret/ActivityGentleSecret.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace GentleSecret {

namespace {

ItemPresenterInfoList OfferedRewards(const ActivityGentleSecretActivity& activity) {
    // The pack is looked up just for tracks that show its own contents. A null pack, from the
    // other tracks or a failed lookup, falls back to the rewards that the server sent.
    const Ref<GoldExchangeItem> pack =
        activity.Track.ShowsWhatThePackHolds ? PackOffer{.PackId = activity.Iap}.Pack() : nullptr;
    if (!pack) return activity.OfferRewards;
    // The pack keeps its gold as a number apart from its items, so the gold is added as one more
    // card at the end.
    ItemPresenterInfoList rewards = pack->ItemList();
    rewards.push_back(RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, pack->GoldDoller, ""));
    return rewards;
}

}  // namespace

void ActivityGentleSecretDialog::Open(const Ref<ActivityGentleSecretActivity>& activity) {
    const Ref<ActivityGentleSecretDialog> dialog = OpenAlert<ActivityGentleSecretDialog>();
    dialog->Alert()->SetClickBGClose(true);
    dialog->SetData(activity);
}

void ActivityGentleSecretDialog::OnBind(Binder& node) {
    node("Content/m_name1", mName)("Content/m_name2", mSuperName)("Content/mRewards", mRewards);
    node("Content/mLblDesc", mDescription)("Bottom/mBtnConfirm", mBuyButton);
}

void ActivityGentleSecretDialog::SetData(const Ref<ActivityGentleSecretActivity>& activity) {
    constexpr float cardSide = 90;
    const SecretTrack& track = activity->Track;
    mName->SetText(Lang::GetString(track.Name));
    mSuperName->SetText(Lang::GetString(track.SuperName));
    mDescription->SetText(Lang::GetString(track.OfferText, activity->BoughtUpdateCount));
    mRewards->SetRewards(OfferedRewards(*activity), cardSide);
    const auto buy = [this](const PackOffer& offer) {
        offer.Buy();
        CloseAlert();
    };
    mBuyButton->SetUp(*activity, {this, buy});
    mBuyButton->Show({.PackId = activity->Iap});
}

}  // namespace GentleSecret
