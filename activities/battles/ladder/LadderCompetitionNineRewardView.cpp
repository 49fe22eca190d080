/*
 * Offers nine boxes, asks the server for a reward when one is tapped, and opens that box when the
 * rewards come back. OnBox picks the way from the model's NineRewardTimes: free, refused, or paid
 * after a question. Either way the answer ends in ShowReward, which marks the box and refills both
 * numbers. Which boxes are open and whether one was paid for is kept in the view alone, so a new
 * view starts with all of them closed.
 */
#include "activities/battles/ladder/LadderCompetitionNineRewardView.h"

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/ladder/LadderCompetitionStageRender.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "city/items/ItemHelper.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace Ladder {

using Pay = LadderCompetitionActivity::Pay;

LadderCompetitionNineRewardView::LadderCompetitionNineRewardView()
    : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void LadderCompetitionNineRewardView::Open() {
    OpenAlert<LadderCompetitionNineRewardView>()->Alert()->SetClickBGClose(false);
}

void LadderCompetitionNineRewardView::OnBind(Binder& node) {
    node("mRewardPanel/mRewardBtn{0}", mBoxes, BoxCount, &LadderCompetitionNineRewardView::OnBox);
    node("mRewardPanel/mRewardBtn{0}/Prize", mPrizes, BoxCount);
    node("Times/mFreeChanceValue", mFreeChances)("Times/mToolValue", mItemCount);
    node("Times/mFreeChanceTip", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("ladder_nine_reward_tip")); });
}

void LadderCompetitionNineRewardView::OnInitializeComponent() { RefreshView(); }

void LadderCompetitionNineRewardView::RefreshView() {
    mFreeChances->SetText(std::to_string(mActivity->Model->NineRewardTimes));
    mItemCount->SetText(std::to_string(LadderCompetitionActivity::CountOf(LadderCompetitionActivity::PickItem)));
}

// After the free boxes he may pay for one more.
void LadderCompetitionNineRewardView::OnBox(int32_t index) {
    const LadderCompetitionInfoModel& model = *mActivity->Model;
    if (mIsOpen[index]) return;
    const auto open = [this, index](Pay by) {
        const auto onRewards = [=, this](const ItemPresenterInfoList& rewards) {
            // Noted when the rewards arrive, not at the tap. A free box leaves the flag as it was,
            // so it doesn't use up the paid one.
            mHasPaid |= by != Pay::Nothing;
            ShowReward(index, rewards);
        };
        mActivity->SendLadderCompetitionNineGetRewardCommand(by, {this, onRewards});
    };
    // With 1 free box left the request goes out at once; with 0 he is asked to pay, unless he has
    // paid already; with -1 he gets the error toast.
    if (model.NineRewardTimes >= 1) return open(Pay::Nothing);
    if (model.NineRewardTimes < 0 || mHasPaid) return ToastOf("ladder_nine_reward_error");
    LadderCompetitionActivity::AskToPay(Lang::GetString("ladder_nine_reward_tool_confirm"),
                                        LadderCompetitionActivity::PickItem, model.NineRewardGold, {this, open},
                                        "confirm");
}

// A box holds one kind of thing, however many times the server lists it.
void LadderCompetitionNineRewardView::ShowReward(int32_t index, const ItemPresenterInfoList& rewards) {
    mIsOpen[index] = true;
    mBoxes[index]->Find("Box")->SetActive(false);
    if (!rewards.empty()) {
        const Ref<ItemPresenterInfo>& prize = rewards.front();
        // Three entries of 5 show as one card of 15. Just the first entry's count is read, and it
        // is changed in place, so whoever shares that item sees the product too.
        prize->Count.SetValue(prize->Count.Value() * std::ssize(rewards));
        mPrizes[index]->SetRewards({prize}, /*side=*/112);
    }
    // The view isn't subscribed to the model, so the numbers change only when this is called.
    RefreshView();
}

}  // namespace Ladder
