/*
 * Shows the capsule machine and plays a draw. A press checks the price and the stock and asks the
 * activity to draw; the reply first starts the turning here and then refills the activity's data.
 * While mIsTurning is set, the page holds its refresh back, so the new count appears when the
 * machine stops. After the same time a window shows the closed capsule, which takes one tap to
 * open and one to close.
 */
#include "activities/draws/capsuletoys/CapsuleToysView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/rewards/TellWhenPlayed.h"
#include "activities/draws/capsuletoys/CapsuleToys.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/ItemModel.h"
#include "city/items/views/ItemPriceButton.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/time/Timer.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"

namespace Capsules {

namespace {

// The capsule. A tap anywhere opens it, and the next one closes the window.
class CapsuleToysRwdView : public UIAlertBody {
public:
    static void Open(const ItemPresenterInfoList& rewards) {
        const auto view = OpenAlert<CapsuleToysRwdView>();
        view->Alert()->SetClickBGClose(false);
        view->Alert()->SetClickBGAction({view, &CapsuleToysRwdView::GoOn});
        // A draw takes one capsule, so the first reward is all that is shown; an empty list leaves
        // the card unset.
        if (!rewards.empty()) view->mReward->SetRewards({rewards.front()});
        view->ShowStep();
    }

private:
    void OnBind(Binder& node) override {
        node("Touch", &CapsuleToysRwdView::GoOn);
        node("mRoot/mRwdCloseBg", mClosedCapsule)("mRoot/mRwdOpenBg", mOpenCapsule)("mRoot/mRwdNode", mReward);
    }

    void GoOn() {
        // The exchange marks the capsule as open and tells whether it was so before: the first tap
        // gets false and shows the reward, the second gets true and closes the window.
        if (std::exchange(mIsOpen, true)) return CloseAlert();
        ShowStep();
    }

    void ShowStep() {
        mClosedCapsule->SetActive(!mIsOpen);
        mOpenCapsule->SetActive(mIsOpen);
        mReward->SetActive(mIsOpen);
    }

    bool mIsOpen = false;
    Ref<Node> mClosedCapsule, mOpenCapsule;
    Ref<RewardCardRow> mReward;
};

}  // namespace

CapsuleToysView::CapsuleToysView() : mActivity(GetActivity<CapsuleToys>()) {}

void CapsuleToysView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Stage/mRoot", mAnimation)("mLblResetCount", mResetHint);
    node("mLblConsumeName", mCostName)("Bottom/mBtnGo", mDrawButton, &CapsuleToysView::OnClickGo);
    node("Bottom/mBtnRwd", &CapsuleToysView::OnClickRewardPool);
}

void CapsuleToysView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    const auto onData = [this] {
        // Data that comes during a turn isn't lost: the activity holds it, and RefreshView reads
        // it when the turn ends.
        if (!mIsTurning) RefreshView();
    };
    mActivity->ViewDataChanged.Subscribe({this, onData}).AddTo(Disposables());
    mActivity->GetViewData();
}

void CapsuleToysView::RefreshView() {
    const bool isSoldOut = mActivity->Current < 1;
    const ItemPrice price{.ItemId = mActivity->CostId,
                          .Count = mActivity->CostNum,
                          .Packs = PackOffers::Those(EnumIAPItemType::ActivityItem, std::vector{mActivity->CostId}),
                          .IsNeverWithheld = true};
    mDrawButton->SetPrice(price);
    // The price may have no item to show, and the name then stays empty.
    mCostName->SetText(price.Item() ? price.Item()->Name() : "");
    mResetHint->SetText(isSoldOut ? Lang::GetString("gacha_soldout")
                                  : Lang::GetString("gacha_refresh", mActivity->Current, mActivity->Total));
    mResetHint->SetColorOverride(WarnIf(isSoldOut));
}

// ---- a draw ----

void CapsuleToysView::OnClickGo() {
    // A press during a turn is dropped, so no further draw starts until the machine has stopped.
    if (mIsTurning || !mDrawButton->CheckPrice()) return;
    if (mActivity->Current < 1) return void(UIManager::CreateConfirmAlert(Lang::GetString("gacha_soldout")));
    mActivity->Lottery({this, &CapsuleToysView::OnDrawn});
}

void CapsuleToysView::OnDrawn(const ItemPresenterInfoList& rewards) {
    constexpr double secondsOfATurn = 1.6;
    // Must be set within this callback: the activity parses the reply right after it, and
    // ViewDataChanged would otherwise show the new count at once.
    mIsTurning = true;
    mAnimation->Play("E_CapsuleToys_anm");
    const auto afterwards = [this] {
        mIsTurning = false;
        RefreshView();
    };
    mTurning = Timer::After(secondsOfATurn, {this, afterwards});
    // The capsule opens even if he has left the page meanwhile.
    TellWhenPlayed(*mActivity, secondsOfATurn, rewards, [rewards] { CapsuleToysRwdView::Open(rewards); });
}

// The two lists belong together by index: a value above 0 in the history marks the reward at the
// same place in the pool as drawn.
void CapsuleToysView::OnClickRewardPool() {
    // "Rewards"
    ActivityCommonRewardView::OpenForLottery(Lang::GetString(163273), mActivity->RwdPool, mActivity->RwdHistory);
}

}  // namespace Capsules
