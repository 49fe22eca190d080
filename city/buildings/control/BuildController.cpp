/*
 * Sends his orders to build, upgrade, pack and unpack buildings and to open seats, and applies the
 * replies to the city's models, queues and stocks. An order passes through up to three stages: a
 * check, with a question about gold or missing resources where one is due; the command; and the
 * handler of its reply. Resources leave the local stock as soon as the command is put together,
 * and return if it is refused, while levels and seats change only with the reply. The remaining
 * methods find seats by state and building type, or open the panels.
 */
#include "city/buildings/control/BuildController.h"

#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildingDataParser.h"
#include "city/buildings/control/BuildingQueueHandlers.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/buildings/control/RaiseBuilding.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/resources/ResourceSystem.h"
#include "effects/BuffComputationSystem.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "scene/home/HomeLayer.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/core/UIManager.h"

namespace {

using Costs = BuildController::Costs;

Costs CostsOf(const IBuildDisplayModel& building) {
    auto reduced = [](AttributeType saving, int32_t price) {
        // Held at zero, because Deduct negates the amounts: a negative cost would add to his
        // stock.
        return std::max(Systems().BuffComputation()->GetAttributeValue(saving, price), 0);
    };
    return {{EnumWorldResourceType::Wood, reduced(AttributeType::BuildReduceCostWood, building.WoodNeed)},
            {EnumWorldResourceType::Stone, reduced(AttributeType::BuildReduceCostStone, building.StoneNeed)},
            {EnumWorldResourceType::Iron, reduced(AttributeType::BuildReduceCostIron, building.IronNeed)},
            {EnumWorldResourceType::Food, reduced(AttributeType::BuildReduceCostFood, building.FoodNeed)}};
}

// Also when he pays in gold: that only buys the time and what is missing. The result gives back what a refused order
// hasn't cost, unless the server has told his true stock meanwhile.
Callback<> Deduct(const Costs& costs) {
    std::vector<std::tuple<EnumWorldResourceType, int64_t, int64_t>> changes;
    for (const auto& [type, amount] : costs) {
        // The stock is read on both sides of the change instead of being calculated, so the later
        // comparison holds whatever the controller made of the amount.
        const int64_t before = Resources().GetCurResourceByType(type);
        Systems().Resource()->Controller().IncreaseOrReduceResource({{type, -amount}});
        changes.emplace_back(type, before, Resources().GetCurResourceByType(type));
    }
    return [changes] {
        // With 500 in stock and a cost of 200, before is 500 and after is 300. If the stock is
        // still 300 at the refusal, it returns to 500; if it has become 450 by then, it stays 450.
        // Each resource is judged by itself.
        for (const auto& [type, before, after] : changes)
            if (Resources().GetCurResourceByType(type) == after) Resources().SetResPropertyByType(type, before);
    };
}

// If resources are missing, asks whether he buys them, and passes their price in gold to the action.
bool AskToBuyMissing(const Costs& costs, int32_t question, Callback<int32_t> action) {
    Ptr<ResourceSystem> resources = Systems().Resource();
    Costs missing;
    // Only the gap is bought: with 300 needed and 120 in stock, 180 is missing. A stock that
    // equals the cost counts as enough.
    for (const auto& [type, amount] : costs)
        if (const int64_t stock = resources->Model.GetCurResourceByType(type); stock < amount)
            missing.emplace_back(type, amount - stock);
    if (!missing.empty()) resources->Controller().BuyResourceAndDoAction(missing, Lang::GetString(question), action);
    // True means that the question has taken over and the action belongs to it. A caller goes on
    // by itself only after false, or the order could go out twice.
    return !missing.empty();
}

void AskToFinishAtOnce(const IBuildDisplayModel& building, int32_t buttonText, int32_t gold, Callback<> finish) {
    // The gold is checked when he confirms, not when the alert opens, because his gold may change
    // in between. The lambda holds copies of the price and the action, since this function has
    // returned by then.
    const auto pay = [=] {
        if (HasGoldOrOffersShop(gold)) finish();
    };
    // "Spend gold to finish the {0} at once?..."
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(102498, building.DisplayName()), Lang::GetString(buttonText),
                                          gold, pay);
}

