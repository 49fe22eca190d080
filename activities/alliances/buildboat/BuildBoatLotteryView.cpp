// The board of cards: a tab of the page, declared in BuildBoatTabs.h.

#include "activities/alliances/buildboat/ActivityBuildBoat.h"
#include "activities/alliances/buildboat/BuildBoatTabs.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/RewardSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace BuildBoat {

using enum EnumBuildBoatLotteryState;

namespace {

// Of a prize with several rewards, the place shows the first.
void ShowPrize(RewardCardRow& place, const ItemPresenterInfoList& rewards, float side) {
    // An empty list is passed on as it is, because rewards[0] may only be read if there is one.
    place.SetRewards(rewards.empty() ? rewards : ItemPresenterInfoList{rewards[0]}, side);
}

// ---- the choice of the great prize ----

class BuildBoatLotterySelectRwdDlgItem : public UIItem {
public:
    Callback<> OnClick;

    void Binding(const BuildBoatLotteryItemModel& prize, bool isSelected) {
        constexpr float cardSide = 112;
        ShowPrize(*mPrize, prize.Rwd, cardSide);
        mPrize->SetGot(!prize.IsLeft());
        mSelected->SetActive(isSelected);
        // Shows what is left, not what was won: with 2 got of 5 it reads 3/5.
        mCountLeft->SetText(Lang::GetString(Lang::LeftOver, Format("{0}/{1}", prize.Total - prize.Got, prize.Total)));
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeItem", mPrize)("mSelected", mSelected)("mLbl", mCountLeft);
        node("mTouch", [this] { OnClick(); });
    }

    Ref<RewardCardRow> mPrize;
    Ref<Node> mSelected;
    Ref<StyledText> mCountLeft;
};

// The dialog keeps its own choice until he confirms. If it is closed in another way, the board's
// choice stays as it was.
class BuildBoatLotterySelectRwdDlg : public UIAlertBody {
public:
    BuildBoatLotterySelectRwdDlg() : mActivity(GetActivity<ActivityBuildBoat>()) {}

private:
    void OnBind(Binder& node) override {
        node("mPrizes", mPrizes)("mLblTips", mChooseHint)("Bottom/mBtnConfirm", mConfirmButton,
                                                          &BuildBoatLotterySelectRwdDlg::OnClickConfirm);
    }
    void OnInitializeComponent() override {
        // Starts from the earlier choice, so that confirming without a press changes nothing.
        mSelectedPrize = mActivity->Provider.Lottery.SelectBigRwdId;
        RefreshItems();
    }

    void RefreshItems() {
        const auto& prizes = mActivity->Provider.Lottery.BigRwdPoolList;
        ShowItems<BuildBoatLotterySelectRwdDlgItem>(
            mPrizes, prizes, [this](BuildBoatLotterySelectRwdDlgItem& item, const BuildBoatLotteryItemModel& prize) {
                // The handler holds a copy of the prize, so a press doesn't depend on the pool
                // list, which a reply may fill anew while the dialog is open.
                item.OnClick = {this, [this, prize] { OnClickItem(prize); }};
                item.Binding(prize, prize.ID == mSelectedPrize);
            });
        // A negative id means that nothing is chosen, so 0 is a valid prize. The button and the
        // hint take turns: one of them is shown.
        mConfirmButton->SetActive(mSelectedPrize >= 0);
        mChooseHint->SetActive(mSelectedPrize < 0);
    }

    void OnClickItem(const BuildBoatLotteryItemModel& prize) {
        if (!prize.IsLeft()) return;
        mSelectedPrize = prize.ID;
        RefreshItems();
    }

    // The choice is sent when he begins.
    void OnClickConfirm() {
        // Only the client knows the choice so far. The event makes the board behind the dialog
        // show the prize and free its button.
        mActivity->Provider.Lottery.SelectBigRwdId = mSelectedPrize;
        mActivity->RefreshLotteryViewEvent.OnNext();
        CloseAlert();
    }

