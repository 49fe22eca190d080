// The buttons of the upgrade view.

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"
#include "city/items/GoodsConditions.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/construction/BuildUpgradeView.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceConditions.h"
#include "config/types/ItemIds.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/PackOffers.h"
#include "progression/vip/VipSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

void OfferSecondBuilder() {
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(ItemIds::SecondBuilder);
    if (item && item->Count.Value() > 0) {
        UIManager::CreateConfirmAlert(Lang::GetString(163882), [item] {  // "Your builder is busy. Use an item to..."
            Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(item, 1, "");
        });
    } else if (Tuning().Switch.ItemSwitch.VipNewSwitch) {
        UIManager::CreateConfirmAlert(Lang::GetString("vip_second_build_queue_desc"),
                                      [] { Systems().Vip()->ShowVIPMainView(0); });
    } else {
        // "Your builder is busy. A month card brings a second one..."
        UIManager::CreateConfirmAlert(Lang::GetString("active_science_queue2_tips"), [] {
            Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeMonthCard);
        });
    }
}

}  // namespace

void BuildUpgradeView::OnUpgrade() {
    if (mIsSending || !CheckPackItems() || !CheckQueues()) return;
    if (IsNewBuilding())
        return Systems().BuildOperation()->BuildingHandler.ConfirmBuilding(mNewType, {this, &UIObject::Close});
    const auto upgradeOrOffer = [this] {
        if (mGoldForMissing > 0) return OfferMissing();
        Upgrade(BuildCommandType::NORMAL, 0);
    };
    AfterShieldWarning({this, upgradeOrOffer});
}

void BuildUpgradeView::FinishAtOnce(bool isFree) {
    if (mIsSending || !CheckPackItems()) return;
    const auto price = [this, isFree] { return isFree ? 0 : mInstantPrice; };  // it may change while he is warned
    if (IsNewBuilding()) return Systems().BuildOperation()->BuildingHandler.ConfirmInstantBuilding(mNewType, price());
    AfterShieldWarning({this, [this, price] { Upgrade(BuildCommandType::GOLD_INSTANT, price()); }});
}

// The item pays for all that the level costs, so CheckPackItems isn't asked.
void BuildUpgradeView::FinishWithItem() {
    if (mIsSending) return;
    const auto ask = [this] {
        // "Use the item to raise the {0} to level {1} at once?"
        UIManager::CreateConfirmAlert(Lang::GetString("new_goods_str3", mModel->DisplayName(), mModel->Level + 1),
                                      {this, [this] { Upgrade(BuildCommandType::ITEM_INSTANT, 0); }});
    };
    AfterShieldWarning({this, ask});
}

// Items that only packs contain can't be bought with gold.
bool BuildUpgradeView::CheckPackItems() {
    for (const Ref<IUpgradeCondition>& condition : mChecker->Conditions()) {
        Ptr<UpgradeConditionGoodsItem> goods = Cast<UpgradeConditionGoodsItem>(condition);
        if (!goods || goods->IsConditionOk) continue;
        if (goods->GoodsId != ItemIds::BuildingPlans && goods->GoodsId != BuildController::SeatItemId) continue;
        PackOffers::Ask(goods->Item->Name(), PackOffers::ThoseWith(goods->GoodsId));
        return false;
    }
    return true;
}

bool BuildUpgradeView::CheckQueues() {
    if (!BuildUpgradeConditionGroupChecker::IsMaxQueue()) return true;
    // No server sets this switch, which begins as on: so the second builder isn't offered here at present.
    const bool offersSecond = !Tuning().Switch.ItemSwitch.TowerDefence_HideSecondBuildingQueueSwitch &&
                              Queues().GetValidQueueListByType(EnumQueueType::BUILDING).size() == 1;
    if (offersSecond)
        OfferSecondBuilder();
    else
        ToastOf("build_queue_full_tip");
    return false;
}