Ptr<QueueInfo> StartQueueOf(const SFSObject& reply) {
    Ptr<QueueSystem> queues = Systems().Queue();
    // Null without a queue system, so callers that use the queue have to test it.
    return queues ? queues->Controller().BeginJob(reply) : nullptr;
}

void SetBagCount(int32_t itemId, int32_t count) { Bag().UpdateItemCount(itemId, count); }

void PlayStartSound() { Systems().Audio()->PlayUIAudio("building_start"); }

void SendToPackingQueue(Command command, Callback<SFSObject> onReply) {
    Ptr<QueueSystem> queues = Systems().Queue();
    // Packing and unpacking share this one queue, so either blocks the other while it runs. If the
    // queue can't be found, the order isn't held back.
    Ptr<QueueInfo> queue =
        queues ? queues->Controller().GetQueueByTypeAndIndex(EnumQueueType::BUILDING_PACK, 1) : nullptr;
    if (queue && queue->IsRunning()) {
        UIManager::CreateConfirmAlert(Lang::GetString(102152));  // "Work of this kind is under way already. Wait..."
        return;
    }
    UIManager::BackToUIMain();  // first, because it ends all waiting screens
    command.Waiting().Send(std::move(onReply));
}

}  // namespace

// ---- building ----

void BuildController::TryBuild(EnumBuildingType type, int32_t pos, CreateBuildType payment, int32_t showGold,
                               Callback<> callback) {
    // This exit doesn't run the callback; the one for lacking gold below does.
    if (pos == 0) return Log::Error("Nothing can be built at {0}", pos);
    // No caller passes BuyResCreateBuild yet: it follows from the question below.
    if (payment == CreateBuildType::BuyResCreateBuild && showGold > Me().Gold.Value()) {
        Systems().Resource()->Controller().AlertLackGoldDialog();
        return callback();
    }
    const auto building = Make<DefaultDisplayModel>(type);
    const Costs costs = CostsOf(*building);
    // Everything is captured by value, because a dialog may call this long after TryBuild has
    // returned. The callback runs once the command is sent, and doesn't wait for the reply.
    auto build = [=, this](CreateBuildType paid, int32_t gold) {
        DoBuild(type, pos, paid, gold, costs);
        callback();
    };
    const auto buildAsPaid = [=] { build(payment, showGold); };
    // An instant order skips the question about missing resources. With a price below 1 there is
    // nothing to confirm, so it goes out directly.
    if (payment == CreateBuildType::Instant) {
        if (showGold < 1) return buildAsPaid();
        return AskToFinishAtOnce(*building, 102128, showGold, {this, buildAsPaid});  // "Build now"
    }
    // The payment kind changes along with the price, so the command tells the server that the
    // missing resources are bought with gold.
    const auto buyAndBuild = [=](int32_t gold) { build(CreateBuildType::BuyResCreateBuild, gold); };
    // "You lack these resources. Buy them and build?"
    if (!AskToBuyMissing(costs, 102313, {this, buyAndBuild})) buildAsPaid();
}

void BuildController::DoBuild(EnumBuildingType type, int32_t pos, CreateBuildType payment, int32_t showGold,
                              const Costs& costs) {
    PlayStartSound();
    UIManager::BackToUIMain();
    // The field "gold" carries the kind of payment, and "show_gold" the price he was shown. Deduct
    // runs while this chain is evaluated, so the costs are gone from the local stock before a
    // reply can come; OnRefused only gets the way back.
    Command("build.create")
        .PutUtfString("itemId", std::to_string(static_cast<int32_t>(type)))
        .PutInt("show_gold", showGold)
        .PutInt("gold", static_cast<int32_t>(payment))
        .PutInt("pos", pos)
        .Waiting()
        .OnRefused(Deduct(costs))
        .Send({this, [=, this](const SFSObject& reply) { OnBuilt(reply, pos, payment); }});
    // This doesn't wait for the reply, so the camera is released even if the order is refused
    // later.
    RevertCameraAfterUpgrade(mParentSystem.LogicCtrl().GetBuildingLogicByPos(pos));
}