    const Ref<ActivityBuildBoat> mActivity;
    int32_t mSelectedPrize = -1;
    Ref<Node> mPrizes, mChooseHint, mConfirmButton;
};

// ---- a card of the board ----

class BuildBoatLotteryItem : public UIItem {
public:
    Callback<> OnOpen;

    // A card has three looks. With rewards it shows the first of them, as the great prize without
    // rewards it shows the mark, and with neither it lies under the mask.
    void Binding(const ItemPresenterInfoList& rewards, bool isBigRwd) {
        constexpr float cardSide = 100;
        const bool isOpen = !rewards.empty() || isBigRwd;
        ShowPrize(*mPrize, rewards, cardSide);
        mBigPrizeMark->SetActive(isBigRwd && rewards.empty());
        // The mask is also what takes the press, so a card without it can't be opened again.
        mMask->SetActive(!isOpen);
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeItem", mPrize)("mBigRwd", mBigPrizeMark)("mMask", mMask, [this] { OnOpen(); });
    }

    Ref<RewardCardRow> mPrize;
    Ref<Node> mBigPrizeMark, mMask;
};

}  // namespace

BuildBoatLotteryView::BuildBoatLotteryView() : mActivity(GetActivity<ActivityBuildBoat>()) {}

void BuildBoatLotteryView::OnBind(Binder& node) {
    node("mNodeTop/Texts/mLblLotteryConsume", mCost)("mNodeTop/Texts/Stock/mNodeConsume", mHeldItem);
    node("mNodeTop/Texts/Stock/mLblConsume", mHeldCount);
    node("mNodeTop/mBtnRwdPool", &BuildBoatLotteryView::ShowLotteryPool);
    node("Prize/mNodeBigRwd", mBigPrize)("Prize/mLblBigRwd", mBigPrizeHint);
    // This dialog doesn't close on a press beside it.
    node("Prize/mBtnBigRwd", mBigPrizeButton,
         [] { OpenAlert<BuildBoatLotterySelectRwdDlg>()->Alert()->SetClickBGClose(false); });
    node("mScrollView/Viewport/Content/Board/AniRoot", mCards)("mScrollView/Viewport/Content/Board/di", mGlow);
    node("mBtnNode/mGoBtn", mGoButton, &BuildBoatLotteryView::OnClickGo);
}

void BuildBoatLotteryView::OnInitializeComponent() {
    // Subscribes before it asks, so that the answer finds the view listening. Nothing is drawn
    // until then.
    mActivity->RefreshLotteryViewEvent.Subscribe({this, &BuildBoatLotteryView::RefreshView}).AddTo(Disposables());
    mActivity->GetLotteryData();
}

// ---- what it shows ----

void BuildBoatLotteryView::RefreshView() {
    constexpr float heldSide = 48, prizeSide = 88;
    const BuildBoatLotteryModel& board = mActivity->Provider.Lottery;
    // The bag may have no such item. Then the row stays empty and the count reads x0.
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(board.LotteryConsumeId);
    const EnumBuildBoatLotteryState state = board.LotteryState();
    const ItemPresenterInfoList prize = board.ShownBigRwd();
    mCost->SetText(Lang::GetString("buildboat_31",  // "A card costs {0}"
                                   RewardSpec::WithCount(Lang::GetString("buildboat_item"), board.LotteryConsume)));
    mHeldItem->SetRewards(item ? ItemPresenterInfoList{item} : ItemPresenterInfoList(), heldSide);
    // The amount stands in its own label beside the card, so the card's number would repeat it.
    for (const Ref<ItemCardWithNumber>& card : mHeldItem->Cards()) card->SetNumberVisible(false);
    mHeldCount->SetText(Format("x{0}", item ? item->Count.Value() : 0));

    ShowPrize(*mBigPrize, prize, prizeSide);
    // "Choose your great prize first.", "Great prize"
    mBigPrizeHint->SetText(Lang::GetString(prize.empty() ? "buildboat_29" : "buildboat_32"));
    // The great prize can be changed only before the round begins.
    mBigPrizeButton->SetActive(state == PreView);
    // "Shuffle the cards", "New cards"
    mGoButton->SetButtonText(Lang::GetString(state == PreView ? "buildboat_20" : "buildboat_21"));
    // Before the round the button waits for a great prize. After that it works only once the board
    // may be reset, and in between it is dead.
    mGoButton->SetInteractable(state == CanReset || (state == PreView && !prize.empty()));
    RefreshCards();
}

