/*
 * Shows the leaps as pages to turn, with one buy button that fits the page in view. New entries
 * from the activity run through RefreshView, which chooses the page to start with, and
 * ShowButtonsOf, which sets arrows, price and button for it. mShownEntry is an index into
 * mEntries, the filtered list, and both purchase handlers rely on it. The ID of the last purchase
 * is remembered, so that the refresh after it comes back to the same entry.
 */
#include "activities/payments/leapupgrade/LeapUpgradeView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/leapupgrade/LeapUpgrade.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemModel.h"
#include "city/items/views/ItemPriceButton.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/decorations/views/HQSkin3DView.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/lists/UICenterTableViewCtrl.h"

namespace LeapUpgrades {

namespace {

// One page: the picture for the main building or VIP, the text, and the rewards if they apply.
class LeapUpgradeCell : public UIItem {
public:
    void Binding(const Ref<LeapUpgradeModel>& data) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 6;  // the last one opens the full list
        const bool isHQ = data->UpgradeType == EnumLeapUpgradeType::HQ;
        mBackground->SetHotImageId(isHQ ? "LeapUpgradeBG_1" : "LeapUpgradeBG_2");
        mBuilding->SetActive(isHQ);
        // Shows the building as it will look at the level on offer, not as it is now.
        if (isHQ) mBuilding->ShowSkin(PersonalDecoProvider::DEFAULT_HQ_Skin_ID, data->TargetLv);
        mTip->SetText(data->GetTipStr());
        mRewards->SetActive(data->NeedShowRwd());
        mRewards->SetRewards(data->Rwd, cardSide, maxCards);
    }

private:
    void OnBind(Binder& node) override {
        node("Stage/mBg", mBackground)("Stage/m_layer3D", mBuilding)("mLblTip", mTip)("reward_list", mRewards);
    }

    Ref<UIHotImage> mBackground;
    Ref<HQSkin3DView> mBuilding;
    Ref<StyledText> mTip;
    Ref<RewardCardRow> mRewards;
};

// The packs open over the main screen: the page is closed.
void OfferPacksWith(const ItemInfo& item) {
    // Copies the ID, because the item is only a reference and the alert is answered later.
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooFewOfThese, item.Name()), [itemId = item.Id] {
        UIManager::BackToUIMain();
        PackOffers::Show(EnumIAPItemType::TriggerIapType10, std::vector{itemId});
    });
}

}  // namespace

LeapUpgradeView::LeapUpgradeView() : mActivity(GetActivity<LeapUpgrade>()) {}

void LeapUpgradeView::OnBind(Binder& node) {
    // Reads mShownEntry at the moment of the press. The index can't leave the list, since
    // ShowButtonsOf hides the arrow at either end.
    const auto turnPages = [this](int32_t pages) { mPages->CenterTableView()->SetCurIndex(mShownEntry + pages); };
    node("mNodeTime", mTime)("mContent/mTableView", mPages)("mContent/mEmpty", mEmptyHint);
    node("mContent/mBtnLeft", mLeftButton, [turnPages] { turnPages(-1); });
    node("mContent/mBtnRight", mRightButton, [turnPages] { turnPages(1); });
    node("Bottom/mBtnItem", mBuyForItemsButton, &LeapUpgradeView::OnClickBuyForItems);
    node("Bottom/mBtnMoney", mBuyForMoneyButton);
}

void LeapUpgradeView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mBuyForMoneyButton->SetUp(*mActivity, {this, &LeapUpgradeView::OnClickBuyForMoney});
    mPages->BindingComponents();
    mPages->CenterTableView()->AddCurIndexChangeActionOut({this, &LeapUpgradeView::ShowButtonsOf});
    // Subscribed before the request below, so that its reply can't be missed.
    mActivity->ModelsChanged.Subscribe({this, &LeapUpgradeView::RefreshView}).AddTo(Disposables());
    // The list is still empty here, so this hides both arrows and both buy buttons until the reply
    // comes.
    ShowButtonsOf(0);
    mActivity->GetViewData();
}

void LeapUpgradeView::RefreshView() {
    mEntries = mActivity->GetShowList();
    mEmptyHint->SetActive(mEntries.empty());
    ShowRows<LeapUpgradeCell>(mPages->CenterTableView(), mEntries);
    mPages->CenterTableView()->SetInitIndex(FirstShown());
    // Called directly, because the entry itself may have changed, for example to sold out, while
    // the index stays the same.
    ShowButtonsOf(FirstShown());
}

