#include "battle/modes/strikeback/StrikeBackStoreView.h"

#include <limits>

#include "activities/framework/ActivitySystem.h"
#include "activities/strikeback/RTSStrikeBackHardActivity.h"
#include "app/specs/RewardSpec.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "city/items/views/ItemStoreBuy.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "ui/lists/GridTableView.h"

class StrikeBackStoreCell : public UIItem {
public:
    StrikeBackStoreCell() { SetAsset("rts"); }

    void Binding(StrikeBackStoreView& store, const StrikeBackGoods& goods) {
        mStore = &store;
        mGoods = goods;
        mBuy->SetName(goods.Id);  // by which the tutorial finds it
        mCard->SetContext(goods.Item);
        mCard->SetGray(goods.IsSold());
        mSprSold->SetActive(goods.IsSold());
        m_nameLabel->SetText(goods.Item ? goods.Item->Name() : "");
        m_priceLabel->SetText(std::to_string(goods.Price));
        mLblBuyCount->SetText(goods.MaxBuyTimes < 1 ? ""
                                                    : Format("{0} {1}/{2}", Lang::GetString(101238), goods.CurBuyTimes,
                                                             goods.MaxBuyTimes));
    }

private:
    void OnBind(Binder& node) override {
        node("m_nameLabel", m_nameLabel)("CCNode/ItemPresenter", mCard)("CCNode/mSprSold", mSprSold);
        node("Price/m_priceLabel", m_priceLabel)("mLblBuyCount", mLblBuyCount);
        node("m_buyBtnSpr", mBuy, [this] { mStore->OnBuy(mGoods, mCard->Root()->Position()); });
    }
    void OnInitGuideObjIdentify() override { Guide.AddIdentify(mBuy, {93}); }
    void OnInitializeComponent() override { mCard->SetContextScaleSize({112, 112}); }

    StrikeBackStoreView* mStore = nullptr;
    StrikeBackGoods mGoods;
    Ref<ItemPresenter> mCard;
    Ref<Node> mSprSold, mBuy;
    Ref<StyledText> m_nameLabel, m_priceLabel, mLblBuyCount;
};

void StrikeBackStoreView::OnBind(Binder& node) {
    node("mNodeTitle/mLabelName", mLabelName)("mNodeTitle/mLabelNum", mLabelNum)("mNodeContent", mNodeContent);
}

void StrikeBackStoreView::Show(const StrikeBackStoreData& store) {
    mCoin = store.Coin;
    mLabelName->SetText(Lang::GetString("R_RTSJointCoin_Name"));
    mLabelNum->SetText(std::to_string(store.Coin));
    ShowRows<StrikeBackStoreCell>(
        mNodeContent, store.Datas,
        [this](StrikeBackStoreCell& cell, const StrikeBackGoods& goods) { cell.Binding(*this, goods); });
}

// Of what costs nothing he may take as much as the limit says.
void StrikeBackStoreView::OnBuy(const StrikeBackGoods& goods, Vector3 place) {
    if (goods.IsSold() || !goods.Item) return;
    if (mCoin < goods.Price)
        return UIManager::CreateToast(Format(Lang::GetString(104957),
                                             RewardSpec::GetNameByType(EnumRewardType::R_RTSJointCoin, -1),
                                             goods.Item->Name()));
    int64_t most = goods.Price > 0 ? mCoin / goods.Price : std::numeric_limits<int32_t>::max();
    if (goods.MaxBuyTimes >= 0) most = std::min<int64_t>(most, goods.MaxBuyTimes - goods.CurBuyTimes);
    const Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    panel->SetMaxCountIsOne(most == 1);
    panel->InitStoreBuy(
        goods.Item, place, IconType::RtsJointCoin, goods.Price, mCoin,
        {this, [this, id = goods.Id](int32_t count, const Callback<bool>& done) { Buy(id, count, done); }},
        static_cast<int32_t>(std::min<int64_t>(most, std::numeric_limits<int32_t>::max())));
    if (goods.MaxBuyTimes >= 0)
        panel->SetInfoText(Format(Lang::GetString("buy_limit_count"), goods.MaxBuyTimes - goods.CurBuyTimes));
}

// ---- the event's ----

void RTSJointStoreView::OnInitializeComponent() {
    RTSStrikeBackContainer& data = *RTSZoneLayer::Find()->StrikeBackContainer;
    const auto refresh = [this] { Show(RTSZoneLayer::Find()->StrikeBackContainer->StoreData); };
    data.StoreChanged.Subscribe({this, refresh}).AddTo(Disposables());
    refresh();
    data.SendGetStoreInfoCmd();
}

void RTSJointStoreView::Buy(const std::string& id, int32_t count, Bought onBought) {
    RTSZoneLayer::Find()->StrikeBackContainer->SendStoreBuyCmd(id, count, std::move(onBought));
}

// ---- a hidden base's ----

void RTSHiddenBaseStoreView::OnBind(Binder& node) {
    StrikeBackStoreView::OnBind(node);
    node("mGoOnButton", [this] { OnGoOn(); });
}

void RTSHiddenBaseStoreView::OnInitializeComponent() { Refresh(); }

void RTSHiddenBaseStoreView::Refresh() {
    StrikeBackStoreData store;
    store.ParseHidden(GetActivity<StrikeBack::RTSStrikeBackHardActivity>()->Model.StoreInfo);
    Show(store);
}

void RTSHiddenBaseStoreView::Buy(const std::string& id, int32_t count, Bought onBought) {
    const auto then = [view = Weak<RTSHiddenBaseStoreView>(this), onBought](bool isBought) {
        onBought(isBought);
        if (const Ref<RTSHiddenBaseStoreView> alive = view.Lock(); alive && alive->IsInitialized()) alive->Refresh();
    };
    GetActivity<StrikeBack::RTSStrikeBackHardActivity>()->SendBuy(id, count, then);
}
