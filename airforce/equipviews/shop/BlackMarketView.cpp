/*
 * Sells goods for exchange stones. The page requests the offers at the first visit and keeps them,
 * and UpdateItemTable hands each cell its offer and the building level, from which the cell works
 * out its lock and price. A click passes the lock and the bag check, then a window for the number
 * and a question, and ends in BuyForStones, which sends the purchase or offers packs of stones.
 */
#include "airforce/equipviews/shop/BlackMarketView.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "app/localization/LocalizationService.h"
#include "app/specs/RewardSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/cards/ItemStoreCells.h"
#include "city/rewards/RewardItemFactory.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/PackOffers.h"
#include "scene/core/SceneSystem.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

constexpr EnumIAPResType StonePacks = EnumIAPResType::AirforceEquipExchangeItem;

ItemInfo& Stones() { return EquipViews::Item(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM); }

void BuyForStones(int32_t itemId, int32_t count, int32_t price, const Callback<bool>& answer) {
    // Multiplied in 64 bits, as the product can outgrow 32: 50,000 pieces at 50,000 stones make
    // 2,500,000,000, above the limit of 2,147,483,647.
    if (Stones().Count.Value() >= int64_t{count} * price)
        EquipViews::Air().CommandControl.SendEquipStoreBuyCommand(std::to_string(itemId), count, price, answer);
    else
        PackOffers::AskUnlessWithheld(Stones().Name(), PackOffers::Those(StonePacks));
}

// The stones are out in the world. On the map it's enough to close the windows, and from home he
// enters the world; from any other scene this only takes him home.
void GoForStones() {
    switch (Scenes().CurrentSceneType()) {
        case SceneType::BigMap: return UIManager::BackToUIMain();  // he is there
        case SceneType::Home: return Systems().WorldMap()->EnterWorldWithCheck();
        default: Systems().Scene()->TrySwitchScene(SceneType::Home);
    }
}

class BlackMarketStoreCell : public ItemStoreMallTemplateCell {
public:
    void SetData(const RequipStoreInfo& info, int32_t buildLevel) {
        mOffer = info;
        // The level that is asked for is enough: with UnlockLevel 5, level 4 is locked and level 5
        // is not.
        mIsLocked = buildLevel < info.UnlockLevel;
        mItem = RewardItemFactory::CreateRewardItem(info.RewardType, 1, std::to_string(info.ItemId));
        ShowOffer(mItem);
        // Must run before ShowPrice, because it sets mPrice.
        UpdateDiscount();
        ShowPrice(IconSpriteName(IconType::EquipExchangeStone), mPrice, mPrice);
        mLock->SetActive(mIsLocked);
        mItemCard->SetGray(mIsLocked);
        mItemCard->SetNumberVisible(false);
        // A locked offer keeps the click on its card, so he can look at the contents before he can
        // buy.
        mItemCard->Presenter()->SetClickActive(true);
        mItemCard->Presenter()->SetClickListener(&EquipViews::ShowContentOf);
    }

private:
    // The effect is the percentage to pay. Steel is never cheaper. Live servers may give it; nothing of ours does, and
    // our server always takes the full price.
    void UpdateDiscount() {
        const auto toPay = static_cast<float>(
            Systems().BuffComputation()->SumAllGameEffect(GameEffect::BLACK_MARKET_COIN_REDUCE).DoubleValue);
        // A sum of 0 means that there is no effect, not that the goods are free.
        const bool isCheaper = toPay > 0 && mOffer->ItemId != ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM;
        // Rounds down, but never below 1. At 80 percent a cost of 55 becomes 44; at 50 percent a
        // cost of 1 gives 0.5, is cut to 0 and raised to 1.
        mPrice = isCheaper ? std::max(1, Truncate32(toPay * static_cast<float>(mOffer->ExchangeCost) / 100))
                           : mOffer->ExchangeCost;
        // From 100 percent up there is no mark. At 87.5 percent to pay, the text is "-12.5%",
        // while the Chinese one gets 8.75.
        mDiscountPart->SetActive(isCheaper && toPay < 100);
        // Unlike other stores', this discount may have a fraction. In Chinese it's given as the tenths that remain.
        mDiscountText->SetText(LocalizationService::Instance().IsChinese()
                                   ? Lang::GetString(Lang::PercentOff, toPay / 10)
                                   : Format("-{0}%", 100 - toPay));
    }