// The entry that he has just bought, else the next one that he hasn't reached, else the last.
int32_t LeapUpgradeView::FirstShown() const {
    // For an empty list, size - 1 is -1; the lower bound makes it 0.
    const ptrdiff_t last = std::max<ptrdiff_t>(std::ssize(mEntries) - 1, 0);
    auto found = std::ranges::find(mEntries, mLastBoughtId, &LeapUpgradeModel::Id);
    // Relies on the order by TargetLv: the first entry not reached is the nearest one above him.
    if (found == mEntries.end()) found = std::ranges::find(mEntries, false, &LeapUpgradeModel::IsReached);
    // If nothing is found, the position is the size of the list. With three entries, all reached,
    // 3 is cut to 2, the last one; with none, the result is 0.
    return static_cast<int32_t>(std::min(found - mEntries.begin(), last));
}

// Also valid for index 0 of an empty list: there is no entry then, and neither arrow nor button is
// shown.
void LeapUpgradeView::ShowButtonsOf(int32_t idx) {
    mShownEntry = idx;
    mLeftButton->SetActive(idx > 0);
    // Adding 1 to idx, rather than subtracting from the size, compares signed numbers and holds
    // for an empty list: 1 < 0 is false.
    mRightButton->SetActive(idx + 1 < std::ssize(mEntries));
    const Ptr<LeapUpgradeModel> entry = idx < std::ssize(mEntries) ? mEntries[idx].Raw() : nullptr;
    const bool isForItems = entry && entry->PayType == EnumLeapUpgradePayType::Item;
    const bool isForMoney = entry && entry->PayType == EnumLeapUpgradePayType::Money;
    mBuyForItemsButton->SetActive(isForItems);
    mBuyForMoneyButton->SetActive(isForMoney);
    if (isForItems) ShowPriceInItems(*entry);
    // An entry can be bought once, so the pack has either 1 left or 0.
    if (isForMoney) mBuyForMoneyButton->Show({.PackId = entry->IapId, .Left = entry->IsBought ? 0 : 1});
}

void LeapUpgradeView::ShowPriceInItems(const LeapUpgradeModel& entry) {
    const Ptr<IconNumberButton> button = mBuyForItemsButton->Button();
    mBuyForItemsButton->SetPrice({.ItemId = entry.ItemId, .Count = entry.ItemNum});
    // A bought entry keeps its price in view, but its button no longer reacts.
    button->SetInteractable(!entry.IsBought);
    button->SetButtonLabelString(Lang::GetString(entry.IsBought ? "161001" : "TradingLine_Buy"));  // "Sold out"
}

void LeapUpgradeView::OnClickBuyForItems() {
    // Needs no range check, since the button is visible only while ShowButtonsOf has found an
    // entry at this index.
    const LeapUpgradeModel& entry = *mEntries[mShownEntry];
    const ItemPrice price{.ItemId = entry.ItemId, .Count = entry.ItemNum};
    // Too few items lead to the packs that contain them, and no request is sent. If the item
    // itself is unknown, the request goes out and the server decides.
    if (const Ptr<ItemInfo> item = price.Item(); item && !price.IsHeld()) return OfferPacksWith(*item);
    // Set before the request, because the reply triggers the refresh in which FirstShown looks for
    // this ID.
    mLastBoughtId = entry.Id;
    mActivity->BuyIapByItem(mLastBoughtId);
}

// He pays for the entry that he pressed, even if the list has moved by then.
void LeapUpgradeView::OnClickBuyForMoney(const PackOffer& offer) {
    const Ref<LeapUpgradeModel> entry = mEntries[mShownEntry];
    // Holds the entry itself instead of its index, as the alert may stay open while mEntries is
    // replaced. The activity announces the purchase first, and offer.Buy() runs in its callback.
    const auto buy = [this, offer, entry] {
        mLastBoughtId = entry->Id;
        mActivity->BuyIapByMoney(entry->Id, [offer] { offer.Buy(); });
    };
    const Ptr<BuildingModel> mainBuilding = City().getMaxLvBuildByType(EnumBuildingType::MAIN);
    // He is asked only if the leap would cut into work on the main building. VIP leaps don't touch
    // it, and without a main building there is no work to end.
    if (entry->UpgradeType == EnumLeapUpgradeType::VIP || !mainBuilding ||
        mainBuilding->OperationType == EnumServerOpType::NORMAL)
        return buy();
    // "Work on your Command Centre is under way. It ends when the..."
    UIManager::CreateConfirmAlert(Lang::GetString(165931, entry->TargetLv), {this, buy});
}

}  // namespace LeapUpgrades