void BuildBoatLotteryView::RefreshCards() {
    const BuildBoatLotteryModel& board = mActivity->Provider.Lottery;
    const bool isPreview = board.LotteryState() == PreView;
    // This lambda may capture by reference, since it is used only during ShowItems. The inner one
    // stays with the card, so it copies the position.
    const auto bind = [&](BuildBoatLotteryItem& card, const ItemPresenterInfoList& rewards, int pos) {
        const auto open = [this, pos] {
            // Asked at the press and not when the card is bound, so a shuffle that begins later
            // still blocks it.
            if (!mIsShuffling) mActivity->Lottery(pos);
        };
        card.OnOpen = {this, open};
        // In the preview the first place stands for the great prize. Once the round runs, no place
        // is marked, so the board doesn't give away where it lies.
        card.Binding(rewards, /*isBigRwd=*/isPreview && pos == 0);
    };
    ShowItems<BuildBoatLotteryItem>(mCards, board.Cards(), bind);
}

// ---- presses ----

void BuildBoatLotteryView::ShowLotteryPool() {
    std::vector<ActivityCommonRewardView::PoolEntry> pool;
    for (const BuildBoatLotteryItemModel& prize : mActivity->Provider.Lottery.LotteryPoolList)
        if (!prize.Rwd.empty()) pool.push_back({prize.Rwd[0], prize.Got, prize.Total});
    ActivityCommonRewardView::OpenForBuildBoat(pool);
}

void BuildBoatLotteryView::OnClickGo() {
    const BuildBoatLotteryModel& board = mActivity->Provider.Lottery;
    // One button does two jobs. With a prize chosen in the preview it begins the round, and the
    // shuffle plays only after the server has answered. Otherwise it goes on only if the board may
    // be reset.
    if (board.LotteryState() == PreView && board.SelectBigRwdId >= 0)
        return mActivity->SelectAndStartLottery({this, &BuildBoatLotteryView::PlayAni});
    if (board.LotteryState() != CanReset) return;
    // Decides only which question he reads. The restart is the same either way, and it needs his
    // consent because the cards on the board are put away.
    const bool hasPrizes = std::ranges::any_of(board.BigRwdPoolList, &BuildBoatLotteryItemModel::IsLeft);
    // "Put away these cards, and choose another great...", "You have won all great prizes. Start over..."
    UIManager::CreateConfirmAlert(Lang::GetString(hasPrizes ? "buildboat_22" : "buildboat_30"),
                                  {mActivity, &ActivityBuildBoat::RestartLottery});
}

// Shuffles the cards. They can be opened before the animation has quite faded.
void BuildBoatLotteryView::PlayAni() {
    // The cards are blocked for 1.6 seconds, but he is held on this tab for the whole 3.6. Both
    // timers end with the view, so if it closes earlier, IsInAni is cleared by the page's
    // destructor instead.
    constexpr double shuffleSeconds = 1.6, animationSeconds = 3.6;
    mGlow->SetActive(true);
    mIsShuffling = true;
    mActivity->IsInAni = true;
    Timer::After(shuffleSeconds, {this, [this] { mIsShuffling = false; }}).AddTo(Disposables());
    const auto onEnd = [this] {
        mActivity->IsInAni = false;
        HidePartical();
    };
    Timer::After(animationSeconds, {this, onEnd}).AddTo(Disposables());
}

}  // namespace BuildBoat
