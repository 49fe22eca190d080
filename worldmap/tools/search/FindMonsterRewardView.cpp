/*
 * Shows the reward box for the day's hunts and sends off the reward the player picks. The count,
 * the threshold and the reward list live in the search controller; the window itself keeps only
 * the picked index. ShowRewards redraws everything, both when the count changes and after a tap on
 * a card, so title, button and cards always follow the same state.
 */
#include "worldmap/tools/search/FindMonsterRewardView.h"

#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

namespace {
WorldMapSearchMonsterController& Hunts() { return Systems().WorldMap()->SearchMonsterController(); }
}  // namespace

void FindMonsterRewardView::Open() { OpenAlert<FindMonsterRewardView>(); }

void FindMonsterRewardView::OnBind(Binder& node) {
    node("mTitleSubText", mTitleText);
    node("HorizontalKLayout", mRewards);
    node("RewardButton", mRewardButton, &FindMonsterRewardView::OnClickTake);
    node("BottomText", mHintText);
}

void FindMonsterRewardView::OnInitializeComponent() {
    Hunts().CurrentAttackMonsterNumber.Subscribe({this, [this] { ShowRewards(); }}).AddTo(Disposables());
}

void FindMonsterRewardView::ShowRewards() {
    const int32_t count = Hunts().CurrentAttackMonsterNumber.Value(), needed = Hunts().MaxAttackMonsterNumber;
    const bool isReady = count >= needed;
    mRewardButton->SetActive(isReady);
    // Even with enough hunts the button stays disabled until a card is tapped, as mSelected starts
    // at -1.
    mRewardButton->SetInteractable(mSelected >= 0);
    mHintText->SetActive(!isReady);
    // "Choose your reward", "Defeated today: {0}/{1}"
    mTitleText->SetText(isReady ? Lang::GetString(164169) : Lang::GetString(164133, count, needed));

    const RefList<SearchMonsterReward>& rewards = Hunts().SearchMonsterRewards;
    ShowItems<ItemCardWithNumber>(mRewards, rewards, [&](ItemCardWithNumber& card, const auto& reward, int index) {
        // An id that isn't a number becomes -1. Where the factory returns no item the card is
        // hidden, and its presenter is left untouched.
        const int32_t id = ParseNumber<int32_t>(reward->RewardID).value_or(-1);
        const Ref<ItemPresenterInfo> item = RewardItemFactory::CreateRewardItem(id, reward->RewardCount);
        card.SetActive(item != nullptr);
        if (!item) return;
        card.SetContext(item);
        card.Presenter()->SetSelectAble(isReady && index == mSelected);
        const auto select = [this, index] {
            mSelected = index;
            ShowRewards();
        };
        // Below the threshold, say at 3 of 5, cards get no listener, so nothing can be picked
        // early.
        card.Presenter()->SetClickListener(isReady ? Callback<Ptr<ItemPresenter>>{this, select} : nullptr);
    });
}

void FindMonsterRewardView::OnClickTake() {
    const RefList<SearchMonsterReward>& rewards = Hunts().SearchMonsterRewards;
    // The index is checked against the list as it is now, since login data can refill it after the
    // tap.
    if (mSelected < 0 || mSelected >= std::ssize(rewards)) return;
    Hunts().SendMonsterBoxRewardCommand(rewards[mSelected]->RewardID);
    CloseAlert();
}
