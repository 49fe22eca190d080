// The last place in a row of cards that has no room for all of them.

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/core/UIManager.h"
#include "ui/items/AllianceTaskBoxInfoView.h"
#include "ui/items/ItemCards.h"
#include "ui/windows/RewardLists.h"

// Ties the node "btnBg" to OnClick; nothing else in the cell reacts to a tap.
void MoreItemCommonCell::OnBind(Binder& node) { node("btnBg", &MoreItemCommonCell::OnClick); }

// A gold list goes to its own view even when it is empty. Any other list must hold something, or
// the tap does nothing.
void MoreItemCommonCell::OnClick() {
    if (IsGold)
        GoldExchangeMoreListView::ShowNormalItemListInfo(mAllItems);
    else if (!mAllItems.empty())
        AllianceTaskBoxInfoView::Open(Lang::GetString(Lang::RewardsInside), mAllItems);
}

// With 10 cards and 4 places the result is 3, which leaves the fourth place for the "more" cell.
// With 4 cards and 4 places it is 4. The test for places > 0 comes first, so that places - 1 can't
// wrap around.
size_t MoreItemCell::CardsBefore(size_t cards, size_t places) {
    return places > 0 && cards > places ? places - 1 : cards;
}

void MoreItemCell::OnBind(Binder& node) {
    node("", &MoreItemCell::OnClick);
    node("mIn", mScaledPart);
}

void MoreItemCell::SetSize(Vector2 size) {
    // The size the content is scaled from: cards of 120 by 120 give a scale of 1.5 on both axes.
    constexpr float ownSize = 80;
    UIItem::SetSize(size);
    mScaledPart->SetLocalScale({size.x / ownSize, size.y / ownSize, 1});
}

void MoreItemCell::OnClick() {
    // A listener replaces the plain list altogether and is called even when the list is empty.
    if (OnOpen) return OnOpen();
    if (Ptr<ItemSystem> items = Systems().Item(); items && !mAllItems.empty())
        items->ShowActivityCommonRewardView(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small,
                                            mAllItems);
}

void UIManager::ShowRewardListWithMore(Ptr<UIContainer> container, Ptr<Node> parent, const ItemPresenterInfoList& infos,
                                       Vector2 size, int32_t maxCount) {
    // maxCount must be at least 1 before it becomes a size_t below, where a negative number would
    // turn into a huge one.
    if (!container || !parent || maxCount < 1) return;
    const size_t cards = MoreItemCell::CardsBefore(infos.size(), maxCount);
    for (size_t i = 0; i < cards; ++i) {
        Ref<ItemCardWithNumber> card = container->AddSubitemToNode<ItemCardWithNumber>(parent);
        card->SetContext(infos[i], EnumPresenterStyle::RewardIconOnlyStyle);
        card->SetContextScaleSize(size);
        card->SetNumberVisible(true);
    }
    if (cards == infos.size()) return;
    Ref<MoreItemCell> moreCell = container->AddSubitemToNode<MoreItemCell>(parent);
    // The cell gets the whole list, including the cards already shown before it.
    moreCell->SetItemList(infos);
    moreCell->SetSize(size);
}
