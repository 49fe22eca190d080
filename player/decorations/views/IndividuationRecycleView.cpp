/*
 * Lets the player put up to eight kinds of spare items into slots and trade them for a reward. The
 * worths are asked for once, at opening; ReloadItems joins them with the bag into mItems, and
 * ShowSlots draws the chosen ones and adds up the reward. A tap on a slot opens the select view,
 * which works on the same item objects, so that OnResume has only to draw again. The answer to a
 * recycling request rebuilds the list from the bag.
 */
#include "player/decorations/views/IndividuationRecycleView.h"

#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "config/types/ItemIds.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace {

using SpareItem = IndividuationLevelUpNodeMaterialModel;
// Limits the number of different items, not of pieces, as one slot shows its item's whole count.
constexpr size_t slotCount = 8;

// A slot, or one of the items to choose from.
class IndividuationRecycleCell : public UIItem {
public:
    Callback<> OnClickItem;

    // An empty slot passes null. Its card is hidden, but mTouch stays, so a tap on it still opens
    // the list.
    void ShowView(Ptr<SpareItem> item, bool isMarked) {
        mCard->SetActive(bool(item));
        if (!item) return;
        mCard->SetContext(item->ItemInfo);
        mCard->SetConsumeNumber(item->SelectCount, EnumTextStyleColorOverride::None);
        mCard->Presenter()->SetSelectAble(isMarked);
        // The tap belongs to mTouch, the card's parent, so the card does not take clicks of its
        // own.
        mCard->Presenter()->SetClickActive(false);
    }

private:
    void OnBind(Binder& node) override {
        node("mTouch/Card", mCard);
        node("mTouch", [this] { OnClickItem(); });
    }

    Ref<ItemCardWithNumber> mCard;
};

// It changes the counts of the list that it is given.
class IndividuationRecycleSelectView : public UIActionBarBaseView {
public:
    void ShowView(const DecoMaterials& items) {
        // The list is copied, but its Refs lead to the same items. This is how the counts get back
        // to the recycle view without a callback.
        mItems = items;
        mEmptyHint->SetActive(items.empty());
        ShowRows<IndividuationRecycleCell>(mList, items, [this](IndividuationRecycleCell& cell, const auto& item) {
            cell.ShowView(item, item->SelectCount > 0);
            cell.OnClickItem = {this, [this, item] { OnClickItem(item); }};
        });
    }

private:
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(165019));  // "Recycle"
    }
    void OnBind(Binder& node) override {
        node("mList", mList)("mLblEmpty", mEmptyHint);
        node("mBtnConfirm", [this] { Close(); });
    }

    // An item that already has a count passes even with all slots full, since changing it takes no
    // new place. With eight chosen, a ninth is refused.
    void OnClickItem(Ref<SpareItem> item) {
        // "All eight places are taken."
        if (item->SelectCount < 1 && ChosenOf(mItems).size() >= slotCount) return ToastOf(161127);
        item->SelectCount = 0;  // closing the next window without an answer takes it out
        mList->RefreshDisplay();
        const auto onCount = [this, item](int32_t count) {
            item->SelectCount = count;
            mList->RefreshDisplay();
        };
        Systems().Item()->ShowToolNumSelectItem(item->ItemInfo, {this, onCount}, 1,
                                                static_cast<int32_t>(item->ItemInfo->Count.Value()));
    }

    DecoMaterials mItems;
    Ref<TableView> mList;
    Ref<Node> mEmptyHint;
};

}  // namespace

void IndividuationRecycleView::Open() { UIManager::CreateActionBarView<IndividuationRecycleView>(); }

void IndividuationRecycleView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(165019));  // "Recycle"
}

void IndividuationRecycleView::OnBind(Binder& node) {
    node("mSlots", mSlots)("Reward/mRewardNode", mReward);
    node("Reward/mLblRewardName", mRewardName)("Reward/mLblRewardCount", mRewardCount);
    node("mBtnRecycle", mRecycleButton, &IndividuationRecycleView::OnClickRecycle);
}

void IndividuationRecycleView::OnInitializeComponent() {
    const Ref<ItemInfo> reward = Make<ItemInfo>(ItemIds::DecorationVoucher);
    const Ref<ItemPresenter> card = AddSubitemToNode<ItemPresenter>(mReward);
    card->SetContext(reward, EnumPresenterStyle::RewardIconOnlyStyle);
    card->SetSize({80, 80});
    mRewardName->SetText(reward->Name());
    // mItems is still empty here, so this draws eight empty slots, a reward of 0 and a gray button
    // until OnWorths is called.
    ShowSlots();
    Systems().Player()->PersonalDecoProvider().RequestGetRecyclableItemConfig(
        {this, &IndividuationRecycleView::OnWorths});
}

void IndividuationRecycleView::OnResume() {
    UIActionBarBaseView::OnResume();
    // The select view may have changed counts by now. The bag is not read again, which would
    // replace the items that carry them.
    ShowSlots();
}

void IndividuationRecycleView::OnWorths(const OrderedMap<int32_t, int32_t>& worths) {
    // Kept so that the list can be rebuilt after recycling without asking for the worths again.
    mWorths = worths;
    ReloadItems();
}

void IndividuationRecycleView::ReloadItems() {
    // Without this, a second call would add the same ids again, and items that are used up would
    // stay.
    mItems.clear();
    for (const auto& [id, worth] : mWorths) AddIfInBag(mItems, id, worth);
    ShowSlots();
}

void IndividuationRecycleView::ShowSlots() {
    DecoMaterials slots = ChosenOf(mItems);
    int64_t reward = 0;
    // The cast comes before the multiplication, so the product is taken in 64 bits. Three pieces
    // of worth 10 and two of worth 25 give 30 + 50 = 80.
    for (const Ref<SpareItem>& item : slots) reward += static_cast<int64_t>(item->Worth) * item->SelectCount;
    mRewardCount->SetText(std::to_string(reward));
    // Must come before the resize, after which slots is never empty. OnClickRecycle checks for an
    // empty choice itself and does not rely on the gray.
    ImageExtension::SetGrayForUI(mRecycleButton, slots.empty());
    // Pads with null Refs, which the cells draw as empty slots: three chosen items leave five.
    slots.resize(slotCount);
    ShowItems<IndividuationRecycleCell>(mSlots, slots, [this](IndividuationRecycleCell& cell, const auto& item) {
        cell.ShowView(item, /*isMarked=*/false);
        cell.OnClickItem = {
            this, [this] { UIManager::CreateActionBarView<IndividuationRecycleSelectView>()->ShowView(mItems); }};
    });
}

void IndividuationRecycleView::OnClickRecycle() {
    const DecoMaterials chosen = ChosenOf(mItems);
    if (chosen.empty()) return ToastOf(165041);  // "Choose what to recycle first."
    // The flag in the answer is not read: the list is rebuilt from the bag in either case.
    Systems().Player()->PersonalDecoProvider().RequestRecycleDecoration(chosen,
                                                                        {this, [this](bool) { ReloadItems(); }});
}