// A beginner's shield ends at a certain level of the main building.
void BuildUpgradeView::AfterShieldWarning(Callback<> action) {
    if (mModel->Type != EnumBuildingType::MAIN || Tuning().ShieldBase2 != mModel->Level + 1) return action();
    UIManager::CreateConfirmAlert(Lang::GetString(108588), std::move(action));  // "This level ends your beginner's..."
}

void BuildUpgradeView::OfferMissing() {
    Refill();                      // missing amounts may have changed without changing a condition's result
    if (!IsInitialized()) return;  // it has closed, as nothing is left to build here
    const Ref<ConfirmDialog> dialog = OpenAlert<ConfirmDialog>();
    for (const Ref<IUpgradeCondition>& condition : mChecker->Conditions()) {
        if (condition->IsConditionOk) continue;
        if (Ptr<UpgradeConditionRes> resource = Cast<UpgradeConditionRes>(condition)) {
            UpgradeConditionResGoldBuyAdapter row(resource);
            dialog->AddItem(row);
        } else if (Ptr<UpgradeConditionGoodsItem> goods = Cast<UpgradeConditionGoodsItem>(condition)) {
            UpgradeConditionGoodsItemGoldBuyAdapter row(goods);
            dialog->AddItem(row);
        }
    }
    dialog->ShowView(Lang::GetString(160771), Lang::GetString(Lang::Buy),  // "You lack these. Buy them with gold?"
                     {this, [this, gold = mGoldForMissing] { Upgrade(BuildCommandType::FORCE, gold); }});
}

void BuildUpgradeView::Upgrade(BuildCommandType type, int32_t gold) {
    const bool takesBuilder = type == BuildCommandType::NORMAL || type == BuildCommandType::FORCE;
    const bool asksFirst = type == BuildCommandType::GOLD_INSTANT && gold > 0;  // if he declines, nothing is sent
    const auto onUpgraded = [this, takesBuilder] {
        if (takesBuilder) return Close();
        Refill();
    };
    const auto onEnd = [this] { ShowSending(false); };
    const Callback<> takeItems = type == BuildCommandType::ITEM_INSTANT ? nullptr : UseItems();
    ShowSending(!asksFirst);
    Systems().Building()->BuildController().TryUpgrade(mModel->UUID, type, gold, takeItems, {this, onUpgraded},
                                                       {this, onEnd});
}

// The reply doesn't include the items that were used. They are deducted even if the view has closed meanwhile.
Callback<> BuildUpgradeView::UseItems() const {
    std::vector<std::pair<Ref<ItemInfo>, int32_t>> costs;
    for (const Ref<IUpgradeCondition>& condition : mChecker->Conditions())
        if (Ptr<UpgradeConditionGoodsItem> goods = Cast<UpgradeConditionGoodsItem>(condition))
            costs.emplace_back(goods->Item, goods->Num);
    return [costs] {
        for (const auto& [item, count] : costs) {
            Bag().UpdateItemCount(item->Id, std::max<int64_t>(item->Count.Value() - count, 0));
            UIManager::CreateToast(Lang::GetString(Lang::HasUsed, item->Name()), item->Icon());
        }
    };
}

// "Go" in the row of a building that is needed first.
void BuildUpgradeView::OnOperation(BuildPosOperation op, Ptr<BuildingLogic> target, EnumBuildingType type) {
    using enum BuildPosOperation;
    if (op == ClickToUpgradeOtherBuilding || op == QueueChanged) return RefreshUpgradeUIByLogic(target);
    if (op == ClickToBuyTile && target) {
        UIManager::BackToUIMain();
        return Systems().Building()->LogicCtrl().Home()->FocusBuilding(*target, /*tweenAnim=*/true,
                                                                       {target.Raw(), &BuildingLogic::OnClick});
    }
    if (op != ClickToBuild && op != ClickToUnlockTile) return;
    Ptr<BuildOperationSystem> panels = Systems().BuildOperation();
    CloseAndOpen([&] {
        if (op == ClickToBuild)
            panels->BuildingHandler.ShowBuildingView(target, type);
        else
            panels->SeatUnlockHandler.ShowSeatUnlockView(target);
    });
}
