/*
 * Lets him put together goods for one pack until they bring the points it needs, and then gives
 * them away or buys the pack. Sliders and item cards write into one shared DonationChoice, whose
 * observer redraws the progress. For each change UnitsThatFill says how many of that kind are
 * still useful after all the others, so sliders and cards limit each other. The gift must be set
 * by ShowGift before any of the click handlers run. Giving passes the choice on to the activity
 * and closes the window.
 */
#include "activities/stores/substitute/ActivitySubstituteActivityChooseView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/substitute/ActivitySubstituteActivity.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/views/ToolNumSelectItem.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/math/Round.h"
#include "engine/reactive/CollectionViews.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace Substitute {

namespace {

// ---- a resource ----

int64_t AmountInStock(EnumRewardType type) {
    switch (type) {
        case EnumRewardType::R_WOOD:
        case EnumRewardType::R_STONE:
        case EnumRewardType::R_IRON:
        case EnumRewardType::R_FOOD:
            return Resources().GetCurResourceByType(RewardSpec::GetWorldResTypeByRewardType(type));
        case EnumRewardType::R_GOLD: return Me().Gold.Value();
        case EnumRewardType::R_PrerechargePoints: return Me().ToyPoints.Value();
        // For other types the slider ends at 0, so none can be chosen.
        default: return 0;
    }
}

// He can give no more at once, even if he has it.
int32_t EndOfSlider(int32_t type) {
    constexpr int64_t limit = 50'000'000;
    // Limited before the cast, so that a large stock can't overflow: 80 million in stock gives 50
    // million, and a negative amount gives 0.
    return static_cast<int32_t>(std::clamp<int64_t>(AmountInStock(EnumRewardType{type}), 0, limit));
}

// A row with a slider for one resource. It writes into the choice that it shares with the window
// and the other rows, and so its limit moves when something else is chosen.
class ActivitySubstituteActivityChooseResCell : public UIItem {
public:
    void Show(int32_t type, int32_t needPoint, const Ref<DonationChoice>& choice) {
        constexpr Vector2 cardSize{60, 60};
        mResourceType = type;
        mPointsNeeded = needPoint;
        mChoice = choice;
        mCard->SetContext(RewardItemFactory::CreateRewardItem(EnumRewardType{type}, int64_t{0}, std::string()));
        mCard->SetContextScaleSize(cardSize);
        mName->SetText(RewardSpec::GetNameByType(EnumRewardType{type}, -1));
        const float perUnit = GetActivity<ActivitySubstituteActivity>()->GetPointByKey(type);
        // At 0.25 points per unit the step is 4. At 2 points, 1 / 2 is cut to 0, so the step is
        // raised to 1; without points it is 1 as well, which avoids dividing by zero.
        mBar->SetStep(perUnit > 0 ? std::max(Truncate32(1 / perUnit), 1) : 1);  // about one point per step
        // Read back from the choice, so that a row shown again keeps what he has chosen. It is set
        // before the slider, and OnSliderSlide ignores a report of that same value.
        mChosenCount = static_cast<int32_t>(choice->GetSelectItemCountByKey(type));
        mBar->SetSilently(0, EndOfSlider(type), mChosenCount);
        mBar->SetValueChangeListener({this, &ActivitySubstituteActivityChooseResCell::OnSliderSlide});
    }

private:
    void OnBind(Binder& node) override { node("Top/mNodeItem", mCard)("Top/mLblName", mName)("Bar", mBar); }

    void OnSliderSlide(int32_t value) {
        // A value that was already handled needs no second pass.
        if (value == mChosenCount) return;
        mChosenCount = value;
        // Worked out anew for each move, because the other goods may have changed since the last
        // one.
        const int32_t neededCount = mChoice->UnitsThatFill(mResourceType, mPointsNeeded);
        if (value > neededCount) return PutBackTo(neededCount);
        // At exactly `neededCount` the slider may be only because it was put back there.
        if (value < neededCount) mMayWarn = true;
        mChoice->SetSelectItem(mResourceType, value);
    }

    // He is told only once for each time that he drags it too far.
    void PutBackTo(int32_t neededCount) {
        if (std::exchange(mMayWarn, false)) ToastOf("substitute_20");  // "This is as much as you need."
        mBar->SetValue(neededCount);  // snaps to a step, perhaps to a lower one, and then calls OnSliderSlide again
        // If the slider snapped below the needed count, the nested call has allowed the warning
        // again; this takes it back until he himself drags lower.
        mMayWarn = false;
        // Stores the exact count, even if the slider stands lower. With 100 points needed at 0.3
        // each, 334 units are needed and the step is 3; the slider may snap to 333, which brings
        // just 99 points, while 334 bring 100.
        mChoice->SetSelectItem(mResourceType, neededCount);
    }

