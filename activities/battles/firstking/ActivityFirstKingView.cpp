/*
 * Shows one of two contents under a title, chosen by comparing the event's start with the world
 * clock: before it a countdown with the throne's position and a reward, from then on a preview
 * with a join button. When the countdown runs out it calls back into RefreshView, which closes it
 * and puts the preview in its place, so the page changes while it stays open.
 */
#include "activities/battles/firstking/ActivityFirstKingView.h"

#include "activities/battles/firstking/FirstKingActivity.h"
#include "activities/common/ActivityReadyPreView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSpec.h"

namespace FirstKing {

namespace {

class ActivityFirstKingReadyView : public UIItem {
public:
    void SetData(ActivityFirstKingDataCom& info, Callback<> onBegun) {
        mStartTime = info.StartTime;
        mOnBegun = std::move(onBegun);
        mReward->SetActive(!info.Reward.empty());
        // Only the first reward has room here. The check is needed because front() on an empty
        // list is undefined.
        if (!info.Reward.empty()) mReward->SetRewards({info.Reward.front()});
        Timer::Every(1, {this, &ActivityFirstKingReadyView::ShowTimeLeft}).AddTo(Disposables());
        // Fills the digits at once instead of leaving it to the timer. The start time and the
        // callback must be set by now, since this call reads the one and may already run the
        // other.
        ShowTimeLeft();
    }

private:
    static constexpr int32_t digitCount = 7;  // three of hours, and two each of minutes and seconds

    void OnBind(Binder& node) override {
        // Both lists are filled in the same order, so index 0 is the hundreds of the hours and
        // index 6 the last digit of the seconds.
        node("HourNode/mTimeBg{0}", mDigitBoxes, digitCount)("HourNode/mTimeBg{0}/mTimeNum", mDigits, digitCount);
        node("mlblActivitySubState", mState)("mlblPos", mPlace);
        node("mlblPos", &FirstKingActivity::GoToThrone);
        node("CCNode/RewardNode", mReward);
        node("mBtnJoint", [] { GameHelpSpec::ShowSingleFAQByHelpLinkId(45201); });  // how the throne is won
    }

    void OnInitializeComponent() override {
        // "{0} is crowned at"
        mState->SetText(Lang::GetString(164730, Lang::GetString("activity_first_king_name")));
        mPlace->SetText(
            Format("<color=#1e9e3a>x:{0}, y:{1}</color>", WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y));
    }

    void ShowTimeLeft() {
        const auto left = static_cast<int32_t>(mStartTime - TimeHelper::GetWorldTimestampInSec());
        // Zero counts as begun, just as in RefreshView. If the two tests differed, the refresh at
        // that second could build another countdown.
        if (left <= 0) return mOnBegun();
        const int32_t hours = left / 3600;
        // With 93784 seconds left this gives 26 hours, 3 minutes and 4 seconds, so "0260304".
        const std::string all = Format("{0:D3}{1:D2}{2:D2}", hours, left / 60 % 60, left % 60);
        const std::string shown = all.substr(all.size() - digitCount);  // from 1000 hours on, the first have no place
        for (int32_t i = 0; i < digitCount; ++i)
            mDigits[i]->SetSprite(
                SpriteCollectionManager::GetSprite(Format("ActivityCrossServerPreViewNum_{0}", shown.substr(i, 1))));
        // Below 100 hours the leading zero is hidden with its box. The test uses the full number
        // of hours, so 1000 hours still show all seven boxes.
        mDigitBoxes[0]->SetActive(hours >= 100);
    }

    int64_t mStartTime = 0;
    Callback<> mOnBegun;
    std::vector<Ref<Node>> mDigitBoxes;
    std::vector<Ref<AdvancedImage>> mDigits;
    Ref<StyledText> mState, mPlace;
    Ref<RewardCardRow> mReward;
};

}  // namespace

ActivityFirstKingView::ActivityFirstKingView() : mActivity(GetActivity<FirstKingActivity>()) {}

void ActivityFirstKingView::OnBind(Binder& node) { node("mLblTitle", mTitle)("Content", mContent); }
void ActivityFirstKingView::OnInitializeComponent() { RefreshView(); }

// Runs when the page opens and again from the countdown, so it first closes whatever the content
// node holds; otherwise the preview would be added beside the old countdown.
void ActivityFirstKingView::RefreshView() {
    const bool hasBegun = mActivity->Info.StartTime <= TimeHelper::GetWorldTimestampInSec();
    mTitle->SetText(Lang::GetString(hasBegun ? 138018 : Lang::StartsSoon));  // "Under way"
    for (const Ref<UIItem>& part : ItemsOf(mContent)) part->Close();
    if (!hasBegun)
        return AddSubitemToNode<ActivityFirstKingReadyView>(mContent)->SetData(
            mActivity->Info, {this, &ActivityFirstKingView::RefreshView});
    const auto preview = AddSubitemToNode<ActivityReadyPreView>(mContent);
    preview->SetData(mActivity->Info, &FirstKingActivity::GoToThrone);
    preview->SetJoinButtonText(Lang::GetString(Lang::GoToWork));
}

}  // namespace FirstKing
