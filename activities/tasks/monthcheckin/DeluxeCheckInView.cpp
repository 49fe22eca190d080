/*
 * Lists the days of the paid sign-in, each with its rewards and one button whose look and effect
 * follow from the day's status. The view asks the activity for the board when it is set up, and
 * BoardChanged then leads to RefreshView, which binds a cell to each day and rewrites the price
 * tip. A press goes from the cell straight to the activity or, while nothing is bought yet, to the
 * shop. Neither changes the status here.
 */
#include "activities/tasks/monthcheckin/DeluxeCheckInView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/monthcheckin/DeluxeCheckInActivity.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/items/AllianceTaskBoxInfoView.h"
#include "ui/items/ItemCards.h"

namespace MonthCheckIn {

namespace {

class DeluxeCheckInCell : public UIItem {
public:
    DeluxeCheckInCell() : mActivity(GetActivity<DeluxeCheckInActivity>()) {}

    // The number shown comes from the row's place, not from the model's Id: index 0 reads "Day 1".
    void Binding(const Ref<SignInBoardModel>& day, int index) {
        constexpr float cardSide = 60;
        constexpr size_t maxCards = 6;
        mDay = day;
        mTip->SetText(Lang::GetString(162399, index + 1));  // "Day {0}"
        // The handler keeps its own copy of the list, so it needs neither the cell nor the model
        // when it runs.
        mRewards->OnMore = [rewards = day->Rewards] {
            AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::Rewards), rewards);
        };
        mRewards->SetRewards(day->Rewards, cardSide, maxCards);
        const int32_t status = day->Status;
        const bool isClaimable = status == SignInBoardModel::Claimable;
        mClaimButton->SetStyle(isClaimable ? ButtonStyleEnum::SmallTextButtonYellow
                                           : ButtonStyleEnum::SmallTextButtonBlue);
        mClaimButton->SetButtonText(Lang::GetString(TextOf(status)));
        // A claimed day and a status that the enum doesn't know can't be pressed; the latter also
        // reads "Locked" through TextOf.
        mClaimButton->SetInteractable(isClaimable || status == SignInBoardModel::ToBeBought ||
                                      status == SignInBoardModel::Later);
        mRedDot->SetActive(isClaimable);
    }

private:
    static int32_t TextOf(int32_t status) {
        switch (status) {
            case SignInBoardModel::Claimable: return 163189;   // "Claim"
            case SignInBoardModel::Claimed: return 163190;     // "Claimed"
            case SignInBoardModel::ToBeBought: return 162401;  // "Buy"
            case SignInBoardModel::Later: return 163213;       // "Tomorrow"
            default: return 162756;                            // "Locked"
        }
    }

    void OnBind(Binder& node) override {
        node("Left/mLblTip", mTip)("Left/mRewards", mRewards);
        node("mBtnReceive", mClaimButton, &DeluxeCheckInCell::OnClickReceive)("mBtnReceive/mSprTip", mRedDot);
    }

    void OnClickReceive() {
        if (mDay->Status == SignInBoardModel::Claimable) mActivity->SendDeluxeSignInRewardCommand(*mDay);
        if (mDay->Status == SignInBoardModel::ToBeBought) Systems().IAP()->ShowIAPShopViewOfRecommendGift();
    }

    const Ref<DeluxeCheckInActivity> mActivity;
    // Kept from Binding, because OnClickReceive reads the status at the time of the press and
    // passes the model on.
    Ref<SignInBoardModel> mDay;
    Ref<StyledText> mTip;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mClaimButton;
    Ref<Node> mRedDot;
};

}  // namespace

DeluxeCheckInView::DeluxeCheckInView() : mActivity(GetActivity<DeluxeCheckInActivity>()) {}

void DeluxeCheckInView::OnBind(Binder& node) { node("mNodeTime", mTime)("Poster/mLblTip", mTip)("mInfoList", mDays); }

void DeluxeCheckInView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mActivity->BoardChanged.Subscribe({this, &DeluxeCheckInView::RefreshView}).AddTo(Disposables());
    // The subscription comes first, so that a board that arrives finds its listener. RefreshView
    // isn't called here, so the list stays unfilled until then.
    mActivity->SendDeluxeSignInInfoCommand();
}

void DeluxeCheckInView::RefreshView() {
    ShowRows<DeluxeCheckInCell>(mDays, mActivity->SignInBoards);
    // "Buy any pack for ${0} or more, and claim a reward each day. Today..."
    mTip->Pattern = Lang::GetString(162404, ConfigIAPList::GetDollarByProductId(mActivity->ProductId), "{0}");
    // The pattern above was given "{0}" as an argument, so a placeholder is still left in it for
    // the time. The label gets its end here only if AskForNext returns false.
    if (!AskForNext(*mTip, mActivity->TodayEndTime, *mActivity,
                    {mActivity, &DeluxeCheckInActivity::SendDeluxeSignInInfoCommand}))
        mTip->Until(mActivity->TodayEndTime);  // no other day comes
}

}  // namespace MonthCheckIn