    Ref<DonationChoice> mChoice;
    Ref<ItemCardWithNumber> mCard;
    Ref<StyledText> mName;
    Ref<TableViewSlideBarWithButton> mBar;
    // mChosenCount is the last value reported by the slider, which can be a little lower than the
    // count in the choice.
    int32_t mResourceType = 0, mPointsNeeded = 0, mChosenCount = 0;
    bool mMayWarn = true;
};

// ---- an item ----

class ActivitySubstituteActivityChooseItemCell : public UIItem {
public:
    // The chosen count is passed as a plain number, so a card shows a new choice only when the
    // list calls this again.
    void Show(const Ref<ItemInfo>& item, int64_t chosen, const Callback<>& onClick) {
        mCard->SetContext(item);
        mCard->Presenter()->SetClickListener({this, [onClick](Ptr<ItemPresenter>) { onClick(); }});
        mCard->Presenter()->SetSelectAble(chosen > 0);
        if (chosen > 0) mCard->SetConsumeNumber(chosen, EnumTextStyleColorOverride::None);
    }

private:
    void OnBind(Binder& node) override { node("mNodeItem", mCard); }

    Ref<ItemCardWithNumber> mCard;
};

}  // namespace

// ---- the window ----

ActivitySubstituteActivityChooseView::ActivitySubstituteActivityChooseView()
    : mActivity(GetActivity<ActivitySubstituteActivity>()), mChoice(Make<DonationChoice>()) {}

void ActivitySubstituteActivityChooseView::Open(const Ref<ActivitySubstituteActivityGiftModel>& gift) {
    // The window is created and bound first; ShowGift then fills it, since the constructor knows
    // no gift.
    UIManager::CreateActionBarView<ActivitySubstituteActivityChooseView>()->ShowGift(gift);
}

void ActivitySubstituteActivityChooseView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(115801));  // "Give"
}

void ActivitySubstituteActivityChooseView::OnBind(Binder& node) {
    node("TopNode/mGiftIcon", mGiftIcon, &ActivitySubstituteActivityChooseView::ShowContents);
    node("TopNode/Goal/Progress", mProgress)("TopNode/Goal/mLblProgress", mPoints);
    node("TopNode/Goal/mLblPrice", mPrice);
    node("TopNode/mBtnBuy", mBuyButton, &ActivitySubstituteActivityChooseView::OnClickBuy);
    node("TopTab", mTopTab)("mNodeRes", mResources)("mNodeItem", mItemPage)("mNodeItem/TypeTab", mTypeTab);
    node("mNodeItem/ItemTableView", mItems)("mNodeItem/mLblItemTip", mEmptyHint);
    node("CCNode/mBtnDonate", &ActivitySubstituteActivityChooseView::OnClickDonate);
}

void ActivitySubstituteActivityChooseView::OnInitializeComponent() {
    // The labels follow the order of the enum TopTab, with which ShowTab compares the index.
    mTopTab->InitTabs({Lang::GetString(Lang::Resources), Lang::GetString("substitute_items")});
    // "All"
    mTypeTab->InitTabs({Lang::GetString(108522), Lang::GetString(Lang::Resources), Lang::GetString(Lang::SpeedUp),
                        Lang::GetString("buff_entrance_title"), Lang::GetString("airplane_equippart_compose")});
    mTopTab->onTabChanged.AddListener({this, &ActivitySubstituteActivityChooseView::ShowTab});
    mTypeTab->onTabChanged.AddListener({this, &ActivitySubstituteActivityChooseView::ShowItemsOfType});
    // Covers sliders and items alike, as both change the choice through SetSelectItem.
    mChoice->SelectItemObserver.Subscribe({this, &ActivitySubstituteActivityChooseView::RefreshProgress})
        .AddTo(Disposables());
    // A purchase of one of the event's packs fires this signal too, so buying also closes the
    // window.
    mActivity->GiftBoughtObserver.Subscribe({this, &UIObject::Close}).AddTo(Disposables());
}