void BuildController::OnBuilt(const SFSObject& reply, int32_t pos, CreateBuildType payment) {
    // The reply to an instant order is the building itself; otherwise the building is nested in
    // "itemObj", next to the data of its queue.
    const bool isInstant = payment == CreateBuildType::Instant;
    const Ref<BuildingModel> model =
        mParentSystem.DataParser().ParseNewBuilding(isInstant ? reply : reply.GetSFSObject("itemObj"));
    if (!model) return;
    if (Ptr<BuildingLogic> seat = mParentSystem.LogicCtrl().GetBuildingLogicByPos(pos)) seat->AttachModel(model);
    // An instant building starts no queue, so the steps that follow a finished level are taken
    // right here.
    if (isInstant) {
        OnBuildingLevelUpEnd(model);
        mParentSystem.DataProvider().OnBuildingCreateFinished(*model);
    } else {
        StartQueueOf(reply);
    }
    mParentSystem.LogicCtrl().TriggerDetectorDecideImmediately(model->UUID);
    Me().UpdateRemainGold(reply);
    // Live servers may send queues that the building opens.
    if (reply.ContainsKey("queue")) Queues().ParseUnlockedQueue(reply.GetSFSArray("queue"));
}

// ---- upgrading ----

void BuildController::TryUpgrade(const std::string& uuid, BuildCommandType type, int32_t gold, Callback<> onReply,
                                 Callback<> onApplied, Callback<> finally) {
    const Ref<BuildingModel> model = mParentSystem.DataProvider().TryGetModelWithUuid(uuid);
    // An unknown building ends the order silently: none of the three callbacks runs, not even the
    // last one.
    if (uuid.empty() || !model) return;
    const auto upgrade = [=, this] { DoUpgrade(model, type, gold, onReply, onApplied, finally); };
    // Only a price of at least 1 gold needs his consent. The lambda holds a Ref, so the model
    // outlives the time that the alert is open.
    if (type != BuildCommandType::GOLD_INSTANT || gold < 1) return upgrade();
    AskToFinishAtOnce(*model, 102127, gold, {this, upgrade});  // "Upgrade now"
}

void BuildController::DoUpgrade(const Ref<BuildingModel>& model, BuildCommandType type, int32_t gold,
                                const Callback<>& onReply, const Callback<>& onApplied, const Callback<>& finally) {
    // This comes before the command is built, so that the troops are collected ahead of the
    // upgrade order.
    TryTriggerCollectArmyClick(*model);
    PlayStartSound();
    Command command = Command("build.upgrade")
                          .PutUtfString("uuid", model->UUID)
                          .PutInt("show_gold", gold)
                          .PutInt("gold", static_cast<int32_t>(type))
                          .PutInt("subtype", 0)
                          .PutInt("upStar", 0);
    // The item pays for the whole upgrade, so nothing is deducted and there is nothing to give
    // back on a refusal. For every other kind, the costs leave the stock here.
    if (type == BuildCommandType::ITEM_INSTANT)
        command.PutUtfString("itemid", std::to_string(UpgradeBuildingItemId));
    else
        command.OnRefused(Deduct(CostsOf(*model)));
    if (type == BuildCommandType::GOLD_INSTANT && gold > 0) command.Waiting();  // else the button shows a sign
    // The parameters are references, but the capture copies what they refer to, so the model and
    // the callbacks last until the reply. onReply comes before any of the reply is applied,
    // onApplied after it.
    const auto upgraded = [=, this](const SFSObject& reply) {
        onReply();
        OnUpgraded(reply, model, type, onApplied);
    };
    command.Finally(finally).Send({this, upgraded});
}

