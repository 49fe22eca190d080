// What he does on the page that trains troops: he orders them, speeds up the order, or gets event troops from items.

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/operations/PanelSources.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/TroopClass.h"
#include "city/troops/views/ProductionSoldierView.h"
#include "city/troops/views/TroopOrderParts.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/QuestJumperController.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Event troops come from items, which are in packs. Those of a partner's game have no packs of their own: the shop
// looks for whatever contains the item.
struct EventTroops {
    int32_t ArmyId, ItemId;
    EnumIAPResType Packs{};
};
using PacksOf = EnumIAPResType;
constexpr EventTroops eventTroops[] = {{108055, 210941, PacksOf::ChristmasSolder_1},
                                       {108155, 210943, PacksOf::ChristmasSolder_2},
                                       {108265, 210942, PacksOf::ChristmasSolder_3},
                                       {108365, 210940, PacksOf::ChristmasSolder_4},
                                       {108076, 213172, PacksOf::Christmas2019Army1},
                                       {108176, 213173, PacksOf::Christmas2019Army2},
                                       {108276, 213174, PacksOf::Christmas2019Army3},
                                       {108376, 213175, PacksOf::Christmas2019Army4},
                                       {108077, 213930, PacksOf::Christmas2020Army1},
                                       {108177, 213929, PacksOf::Christmas2020Army2},
                                       {108277, 213931, PacksOf::Christmas2020Army3},
                                       {108377, 213932, PacksOf::Christmas2020Army4},
                                       {108075, 211982},
                                       {108175, 211983},
                                       {108275, 211984},
                                       {108375, 211985}};

const EventTroops* EventTroopsOf(const ArmyModel& model) {
    const EventTroops* found = std::ranges::find(eventTroops, model.ArmsConfig->Id, &EventTroops::ArmyId);
    return found == std::end(eventTroops) ? nullptr : found;
}

// "Training Week". There he earns the items for event troops that no pack has.
void GoToTrainingWeek() {
    constexpr auto event = EnumActivityEventType::kEventTypeEveryDayWelfare_4;
    if (!IsActivityOpen(event)) return ToastOf("blog_activity_not_open");
    Systems().Activity()->ShowActivityView(event);
}

}  // namespace

// Only a safeguard: the buttons are hidden while a kind is locked, and none is locked again.
bool ProductionSoldierView::RefuseLocked() const {
    if (mChosenKind->IsLock()) UIManager::CreateCommonIconToast(Lang::GetString("locked"));
    return mChosenKind->IsLock();
}

void ProductionSoldierView::OnTrain() {
    if (RefuseLocked()) return;
    if (!mHasItems) return OfferMissingItem();
    // "You lack these resources. Buy them with gold?"
    mCosts->BuyLackThen({this, &ProductionSoldierView::SendTrain}, Lang::GetString(102177));
}

void ProductionSoldierView::OfferMissingItem() const {
    const auto goToSource = [itemId = mChosenKind->ItemId, isSold = mChosenKind->ArmsConfig->IsChristmas2020Army()] {
        if (!isSold) return GoToTrainingWeek();
        PackOffers::Show(std::vector{itemId}, "");
    };
    const std::string name = Bag().EnsureGetItemById(mChosenKind->ItemId)->Name();
    // "You don't have enough of these: {0}."
    UIManager::CreateConfirmAlert(Lang::GetString("new_troops_21", name), goToSource,
                                  Lang::GetString(Lang::GetSome, name));
}

void ProductionSoldierView::SendTrain() {
    Systems().Building()->BuildController().TryTriggerCollectArmyClick(*mBuildingModel);  // the queue must be empty
    if (mBuildingModel->Type == EnumBuildingType::FORT)
        OwnTroops().TryTrainTrap(mChosenKind->Id, mChosenCount, mCosts->GoldForMissing() > 0);
    else
        OwnTroops().TryTrain(mChosenKind->Id, mChosenCount, mCosts->GoldForMissing());
    Close();
}

std::string ProductionSoldierView::ButtonText() const {
    return Lang::GetString(mChosenKind->isArmy ? "building_clickbtn_train" : "102277");  // "Build"
}

void ProductionSoldierView::AskToTrainAtOnce() {
    // "Spend gold to train these troops at once?...", "Spend gold to build these traps at once?..."
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(mChosenKind->isArmy ? "251036" : "w10000"), ButtonText(),
                                          mCosts->InstantGold(), {this, &ProductionSoldierView::TrainAtOnce});
}

void ProductionSoldierView::TrainAtOnce() {
    if (RefuseLocked()) return;
    if (!HasGoldOrOffersShop(mCosts->InstantGold(), /*backToMain=*/true)) return;
    Systems().Building()->BuildController().TryTriggerCollectArmyClick(*mBuildingModel);  // the queue must be empty
    OwnTroops().InstantTrain(mChosenKind->Id, mChosenCount, /*sendMax=*/true, mCosts->InstantGold(),
                             {this, [this, count = mChosenCount] { mInstantCount = count; }});
}

void ProductionSoldierView::OfferSpeedUp() {
    const Ref<QueueInfo> queue = RunningQueue();
    if (!queue) return;
    auto speedUp = [this, queue] {
        const int32_t price = GoldToFinish(*queue, /*isInstant=*/false);  // as in the alert; the bar says at least 1
        if (!HasGoldOrOffersShop(price)) return;
        Queues().SpeedUp(queue->Uuid, price);
        Close();
    };
    UIManager::CreateCurrencyCTConfirmAlert(Lang::GetString(Lang::FinishForGold), Lang::GetString(Lang::SpeedUp), queue,
                                            {this, speedUp});
}

void ProductionSoldierView::ShowPacks() {
    const EventTroops* troops = EventTroopsOf(*mChosenKind);
    if (!troops) return;
    if (mChosenKind->ArmsConfig->IsLinkageArmy())
        PackOffers::Show(std::vector{troops->ItemId}, Lang::GetString("TradingLine_Buy"));
    else
        PackOffers::Show(troops->Packs);
}

void ProductionSoldierView::UseItemOrShowPacks() {
    const EventTroops* troops = EventTroopsOf(*mChosenKind);
    const Ref<ItemInfo> item = troops ? Bag().EnsureGetItemById(troops->ItemId) : nullptr;
    if (!item) return;
    if (item->Count.Value() > 0)
        Systems().Item()->ShowToolNumSelectItem(item, [item](int32_t count) {
            Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(item, count, "");
        });
    else
        PackOffers::Show(troops->Packs);
}

void ProductionSoldierView::GoToResearch() {
    const TroopClass* kind = TroopClass::By(&TroopClass::Level11Id, mChosenKind->ArmsConfig->Id);
    if (!kind) return;
    Close();
    ScienceListJumper(kind->Level11Research).Goto();
}