void ActivitySubstituteActivityChooseView::ShowGift(const Ref<ActivitySubstituteActivityGiftModel>& gift) {
    mGift = gift;
    mGiftIcon->SetHotImageId(Format("ActivitySubstituteGift_{0}", gift->GiftPic));
    mPrice->SetText(Lang::GetString("substitute_price", gift->CheaperPrice()));
    // Takes the offer anew each time, so the button follows both the state of the gift and the
    // store's prices.
    const auto showPrice = [this] { mBuyButton->SetButtonText(mGift->Offer().PriceIn({}).Now); };
    showPrice();
    // Price data can arrive or change while the window is open.
    Systems().IAP()->DataProvider.OnDataChanagedListener.Subscribe({this, showPrice}).AddTo(Disposables());
    // One row for each resource that the event accepts, in the order of the point table.
    std::vector<int32_t> resources;
    for (const auto& [type, points] : mActivity->mPointMap) resources.push_back(type);
    ShowRows<ActivitySubstituteActivityChooseResCell>(
        mResources, resources, [this](ActivitySubstituteActivityChooseResCell& cell, int32_t type) {
            cell.Show(type, mGift->NeedPoint, mChoice);
        });
    RefreshProgress();
    ShowTab(ResourcesTab);
    // Group 0 is the tab "All", so the item page is already filled when he first switches to it.
    ShowItemsOfType(0);
}

void ActivitySubstituteActivityChooseView::ShowContents() {
    const PackOffer offer = mGift->Offer();
    const Ref<GoldExchangeItem> pack = offer.PricedPack();
    if (!pack) return;
    // A pack that is sold out is shown as a plain list of its contents, without the window that
    // sells it.
    if (offer.IsSoldOut()) return GoldExchangeMoreListView::ShowNormalItemListInfo(offer.Contents());
    GoldExchangeMoreListView::Open()->ShowIAPListView(pack, /*isShowLimitTime=*/true);
}

// The text shows the full sum, which can pass the goal: if 100 points are needed and an item
// brings 60, two of them make "120/100".
void ActivitySubstituteActivityChooseView::RefreshProgress() {
    const int32_t points = mChoice->GetPointCount();
    mProgress->SetValue(BarFill::Share(points, mGift->NeedPoint));
    mPoints->SetText(Format("{0}/{1}", points, mGift->NeedPoint));
}

void ActivitySubstituteActivityChooseView::ShowTab(int32_t index) {
    mResources->SetActive(index == ResourcesTab);
    mItemPage->SetActive(index == ItemsTab);
}

// The tabs have the same order as the bag's groups.
void ActivitySubstituteActivityChooseView::ShowItemsOfType(int32_t index) {
    const ItemList items = AsFiltered(Bag().GetBagItemsByGroup(BagItemGroup{index}),
                                      [](const Ref<ItemInfo>& item) { return item->Config->Donate_Points > 0; });
    // Shows either the table or the hint, and switches between them when the last fitting item
    // leaves the bag or a first one comes in.
    const auto showRowsOrHint = [this](int count) {
        mItems->SetActive(count > 0);
        mEmptyHint->SetActive(count == 0);
    };
    // Replaces the subscription of the tab shown before, whose count would otherwise go on
    // switching the table and the hint.
    mItemCount = items.SubscribeCount({this, showRowsOrHint});
    ShowRows<ActivitySubstituteActivityChooseItemCell>(
        mItems, items, [this](ActivitySubstituteActivityChooseItemCell& cell, const Ref<ItemInfo>& item) {
            cell.Show(item, mChoice->GetSelectItemCountByKey(item->Id), {this, [this, item] { OnClickItem(item); }});
        });
}

