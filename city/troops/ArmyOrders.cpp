// Training, collecting, promoting and dismissing. Counts change only with the server's reply.
#include "app/localization/Lang.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/operations/PanelSources.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/TroopQueueHandlers.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/Command.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"

namespace {

Command ArmyCommand(const char* name, const std::string& armyId, int32_t count) {
    return Command(name).PutUtfString("id", armyId).PutInt("num", count);
}

void ReadStockAndGold(const SFSObject& reply) {
    Resources().SyncResourceFromSfsObject(reply);
    // The reply to "army.add" can have either key.
    reply.Take("gold", Me().Gold).Take("remainGold", Me().Gold);
}

// Troops that are ready keep the training field's queue busy until they are collected.
void CollectArmyBeforePromote() {
    // Both ways of promoting call this before they send their own request, so that the field's
    // queue can be freed first. Without a training field nothing happens.
    if (Ptr<BuildingModel> field = City().getMaxLvBuildByType(EnumBuildingType::TRAIN_FIELD))
        Systems().Building()->BuildController().TryTriggerCollectArmyClick(*field);
}

void NotifyHomePlaySoldierAnimation(const ArmyModel& model) {
    BuildingLogicCtrl& city = Systems().Building()->LogicCtrl();
    const Ptr<HomeLayer> home = city.Home();
    // The animation is only decoration: if the home layer or the building is absent it is left
    // out, and the counts have been set by then.
    const Ptr<BuildingLogic> building = home ? city.GetBuildingLogicByBuildingType(model.BelongsToBuild) : nullptr;
    if (building && building->ReadyToRender())  // he may have left the city meanwhile
        home->GenerateSoldierIntoArmy(model.BelongsToBuild, static_cast<int32_t>(model.RtsType()),
                                      building->Render()->Target());
}

std::string WithExtra(const std::string& text, int32_t extra) {
    return extra > 0 ? Format("{0} (+{1})", text, extra) : text;
}

// For traps it says only how many came on top for free.
std::string CollectedText(const ArmyModel& model, int32_t trained, int32_t extra) {
    if (!model.isArmy) return WithExtra(Lang::GetString(103676, model.GetName()), extra);  // "Built: {0}"
    const std::string trainedText = Lang::GetString(103674, model.GetName());              // "Trained: {0}"
    return extra < 1 ? Format("{0} ({1})", trainedText, trained) : Format("{0} ({1}+{2})", trainedText, trained, extra);
}

// The player's Uid is part of the key, so that several accounts on one device keep their own
// numbers.
std::string LastCountKey(const std::string& armyId) { return Me().Uid + "_" + armyId; }

}  // namespace

// `record` is a job that has already ended. His troops come with the reply to its collection, so he waits for that one,
// too.
void ArmyController::CollectAtOnce(const SFSObject& record) {
    // The record has to become a queue first, because the queue's handler is what collects. If
    // there is no queue, or its handler isn't one for troops, nothing is sent.
    const Ptr<QueueInfo> queue = Queues().ParseOneQueueAndStartHandle(record);
    const Ptr<TroopQueueHandler> handler = queue ? Cast<TroopQueueHandler>(queue->Handler) : nullptr;
    if (handler) handler->Collect(/*isAwaited=*/true);
}

void ArmyController::SendCollect(const char* command, const std::string& queueUuid, const std::string& armyId,
                                 bool isAwaited, const Callback<SFSObject>& onReply, bool asksAgain) {
    // The second attempt runs later, so it holds copies of the ids. `command` is copied only as a
    // pointer and must therefore be a literal, as it is in both callers.
    const auto askAgain = [=, this] {
        SendCollect(command, queueUuid, armyId, /*isAwaited=*/false, onReply, /*asksAgain=*/false);
    };
    Command request = Command(command).PutUtfString("uuid", queueUuid).PutUtfString("id", armyId);
    if (isAwaited) request.Waiting();
    // At most two requests go out for one call: the repeated one has `asksAgain` false, and if it
    // is refused as well, the queue system is told instead of asking a third time. The repetition
    // doesn't make him wait either.
    if (asksAgain)
        Queues().AskAgainIfRefused(request, {this, askAgain}, queueUuid);
    else
        request.OnRefused({this, [queueUuid] { Queues().OnCollectionRefused(queueUuid); }});
    request.Send(onReply);
}