void BuildController::OnUpgraded(const SFSObject& reply, const Ref<BuildingModel>& model, BuildCommandType type,
                                 const Callback<>& onApplied) {
    Me().UpdateRemainGold(reply);
    // The server sends the count that is left, so it replaces the local one instead of being
    // subtracted from it.
    if (const SFSObject item = reply.GetSFSObject("up_item"))
        SetBagCount(item.EnsureGetInt("itemId"), item.EnsureGetInt("count"));
    // These two kinds take time and start a queue; the others raise the level at once.
    const bool isQueued = type == BuildCommandType::NORMAL || type == BuildCommandType::FORCE;
    if (isQueued) {
        Ptr<QueueInfo> queue = StartQueueOf(reply);
        // Either the queue or a handler of this type may be absent; the upgrade then goes on
        // without the handler's step.
        if (Ptr<UpgradeQueueHandler> handler = queue ? Cast<UpgradeQueueHandler>(queue->Handler) : nullptr)
            handler->OnBuildingStartUpgradeAfterNetBack();
    } else if (reply.EnsureGetInt("level") > model->Level && !RaiseBuilding(model, reply)) {  // a reply may be empty
        return;
    }
    CriticalEvent::Trace(CriticalEventType::UI,
                         Format(isQueued ? "Upgrade {0} with CD" : "Upgrade {0} instant", model->BuildingKey));
    onApplied();
}

void BuildController::CancelBuildUpgrade(const BuildingModel& model) {
    // Without a queue id no upgrade is running, so there is nothing to cancel and the screens stay
    // open.
    if (model.QueueUUid.empty()) return;
    UIManager::BackToUIMain();  // first, because it ends all waiting screens
    Queues().CancelQueue(model.QueueUUid);
}

void BuildController::OnBuildingLevelUpEnd(const Ref<BuildingModel>& model) {
    if (model->Type == EnumBuildingType::MAIN) AnalyticsHelper::Instance().TriggerEventMainBuildingLevel(model->Level);
    auto firework = [this, model] {
        // The logic is looked up when the timer fires, not before, because it may have been
        // destroyed or replaced during the delay.
        Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByBuildKey(model->BuildingKey);
        if (!logic || !logic->ReadyToRender()) return;
        // Stopping first makes the effect start from its beginning if an earlier one is still
        // playing, as after two quick upgrades.
        logic->StopEffect(EnumBuildingEffectType::E_Buildings_UpdateFinished);
        logic->PlayEffect(EnumBuildingEffectType::E_Buildings_UpdateFinished);
    };
    // Tied to the controller's disposables, so the timer ends with them and doesn't call into a
    // controller that is gone.
    Timer::After(0.3, {this, firework}).AddTo(Disposables());
}

// Troops that are ready are collected before the building is upgraded, as by a tap on their bubble, which hides it,
// too. At present every building that trains has one.
void BuildController::TryTriggerCollectArmyClick(BuildingModel& model) {
    Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByUuid(model.UUID);
    if (!logic || !BuildingTypeGroups::IsInGroup(model.Type, TrainGroup)) return;
    const Ref<BSDetector> bubble = logic->HudStateChecker().TryGetDetector(DetectorKind::CollectArmy);
    // The click does the whole job by itself. Only without a bubble is the queue handled directly,
    // and doing both would collect twice.
    if (bubble)
        bubble->Click();
    else
        TryCollectAnything(model);
}

void BuildController::TryCollectAnything(BuildingModel& model) {
    // The Ref keeps the queue, and with it the id that both calls need, until the building is
    // detached in the last step.
    const Ref<QueueInfo> queue = ModelQueueAttacher::QueueOf(model);
    if (!queue || !queue->CanCollect()) return;
    Queues().CollectQueue(queue->Uuid);
    Queues().ResetQueue(queue->Uuid);
    mParentSystem.QueueAttacher().DetachQueueFromBuilding(model);
}

// ---- packing ----

void BuildController::Pack(const BuildingModel& model) {
    // The reply needs nothing but its queue started, so StartQueueOf serves as the handler as it
    // is.
    SendToPackingQueue(Command("build.pack.up").PutUtfString("uuid", model.UUID), {this, &StartQueueOf});
}