void ActivitySubstituteActivityChooseView::OnClickItem(const Ref<ItemInfo>& item) {
    const int32_t key = item->Id;
    // The total that is useful of this item, whatever he has already chosen of it.
    const int32_t needed = mChoice->UnitsThatFill(key, mGift->NeedPoint);
    // Capped before the cast, since the bag counts in 64 bits.
    const int32_t owned = static_cast<int32_t>(std::min<int64_t>(item->Count.Value(), INT32_MAX));
    const int32_t chosen = static_cast<int32_t>(mChoice->GetSelectItemCountByKey(key));
    // The table has to be refreshed by hand, because the cards don't listen to the choice
    // themselves.
    const auto choose = [this, key](int32_t count) {
        mChoice->SetSelectItem(key, count);
        mItems->RefreshDisplay();
    };
    // "This is as much as you need." Also for a chosen item: to take it back, he first gives less of another.
    if (needed < 1) return ToastOf("substitute_20");
    // With a single piece there is no number to ask for, so a click chooses it or takes it back.
    if (owned < 2) return choose(chosen > 0 ? 0 : 1);
    const Ref<ToolNumSelectItem> question = OpenAlert<ToolNumSelectItem>();
    // The question lets him go up to what he owns, so the answer is cut to what is useful: if he
    // enters 20 and 9 are needed, 9 are chosen.
    question->OnClicked = {this, [choose, needed](int32_t count) { choose(std::min(count, needed)); }};
    question->SetContentSecondTextDisplay(false);
    // Starts at his earlier number, or at 1. That number was read above, before choose(0) below
    // clears it.
    question->InitToolNumSelectItem(item, std::max(chosen, 1), owned, /*isSell=*/false);
    question->SetContentText(Lang::GetString("substitute_23"));  // "How many do you give?"
    question->SetUseBtnText(Lang::GetString("confirm"));
    choose(0);  // none until he answers; closing the question also means none
}

// First shows the contents of the pack in a window.
void ActivitySubstituteActivityChooseView::OnClickBuy() {
    const PackOffer offer = mGift->Offer();
    // "This is sold out for now.", which is also said of a pack that the catalogue no longer has
    if (offer.IsSoldOut()) return void(UIManager::CreateConfirmAlert(Lang::GetString("E100020")));
    // Must come after the check above, since the name of the pack is read below without another
    // look.
    const Ref<GoldExchangeItem> pack = offer.PricedPack();
    // The callback holds the gift and the offer itself, so it doesn't depend on this window still
    // being open.
    GoldExchangeMoreListView::Open()->ShowOptionalStoreItemList(
        pack, pack->IapName.Name, [gift = mGift, offer] { ActivitySubstituteActivity::BuyItem(*gift, offer); });
}

void ActivitySubstituteActivityChooseView::OnClickDonate() {
    const int32_t points = mChoice->GetPointCount();
    // "What you have chosen isn't worth enough points yet."
    if (points < mGift->NeedPoint) return void(UIManager::CreateConfirmAlert(Lang::GetString("substitute_12")));
    // The command goes first, as it reads the choice that belongs to this window; the window
    // doesn't wait for the reply.
    const auto donate = [this] {
        mActivity->SendDonateCmd(mGift->Id, *mChoice);
        Close();
    };
    // The question depends on the choice; without one, the request is sent at once.
    const std::string question = QuestionBeforeDonating(points);
    if (question.empty()) return donate();
    UIManager::CreateConfirmAlert(question, {this, donate}, Lang::GetString(115801));  // "Give"
}

// Says whether he gives too much, or resources as well as items.
std::string ActivitySubstituteActivityChooseView::QuestionBeforeDonating(int32_t points) const {
    // "You give goods worth {0:N0} {0:point|points}, which is more than..."
    if (points > mGift->NeedPoint) return Lang::GetString("substitute_21", points);
    // From here on the points match the goal exactly. Resources alone or items alone get the
    // general warning; if he gives both, the resources are listed by name, because they are on the
    // other tab than the items.
    const std::string resources = ChosenResources();
    const bool hasItems = std::ranges::any_of(mChoice->SelectItem, [this](const auto& chosen) {
        // What isn't in the event's point table counts as an item, just as the resource rows are
        // made from that table.
        return chosen.second > 0 && !mActivity->mPointMap.Has(chosen.first);
    });
    if (resources.empty() && !hasItems) return "";  // the pack needs no points
    if (resources.empty() || !hasItems)
        return Lang::GetString("substitute_9");          // "Nothing that you give comes back..."
    return Lang::GetString("substitute_16", resources);  // "You also give {0}. Continue?"
}

// Goes through the point table and not the choice, so items are left out and the resources come in
// the same order as their rows.
std::string ActivitySubstituteActivityChooseView::ChosenResources() const {
    std::string resources;
    for (const auto& [type, perUnit] : mActivity->mPointMap) {
        const int64_t count = mChoice->GetSelectItemCountByKey(type);
        // Covers resources never touched as well as those set back to 0.
        if (count < 1) continue;
        if (!resources.empty()) resources += Lang::Comma();
        resources += Format("{0}*{1}", RewardSpec::GetNameByType(EnumRewardType{type}, -1), count);
    }
    return resources;
}

}  // namespace Substitute