// ---- training ----

void ArmyController::TryTrain(const std::string& armyId, int32_t count, int32_t goldForMissing) {
    if (!GetArmyModelById(armyId)) return;
    ArmyCommand("army.add", armyId, count)
        .PutInt("show_gold", goldForMissing)
        .PutBool("gold", goldForMissing > 0)
        .Waiting()
        .Send({this, [=, this](const SFSObject& reply) { OnTrainingBegun(reply, armyId, count); }});
}

void ArmyController::TryTrainTrap(const std::string& armyId, int32_t count, bool buysMissing) {
    const auto onReply = [=, this](const SFSObject& reply) { OnTrainingBegun(reply, armyId, count); };
    ArmyCommand("fort.build", armyId, count).PutBool("gold", buysMissing).Waiting().Send({this, onReply});
}

// Replies for both soldiers and traps end here. TrainingCount comes from the request, not from the
// reply, and it is set before the queue begins. Without a "queue" no job starts, but stock, gold
// and items are still brought up to date.
void ArmyController::OnTrainingBegun(const SFSObject& reply, const std::string& armyId, int32_t count) {
    ReadStockAndGold(reply);
    for (const SFSObject& item : reply.GetSFSArray("items").Objects())
        Bag().UpdateItemCount(item.EnsureGetInt("item_id"), item.EnsureGetInt("item_count"));
    if (const SFSObject record = reply.GetSFSObject("queue")) {
        if (Ptr<ArmyModel> model = GetArmyModelById(armyId)) model->TrainingCount = count;
        TroopQueueHandler::Begin(Queues().ParseOneQueueAndStartHandle(record));
    }
    SavaTrainSoldierNum(armyId, count);
}

// The server's reply is a job that has already ended, so that it is collected at once.
void ArmyController::InstantTrain(const std::string& armyId, int32_t count, bool sendMax, int32_t shownPrice,
                                  Callback<> onTrained) {
    const Ptr<ArmyModel> model = GetArmyModelById(armyId);
    if (!model) return;
    // Two requests are needed: this reply only brings the job, and CollectAtOnce then asks for the
    // troops. `onTrained` runs once that has been started, so it can't rely on the new counts.
    auto onReply = [=, this](const SFSObject& reply) {
        ReadStockAndGold(reply);
        if (SFSObject record = reply.GetSFSObject("queue")) {
            // This must be set before CollectAtOnce, which parses the record.
            record.PutBool("shoul_fix_time", true);  // reads its times as 0, so that it has ended
            CollectAtOnce(record);
        }
        SavaTrainSoldierNum(armyId, count);
        onTrained();
    };
    Command command = ArmyCommand(model->isArmy ? "army.cd" : "fort.cd", armyId, count).PutInt("show_gold", shownPrice);
    if (sendMax) command.PutInt("max", 1);
    command.Waiting().Send({this, onReply});
}

void ArmyController::CollectArmy(const std::string& queueUuid, const std::string& armyId, bool isAwaited) {
    // The model tells which command to send. As a known kind stays in the list, the reply can look
    // it up again by its id and use it without a check.
    const Ptr<ArmyModel> model = GetArmyModelById(armyId);
    if (!model) return;
    auto onReply = [=, this](const SFSObject& reply) {
        // Collecting has emptied the queue already, unless a login before this reply brought it back.
        if (Queues().IsQueueInCollectState(queueUuid)) Queues().ResetQueue(queueUuid);
        OnCollected(reply, *EnsureGetArmyModel(armyId));
    };
    SendCollect(model->isArmy ? "army.complete" : "fort.build.done", queueUuid, armyId, isAwaited, {this, onReply});
}

