/*
 * Draws a store for strike-back coins and passes purchases on. The base class shows the coins and
 * the rows of goods from a StrikeBackStoreData, and each subclass decides where that data comes
 * from and how to buy. The event's store redraws when the shared container reports a change; the
 * hidden base's reads the activity's model again after each answer to a purchase.
 */
#include "battle/modes/strikeback/StrikeBackStoreView.h"

#include "activities/battles/strikeback/RTSStrikeBackHardActivity.h"
#include "activities/common/stores/StoreGoods.h"
#include "activities/framework/ActivitySystem.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "config/types/GuideTarget.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "ui/lists/GridTableView.h"

namespace {

class StrikeBackStoreCell : public StoreGoodsCell {
    void OnInitGuideObjIdentify() override {
        // The cells share this one identifier; Show tells them apart by naming their roots after
        // the goods.
        mGuide.AddIdentify(Root(), {Idientify_Index_Enum::Rtsjointstorecell_510101300});
    }
};

}  // namespace

void StrikeBackStoreView::OnBind(Binder& node) {
    node("mNodeTitle/mLabelName", mCoinName)("mNodeTitle/mLabelNum", mCoinsText)("mNodeContent", mGoods);
}

void StrikeBackStoreView::Show(const StrikeBackStoreData& store) {
    mCoins = store.Coin;
    mCoinName->SetText(Lang::GetString("R_RTSJointCoin_Name"));
    mCoinsText->SetText(std::to_string(store.Coin));
    // The coin asks for the amount through mCoins instead of keeping a number, so cells made
    // earlier also see the amount set by a later Show.
    const StoreCoin coin{IconSpriteName(IconType::RtsJointCoin),
                         Lang::GetString("R_RTSJointCoin_Name"),
                         {this, [this] { return mCoins; }}};
    // Leads from a cell to the subclass's Buy, which must call `done` with the result.
    const auto buy = [this](const Ref<StoreGoods>& goods, int32_t count, const Bought& done) {
        Buy(goods->ConfigId, count, done);
    };
    ShowRows<StrikeBackStoreCell>(mGoods, store.Datas,
                                  [=, this](StrikeBackStoreCell& cell, const Ref<StoreGoods>& goods) {
                                      cell.Root()->SetName(goods->ConfigId);  // by which the tutorial finds it
                                      cell.Binding(goods, coin, {this, buy});
                                  });
}

// ---- the event's ----

void RTSJointStoreView::OnInitializeComponent() {
    RTSStrikeBackContainer& data = *StrikeBacks();
    const auto refresh = [this] { Show(StrikeBacks()->StoreData); };
    // Subscribed before the request is sent, so its answer can't be missed. The refresh in between
    // shows what the container already holds while he waits.
    data.StoreChanged.Subscribe({this, refresh}).AddTo(Disposables());
    refresh();
    data.SendGetStoreInfoCmd();
}

void RTSJointStoreView::Buy(const std::string& id, int32_t count, Bought onBought) {
    // Nothing is redrawn here; this view changes when StoreChanged reports new data.
    StrikeBacks()->SendStoreBuyCmd(id, count, std::move(onBought));
}

// ---- a hidden base's ----

void RTSHiddenBaseStoreView::OnBind(Binder& node) {
    // Needed first: it binds the coin texts and the list that Show writes to.
    StrikeBackStoreView::OnBind(node);
    // OnGoOn is looked up when the button is pressed, so the owner can set it after the view is
    // bound.
    node("mGoOnButton", [this] { OnGoOn(); });
}

void RTSHiddenBaseStoreView::OnInitializeComponent() { Refresh(); }

void RTSHiddenBaseStoreView::Refresh() {
    // Parsed anew each time, so the view keeps no copy that could fall behind the activity's
    // model.
    StrikeBackStoreData store;
    store.ParseHidden(GetActivity<StrikeBack::RTSStrikeBackHardActivity>()->Model.StoreInfo);
    Show(store);
}

// The window that asked how many must hear of it even if this view is gone.
void RTSHiddenBaseStoreView::Buy(const std::string& id, int32_t count, Bought onBought) {
    // The weak reference doesn't keep the view alive; the copy of onBought lets the window be told
    // regardless. The refresh follows a refused purchase, too.
    const auto then = [view = Weak<RTSHiddenBaseStoreView>(this), onBought](bool isBought) {
        onBought(isBought);
        if (const Ref<RTSHiddenBaseStoreView> alive = view.Lock()) alive->Refresh();
    };
    GetActivity<StrikeBack::RTSStrikeBackHardActivity>()->SendBuy(id, count, then);
}
