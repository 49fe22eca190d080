#include "city/troops/TroopsSystem.h"

#include "app/KelSystemManager.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceSystem.h"
#include "city/troops/CureQueueHandler.h"
#include "city/troops/TroopClass.h"
#include "city/troops/TroopQueueHandlers.h"
#include "city/troops/strength/SoldierStrengthController.h"
#include "net/NetSystem.h"

TroopsSystem::TroopsSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    army = AddController<ArmyController>(this);
    wounded = AddController<WoundedController>(this);
    strength = AddController<SoldierStrengthController>(this);
    troop = AddController<TroopController>(this);
}

void TroopsSystem::OnAllSystemsLoaded() {
    if (!Manager().Queue()) return;
    QueueController& queues = Manager().Queue()->Controller();
    for (const TroopClass& kind : TroopClass::All()) queues.RegisterHandler<TrainQueueHandler>(kind.Queue);
    queues.RegisterHandler<TrainQueueHandler>(EnumQueueType::WAR_FORT);
    queues.RegisterHandler<UpgradeSoldierQueueHandler>(EnumQueueType::SOLDIER_UPGRADE);
    queues.RegisterHandler<CureQueueHandler>(EnumQueueType::HOSPITAL);
}

bool TroopsSystem::OnInitialize(const SFSObject* data) {
    if (!data) return false;
    wounded->ParsePushInit(*data);
    return army->ParsePushInit(*data);
}

void TroopsSystem::ParseSomeOtherInfo2(const SFSObject& data) {
    if (const SFSArray formations = data.GetSFSArray("fi")) troop->HandleTroopFormationData(formations);
    strength->ParsePushInit(data);
}

void TroopsSystem::OnAddPushCommandHandler() {
    auto& server = Manager().Net()->SFS();
    server.AddPushCommandHandler("army.info", {this, &TroopsSystem::ReceiveArmyInfoUpdate}).AddTo(Disposables());
    server.AddPushCommandHandler("army.food", {this, &TroopsSystem::ReceiveArmyFood}).AddTo(Disposables());
    wounded->AddPushCommandHandlers();
}

void TroopsSystem::ReceiveArmyInfoUpdate(const SFSObject& data) {
    for (const SFSValue& each : data.GetSFSArray("soldiers")) {
        const SFSObject troop = each.As<SFSObject>();
        army->HandleArmyFreeAndMarchCountChanged(troop.EnsureGetUtfString("id"), troop.EnsureGetInt("free"),
                                                 troop.EnsureGetInt("march"));
    }
    army->UpdateArmyCount(data.GetSFSArray("fort"));
}

// Live servers may send this, ours doesn't.
void TroopsSystem::ReceiveArmyFood(const SFSObject& data) {
    if (const SFSValue food = data.GetData("food"))
        Manager().Resource()->Model.SetResPropertyByType(EnumWorldResourceType::Food, food.ToLong());
}