void ArmyController::OnCollected(const SFSObject& reply, ArmyModel& model) {
    // Without "free" nothing changes here, not even TrainingCount, and no message appears.
    if (!reply.ContainsKey("free")) return;
    const int32_t free = reply.EnsureGetInt("free"), extra = reply.EnsureGetInt("addNum");
    // This must come before OnCollectArmySuccess, which overwrites Free. With 100 at home before,
    // a new total of 160 and 10 extra, 50 were trained, and the message ends in "(50+10)".
    const int32_t trained = free - model.Free.Value() - extra;
    OnCollectArmySuccess(model, free);
    model.TrainingCount = 0;  // some of this kind may still be in promotion
    UIManager::CreateToast(CollectedText(model, trained, extra), model.GetHeadIcon());
    // The value is 0 each time, so the notification has to be forced; a plain change to the same
    // number would tell the watchers nothing new.
    SoldierProductionDataObservable.SetValueAndForceNotify(0);
}

void ArmyController::OnCollectArmySuccess(ArmyModel& model, int32_t freeCount) {
    model.UpdateCount(freeCount);
    NotifyHomePlaySoldierAnimation(model);
}

void ArmyController::SavaTrainSoldierNum(const std::string& armyId, int32_t count) {
    if (!Tuning().Switch.ClientSwitches.TrainSoldierSwitch) return;
    UserDefaultSecured::SetIntForKey(LastCountKey(armyId), count);
    UserDefaultSecured::Flush();
}

int32_t ArmyController::GetTrainSoldierNum(const std::string& armyId) {
    // -1 covers both cases: the switch is off, or no number has been stored for this kind.
    return Tuning().Switch.ClientSwitches.TrainSoldierSwitch
               ? UserDefaultSecured::GetIntForKey(LastCountKey(armyId), -1)
               : -1;
}

void ArmyController::SendArmySpecialTrainCommand(const std::string& armyId, const std::string& trainArmyId,
                                                 int32_t count, const std::string& itemUuid, int32_t itemId,
                                                 Callback<> onTrained) {
    auto onReply = [=, this](const SFSObject& reply) {
        const SFSObject trained = reply.GetSFSObject("train");
        // Without "train" the counts and the bag stay as they are, and `onTrained` isn't called.
        if (!trained) return;
        UpdateArmyCount(trainArmyId, trained.EnsureGetInt("free"));
        // Only the new kind's total is taken from the reply; the old kind and the items are worked
        // out here. 30 soldiers at 2 items each take 30 off the old kind and 60 items out of the
        // bag. The product is made in 64 bits so that it can't overflow.
        ReduceArmyCount(armyId, count);
        Bag().ConsumeManyItem(itemId, int64_t{count} * GetTrainSkillGoodCount(armyId, itemId).Count);
        SoldierSpecialTrainDataObservable.SetValueAndForceNotify(0);
        onTrained();
    };
    Command("army.special.train")
        .PutUtfString("army_id", armyId)
        .PutUtfString("train_army_id", trainArmyId)
        .PutInt("count", count)
        .PutUtfString("uuid", itemUuid)
        .Waiting()
        .Send({this, onReply});
}

// ---- promotion ----

void ArmyController::SendPromote(const std::string& armyId, int32_t count, int32_t goldForMissing) {
    CollectArmyBeforePromote();
    const auto onReply = [=, this](const SFSObject& reply) { OnPromotionBegun(reply, armyId, count); };
    ArmyCommand("army.upgrade", armyId, count).PutBool("gold", goldForMissing > 0).Waiting().Send({this, onReply});
}

void ArmyController::OnPromotionBegun(const SFSObject& reply, const std::string& armyId, int32_t count) {
    ReadStockAndGold(reply);
    // "queue" can be an array or a single record. After an array the function ends without
    // touching the counts or sending the signal.
    const SFSValue queues = reply.GetData("queue");
    if (queues.Is<SFSArray>())  // some servers send all queues; then the reply has nothing else
        for (const SFSObject& record : queues.As<SFSArray>().Objects()) Queues().ParseOneQueueAndStartHandle(record);
    if (!queues.Is<SFSObject>()) return;
    const Ptr<QueueInfo> queue = Queues().ParseOneQueueAndStartHandle(queues.As<SFSObject>());
    // `armyId` is the kind that is being promoted, and "free" is what is left of it at home.
    if (reply.ContainsKey("free")) UpdateArmyCount(armyId, reply.EnsureGetInt("free"));
    // The count in the queue belongs to the kind that they will become, which the queue's handler
    // knows, and not to `armyId`.
    if (Ptr<ArmyModel> promoted = queue ? GetArmyModelById(queue->Handler->ProductItemId()) : nullptr)
        promoted->UpgradingCount = count;
    TroopQueueHandler::Begin(queue);
    SoldierPromoteDataObservable.SetValueAndForceNotify(0);
}

