/*
 * Shows how many of each puzzle piece the player has, and lets him claim the reward or go to the
 * packs. The pieces and the reward's state come from the activity's Info. Each piece's count is
 * followed twice: by its cell for the number, and by the page for the claim button.
 */
#include "activities/games/commonpuzzle/ActivityCommonPuzzleView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/commonpuzzle/CommonPuzzleActivity.h"
#include "city/items/ItemModel.h"
#include "progression/purchases/PackOffers.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

namespace CommonPuzzle {

namespace {

// A row of the table for one piece, which follows the piece's count by itself.
class ActivityCommonPuzzleCell : public UIItem {
public:
    void Binding(const Ref<ItemInfo>& piece) {
        mIcon->SetHotImageId(piece->Icon());
        const auto onCount = [this](int64_t count) {
            // A piece he lacks is grey and reads "X0"; with three it has its colours and reads
            // "X3".
            ImageExtension::SetGrayForUI(mIcon, count <= 0);
            mCount->SetText(Format("X{0}", count));
        };
        // Tied to the binding rather than to the cell's life, so a row bound to another piece
        // doesn't go on showing the former one's count.
        piece->Count.Subscribe({this, onCount}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override { node("m_sprIcon", mIcon)("m_lblCnt", mCount); }

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mCount;
};

void GoToPacks() { PackOffers::Show(EnumIAPResType::Puzzle); }

}  // namespace

// The activity is fetched once and kept for the page's life, so the handlers needn't look it up
// again.
ActivityCommonPuzzleView::ActivityCommonPuzzleView() : mActivity(GetActivity<CommonPuzzleActivity>()) {}

void ActivityCommonPuzzleView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mPuzzleView", mPieces);
    node("Buttons/m_btnCheckRew", &ActivityCommonPuzzleView::OnClickShowRewards);
    node("Buttons/m_btn_getRew", mClaimButton, &ActivityCommonPuzzleView::OnClickClaim);
    node("m_btnGoIAP", &GoToPacks);
}

void ActivityCommonPuzzleView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowRows<ActivityCommonPuzzleCell>(mPieces, mActivity->Info.PuzzleInfos());
    // A change of any piece may complete or break a set, so each one rechecks the claim button.
    for (const Ref<ItemInfo>& piece : mActivity->Info.PuzzleInfos())
        piece->Count.Subscribe({this, &ActivityCommonPuzzleView::RefreshPuzzles}).AddTo(Disposables());
    RefreshPuzzles();  // even if there are no pieces
}

void ActivityCommonPuzzleView::RefreshPuzzles() { mClaimButton->SetInteractable(mActivity->Info.GetCanGetReward()); }

void ActivityCommonPuzzleView::OnClickShowRewards() {
    const Ref<GoldExchangeMoreListView> view = GoldExchangeMoreListView::Open();
    // Holds the view by a raw pointer, because the view itself is given this callback: a Ref in it
    // would let the view keep itself alive. The view is closed before the packs are shown.
    const auto goToPacks = [view = view.Raw()] {
        view->CloseAlert();
        GoToPacks();
    };
    // Its button is always enabled, as it leads to the packs and claims nothing.
    view->ShowRewardItemLIst(mActivity->Info.Rewards(), /*isReceived=*/false, /*canReceive=*/true, {view, goToPacks});
    view->SetCostBtnText(Lang::GetString(111014));  // "Get pieces"
}

// RefreshPuzzles doesn't look at requests under way, so the button can still be enabled during
// one, and the check has to be made here. When the command is done, RefreshPuzzles sets the button
// by the new state.
void ActivityCommonPuzzleView::OnClickClaim() {
    // A second press would exchange another set.
    if (mActivity->RequestsUnderWay.Value() == 0 && mActivity->Info.GetCanGetReward())
        mActivity->SendRechargeRewardCommand({this, &ActivityCommonPuzzleView::RefreshPuzzles});
}

}  // namespace CommonPuzzle