    void OnClickCell() override {
        if (mIsLocked)
            return UIManager::CreateCommonIconToast(Lang::GetString("equip_store_need_build_lv", mOffer->UnlockLevel));
        // Only equipment takes room in the equipment bag, so other goods skip this check.
        if (mOffer->RewardType == EnumRewardType::R_AirforceEquip &&
            !EquipViews::Air().AirforceDataProvider.CheckEquipBagNum())
            return;
        // Copies the id, name and price and leaves the cell out, so the question and the purchase
        // keep to the offer he clicked even if the cell gets another one.
        const auto ask = [id = mOffer->ItemId, name = mItem->Name(), price = mPrice](int32_t count,
                                                                                     Callback<bool> answer) {
            // "Buy {0}?"
            UIManager::CreateConfirmAlert(Lang::GetString(104954, RewardSpec::WithCount(name, count)),
                                          [=] { BuyForStones(id, count, price, answer); });
            answer(false);  // he may leave the question unanswered
        };
        EquipViews::Air().UIController.ShowEquipStoreBuyView(
            mItem, mItemCard->Root()->Position(), mPrice, Bag().GetItemCount(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM), ask);
    }

    std::optional<RequipStoreInfo> mOffer;
    Ref<ItemPresenterInfo> mItem;
    int32_t mPrice = 0;
    bool mIsLocked = false;
};

}  // namespace

void BlackMarketView::OnBind(Binder& node) {
    node("mResNode/mExchangeStoneLabel", mStones);
    node("ItemTableView", mOfferRows);
    node("Bottom/mBtnIap", mPacksButton, [] { PackOffers::Show(StonePacks); });
    // "Exchange stones can be found out in the world. Go there now?"
    node("Bottom/mBtnGo",
         [] { UIManager::CreateConfirmAlert(Lang::GetString(165238), &GoForStones, Lang::GetString(Lang::GoThere)); });
}

void BlackMarketView::OnInitializeComponent() {
    // Asked once, when the component is set up, not at each visit.
    mPacksButton->SetActive(PackOffers::AreOffered());
    Stones()
        .Count.Subscribe({this, [this](int64_t count) { mStones->SetText(std::to_string(count)); }})
        .AddTo(Disposables());
}

void BlackMarketView::OnShow() {
    // Later visits only draw the rows again. If the answer brought no usable offers, the list is
    // still empty and the next visit asks again.
    if (!mOffers.empty()) return UpdateItemTable();
    EquipViews::Air().CommandControl.SendEquipStoreOpenCommand(
        {this, [this](const SFSObject& answer) {
             // He may come back before the first answer has arrived, and so send two requests;
             // clearing keeps the second answer from doubling the rows.
             mOffers.clear();
             // Goods that couldn't be read, with InitResult false, are left out.
             for (const SFSObject& goods : answer.GetSFSArray("goods").Objects())
                 if (const RequipStoreInfo info(goods); info.InitResult) mOffers.push_back(info);
             UpdateItemTable();
         }});
}

void BlackMarketView::UpdateItemTable() {
    // Read at each drawing, so a building upgraded since the last visit unlocks its offers.
    const int32_t level = City().GetMaxLvOfBuildByType(EnumBuildingType::MODEL_TABLE);
    ShowRows<BlackMarketStoreCell>(mOfferRows, mOffers, [=](BlackMarketStoreCell& cell, const RequipStoreInfo& info) {
        cell.SetData(info, level);
    });
}