void ArmyController::SendImmediatePromote(const ArmyModel& from, const ArmyModel& to, int32_t count,
                                          int32_t shownPrice) {
    CollectArmyBeforePromote();
    // The ids are copied because the reply comes later, when the references to the two models may
    // no longer hold.
    auto onReply = [this, fromId = from.Id, toId = to.Id](const SFSObject& reply) {
        ReadStockAndGold(reply);
        if (const SFSObject record = reply.GetSFSObject("queue")) CollectAtOnce(record);
        if (reply.ContainsKey("free")) {
            // The old number has to be read before UpdateArmyCount replaces it. With 200 before
            // and 150 left, 50 are added to the new kind. The collection's reply later sets its
            // total outright, so they aren't counted twice.
            const int32_t before = EnsureGetArmyModel(fromId)->Free.Value(), left = reply.EnsureGetInt("free");
            UpdateArmyCount(fromId, left);
            AddArmyCount(toId, before - left);  // until the collection's reply tells the new total
        }
        SoldierPromoteDataObservable.SetValueAndForceNotify(0);
    };
    ArmyCommand("army.upgrade.cd", from.Id, count).PutInt("show_gold", shownPrice).Waiting().Send({this, onReply});
}

// Here `armyId` is the kind that they have become: the reply sets its total at home and clears its
// UpgradingCount.
void ArmyController::SendPromoteComplete(const std::string& armyId, const std::string& queueUuid, bool isAwaited) {
    SendCollect("army.upgrade.complete", queueUuid, armyId, isAwaited,
                {this, [=, this](const SFSObject& reply) { OnPromotionCollected(reply, armyId); }});
}

void ArmyController::OnPromotionCollected(const SFSObject& reply, const std::string& armyId) {
    const Ptr<ArmyModel> model = EnsureGetArmyModel(armyId);
    // Without "free" the queue isn't cleared either, and the watchers aren't told.
    if (!model || !reply.ContainsKey("free")) return;
    OnCollectArmySuccess(*model, reply.EnsureGetInt("free"));
    model->UpgradingCount = 0;
    // The queue is looked up by type because the uuid isn't handed on to this point.
    const Ptr<QueueInfo> queue = Queues().GetAnyValidQueueByType(EnumQueueType::SOLDIER_UPGRADE);
    if (queue && !queue->IsRunning()) queue->Clear();  // if it is running, the next promotion has already begun
    SoldierPromoteDataObservable.SetValueAndForceNotify(0);
    // "Promoted to {0}"
    const std::string promotedText = Lang::GetString("soldierpromotion_finished_msg2", model->GetName());
    UIManager::CreateToast(WithExtra(promotedText, reply.EnsureGetInt("addNum")), model->GetHeadIcon());
}

// ---- dismissal ----

void ArmyController::SendFireArmy(const ArmyModel& model, int32_t count) {
    // The id and the kind of troops are copied, since `model` is only a reference and the reply
    // comes later.
    auto onReply = [this, id = model.Id, isTrap = !model.isArmy](const SFSObject& reply) {
        // The reply gives the number that is left, so `count` isn't subtracted here, and a reply
        // without "free" leaves the count as it is.
        if (reply.ContainsKey("free")) UpdateArmyCount(id, reply.EnsureGetInt("free"));
        if (isTrap) SoldierProductionDataObservable.SetValueAndForceNotify(0);  // the wall has room for new ones
        if (Ptr<HomeLayer> home = Systems().Building()->LogicCtrl().Home()) home->OnHomeTroopDisplayChanged();
    };
    ArmyCommand(model.isArmy ? "army.fire" : "fort.destory", model.Id, count).Waiting().Send({this, onReply});
}