void BuildController::UnPack(const Ref<BuildingModel>& model, int32_t pos) {
    auto onReply = [model, pos](const SFSObject& reply) {
        // The position changes only now, so a refused order leaves the model where it was. It is
        // set before the queue starts, so that whatever the start sets off finds the building at
        // its new seat.
        model->Pos = pos;
        StartQueueOf(reply);
        Me().UpdateRemainGold(reply);
    };
    SendToPackingQueue(Command("build.unpack").PutUtfString("uuid", model->UUID).PutInt("pos", pos), {this, onReply});
}

// ---- seats ----

void BuildController::TryUnlock(int32_t unlockAreaItemId) {
    auto row = Position_UnlockConfig::GetDataById(unlockAreaItemId);
    if (!row) return;
    // These prices are taken as the table has them; the savings that CostsOf applies to buildings
    // play no part here.
    const Costs costs = {{EnumWorldResourceType::Wood, row->Wood}, {EnumWorldResourceType::Food, row->Food}};
    // The row is copied into the lambda, because the answer to the question may come after this
    // function has returned. A gold price of 0 means that he has all the resources.
    auto unlock = [this, row = *row, costs](int32_t gold) { DoUnLock(row, gold, costs); };
    if (!AskToBuyMissing(costs, 102112, {this, unlock})) unlock(0);  // "You lack these resources. Buy them and..."
}

void BuildController::DoUnLock(const Position_UnlockConfigLine& row, int32_t gold, const Costs& costs) {
    auto onReply = [this, item = row.PositionItemId()](const SFSObject& reply) {
        Resources().SyncResourceFromSfsObject(reply);
        Me().UpdateGold(reply);
        // The row names its seat by item id, while OpenSeat wants the position, so the seat's own
        // table translates it.
        if (auto seat = PositionConfig::GetDataById(item)) OpenSeat(seat->Position);
    };
    UIManager::BackToUIMain();
    // The server's "pos" is the row's id here.
    Command("tile.open")
        .PutInt("pos", row.Id)
        .PutInt("gold", gold > 0)
        .PutInt("show_gold", gold)
        .Waiting()
        .OnRefused(Deduct(costs))
        .Send({this, onReply});
}

void BuildController::UnLockWithItem(const std::string& itemUuid, int32_t pos) {
    if (itemUuid.empty()) return;
    // The item is the whole price, so no resources are deducted and a refusal has nothing to
    // restore. The seat opens only with the reply.
    auto onReply = [this, pos](const SFSObject& reply) {
        OpenSeat(pos);
        SetBagCount(SeatItemId, reply.EnsureGetInt("count"));
    };
    Command("buypos.unlock").PutUtfString("uuid", itemUuid).PutInt("pos", pos).Waiting().Send({this, onReply});
}

void BuildController::OpenSeat(int32_t pos) {
    // The model opens first, so that the logic decides on its state with the seat already open.
    // Either of them may be missing without stopping the other.
    if (Ptr<PosModel> seat = mParentSystem.DataProvider().GetPosModel(pos)) seat->Open();
    if (Ptr<BuildingLogic> logic = mParentSystem.LogicCtrl().GetBuildingLogicByPos(pos)) logic->StateMgr.Decide();
}

std::vector<int32_t> BuildController::EmptySeats(EnumPosState state, EnumBuildingType forType) const {
    const BuildingDataProvider& city = mParentSystem.DataProvider();
    std::vector<int32_t> seats;
    for (const auto& [pos, seat] : city.PosModelDict) {
        // With _None every seat fits; otherwise the seat's table row has to list the type.
        const bool fits = forType == EnumBuildingType::_None ||
                          std::ranges::count(seat->ConfigLine->Building, static_cast<int32_t>(forType));
        // A seat in the wanted state still doesn't count if a building stands on it. The result
        // keeps the order of the dictionary, which decides the seat that GoToCreateBuild picks.
        if (fits && seat->State() == state && !city.GetBuildModelByPos(pos)) seats.push_back(pos);
    }
    return seats;
}

