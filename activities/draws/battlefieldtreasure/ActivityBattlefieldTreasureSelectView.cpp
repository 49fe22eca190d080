/*
 * Shows the treasure pools and lets him choose from them until he confirms. The picks live in the
 * activity's pool models, not in the window, so a press changes a model and Refresh then rebuilds
 * the counts and cards from it. Open asks for the pools if there are none, and otherwise clears
 * old picks before it shows the window. Confirming checks the pools one by one and asks him once
 * more; then the activity sends the picks and the window closes.
 */
#include "activities/draws/battlefieldtreasure/ActivityBattlefieldTreasureSelectView.h"

#include "activities/draws/battlefieldtreasure/BattlefieldTreasureActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace BattlefieldTreasure {

namespace {

class ActivityBattlefieldTreasureSelectCell : public UIItem {
public:
    void Binding(const Ref<TreasurePoolModel>& pool, const Callback<int32_t>& onPick) {
        constexpr float cardSide = 100;
        mName->SetText(Lang::GetString(pool->LangKey));
        // "Chosen: {0}/{1}"
        mChosenCount->SetText(Lang::GetString("New_accrual_recharg7", pool->Chosen(), pool->Num));
        const auto bind = [&](ItemCardWithNumber& card, const Ref<TreasureItemModel>& treasure) {
            card.SetContextScaleSize({cardSide, cardSide});
            card.SetContext(treasure->ItemPresenterInfo, EnumPresenterStyle::NormalStyle);
            // The callback takes a copy of the id, as it runs on a later press, when the loop over
            // the treasures has long ended.
            card.OnSelect = [onPick, id = treasure->TreasureId] { onPick(id); };
            card.SetSelectCallback();
            // One look or the other is set on each binding, so that a card whose treasure was
            // deselected loses its mark.
            if (pool->IsSelected(treasure->TreasureId))
                card.PresentAsSelected();
            else
                card.PresentAsUnselected();
        };
        ShowItems<ItemCardWithNumber>(mTreasures, pool->ListItems, bind);
    }

private:
    void OnBind(Binder& node) override {
        node("Head/mLblTreasureName", mName)("Head/mLblTreasureCount", mChosenCount);
        node("mStackPanelItems", mTreasures);
    }

    Ref<StyledText> mName, mChosenCount;
    Ref<Node> mTreasures;
};

}  // namespace

ActivityBattlefieldTreasureSelectView::ActivityBattlefieldTreasureSelectView()
    : mActivity(GetActivity<BattlefieldTreasureActivity>()) {}

void ActivityBattlefieldTreasureSelectView::Open() {
    const Ref<BattlefieldTreasureActivity> activity = GetActivity<BattlefieldTreasureActivity>();
    // With no pools there is nothing to choose from: this press just asks for them, and he has to
    // press again once they have come.
    if (activity->Model.ListTreasurePools.empty()) return activity->SendGetData();
    // Picks of an earlier opening that he didn't confirm would still be in the models.
    for (const Ref<TreasurePoolModel>& pool : activity->Model.ListTreasurePools) pool->ListSelectedTreasureItem.clear();
    // All that he has chosen would be lost.
    OpenAlert<ActivityBattlefieldTreasureSelectView>()->Alert()->SetClickBGClose(false);
}

void ActivityBattlefieldTreasureSelectView::OnBind(Binder& node) {
    node("Content/Scroll/Viewport/Content/mInfoList", mPools)("Content/mLblTip", mTotalChosenCount);
    node("Bottom/mBtnConfirm", mConfirmButton, &ActivityBattlefieldTreasureSelectView::OnClickConfirm);
}

// A pack that is delivered meanwhile brings new pools.
void ActivityBattlefieldTreasureSelectView::OnInitializeComponent() {
    mActivity->ModelChanged.Subscribe({this, &ActivityBattlefieldTreasureSelectView::Refresh}).AddTo(Disposables());
    Refresh();
}

void ActivityBattlefieldTreasureSelectView::Refresh() {
    const RefList<TreasurePoolModel>& pools = mActivity->Model.ListTreasurePools;
    int32_t chosen = 0, needed = 0;
    for (const Ref<TreasurePoolModel>& pool : pools) {
        chosen += pool->Chosen();
        needed += pool->Num;
    }
    ImageExtension::SetGrayForUI(mConfirmButton, chosen < needed);                        // a press says of which
    mTotalChosenCount->SetText(Lang::GetString("New_accrual_recharg7", chosen, needed));  // "Chosen: {0}/{1}"
    const auto bind = [this](ActivityBattlefieldTreasureSelectCell& cell, const Ref<TreasurePoolModel>& pool) {
        // The lambda holds its own reference to the pool, so the pool outlives a reply that
        // replaces the list before the cells are bound again.
        cell.Binding(pool, {this, [this, pool](int32_t treasureId) { Pick(*pool, treasureId); }});
    };
    ShowItems<ActivityBattlefieldTreasureSelectCell>(mPools, pools, bind);
}

// Pressing a chosen treasure takes it back and counts as success, so the toast means that the pool
// is full: at 3 of 3 a fourth is refused, while a press on one of the three leaves 2 of 3.
void ActivityBattlefieldTreasureSelectView::Pick(TreasurePoolModel& pool, int32_t treasureId) {
    if (!pool.SelectTreasureItem(treasureId)) ToastOf("New_accrual_recharg21");  // "You can't choose more of these."
    Refresh();
}

// Names the first pool that is short. With 2/2 in one and 1/3 in the next, the second is named and
// nothing is sent.
void ActivityBattlefieldTreasureSelectView::OnClickConfirm() {
    const RefList<TreasurePoolModel>& pools = mActivity->Model.ListTreasurePools;
    // "Choose more treasures: {0}"
    for (const Ref<TreasurePoolModel>& pool : pools)
        if (pool->Chosen() < pool->Num) return ToastOf("New_accrual_recharg10", Lang::GetString(pool->LangKey));
    const auto confirm = [this] {
        mActivity->SendSelection();
        CloseAlert();
    };
    // "Do you want to put these treasures into the chest? You can't..."
    UIManager::CreateConfirmAlert(Lang::GetString("New_accrual_recharg9"), {this, confirm});
}

}  // namespace BattlefieldTreasure