std::set<int32_t> BuildController::GetUnopenTiles() const {
    // Contains the seats that are yet to be bought as well as the unopened ones. The two groups
    // can't overlap, since a seat is in one state at a time.
    std::set<int32_t> seats = GetUnBuyTiles();
    for (int32_t pos : EmptySeats(EnumPosState::Unopened)) seats.insert(pos);
    return seats;
}

std::set<int32_t> BuildController::GetUnBuyTiles() const {
    const std::vector<int32_t> seats = EmptySeats(EnumPosState::UnBuy);
    return {seats.begin(), seats.end()};
}

std::set<int32_t> BuildController::GetOpenTiles(EnumBuildingType type) const {
    const std::vector<int32_t> seats = EmptySeats(EnumPosState::Opened, type);
    return {seats.begin(), seats.end()};
}

void BuildController::GoToCreateBuild(EnumBuildingType type, const BuildPosCallback& clickCallback) {
    // The order is the preference: a seat that can be built on at once, then one to unlock, then
    // one to buy. With no opened seat that fits but two unopened ones, the callback gets the first
    // of those and ClickToUnlockTile.
    constexpr std::pair<EnumPosState, BuildPosOperation> choices[] = {
        {EnumPosState::Opened, BuildPosOperation::ClickToBuild},
        {EnumPosState::Unopened, BuildPosOperation::ClickToUnlockTile},
        {EnumPosState::UnBuy, BuildPosOperation::ClickToBuyTile},
    };
    for (const auto& [state, operation] : choices)
        if (const std::vector<int32_t> seats = EmptySeats(state, type); !seats.empty())
            return clickCallback(operation, mParentSystem.LogicCtrl().GetBuildingLogicByPos(seats[0]), type);
    // Reached only when no seat in any of the three states fits; the callback doesn't run then.
    UIManager::CreateCommonIconToast(Lang::GetString(164196));  // "There is no free place for this building."
}

void BuildController::GoToBuildOrBuildPos(EnumBuildingType type, const BuildPosCallback& moveToCallback,
                                          const BuildPosCallback& buildCallback) {
    Ptr<BuildingModel> highest = mParentSystem.DataProvider().getMaxLvBuildByType(type);
    // Exactly one of the two callbacks can be used: buildCallback if he has no building of the
    // type, otherwise moveToCallback with the one of the highest level.
    if (!highest) return GoToCreateBuild(type, buildCallback);
    moveToCallback(BuildPosOperation::ClickToUpgradeOtherBuilding,
                   mParentSystem.LogicCtrl().GetBuildingLogicByModel(*highest), type);
}

// ---- panels ----

void BuildController::OpenBuild(Ptr<BuildingLogic> seat) {
    Systems().BuildOperation()->BuildingHandler.ShowBuildingView(seat, EnumBuildingType::_None);
}

void BuildController::OpenUpgrade(Ptr<BuildingLogic> target) {
    Systems().BuildOperation()->UpgradeHandler.ShowUpgradeDetail(target);
}

void BuildController::OpenUnLock(Ptr<BuildingLogic> seat) {
    // Tested before the panel opens: a seat without an unlock row gets a log entry and no panel.
    if (!Position_UnlockConfig::GetDataByPositionItemId(seat->PModel->ItemId))
        return Log::Error("Nothing tells what unlocks {0}", seat->PModel->Pos);
    Systems().BuildOperation()->SeatUnlockHandler.ShowSeatUnlockView(seat);
}

void BuildController::OpenBuyItemUnLock(Ptr<BuildingLogic> seat) {
    Systems().BuildOperation()->SeatUnlockHandler.ShowSeatUnlockWithItemDlg(seat);
}

void BuildController::RevertCameraAfterUpgrade(Ptr<BuildingLogic> logic) {
    // Null is accepted, because DoBuild passes on whatever its lookup by position finds.
    if (logic) mParentSystem.LogicCtrl().Home()->ReleaseFocusBuilding(*logic);
}
