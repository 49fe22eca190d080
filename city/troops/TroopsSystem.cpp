/*
 * Sets up the player's troops as four controllers and routes server data to them. The first data
 * goes to the wounded and the army, later login data to the formations and the strength settings,
 * and pushes to the army, the food stock or the wounded. Once all systems are loaded, the queues
 * for training, upgrading and healing get their handlers here, so a queue's end can reach the
 * right controller.
 */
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
    mArmy = AddController<ArmyController>(this);
    mWounded = AddController<WoundedController>(this);
    mStrength = AddController<SoldierStrengthController>(this);
    mTroop = AddController<TroopController>(this);
}

void TroopsSystem::OnAllSystemsLoaded() {
    // The queue system may be absent; then no handler is registered at all.
    if (!Manager().Queue()) return;
    QueueController& queues = Manager().Queue()->Controller();
    // Each troop class trains in a queue of its own, so the same handler type is registered once
    // per class, and once more for the fort.
    for (const TroopClass& kind : TroopClass::All()) queues.RegisterHandler<TrainQueueHandler>(kind.Queue);
    queues.RegisterHandler<TrainQueueHandler>(EnumQueueType::WAR_FORT);
    queues.RegisterHandler<UpgradeSoldierQueueHandler>(EnumQueueType::SOLDIER_UPGRADE);
    queues.RegisterHandler<CureQueueHandler>(EnumQueueType::HOSPITAL);
}

bool TroopsSystem::OnInitialize(const SFSObject* data) {
    if (!data) return false;
    // The result speaks only for the army: data without wounded still counts as a successful
    // start.
    mWounded->ParsePushInit(*data);
    return mArmy->ParsePushInit(*data);
}

void TroopsSystem::ParseSomeOtherInfo2(const SFSObject& data) {
    // Formations are optional in this data, but the strength controller gets the whole of it
    // either way.
    if (const SFSArray formations = data.GetSFSArray("fi")) mTroop->HandleTroopFormationData(formations);
    mStrength->ParsePushInit(data);
}

void TroopsSystem::OnAddPushCommandHandler() {
    auto& server = Manager().Net()->SFS();
    server.AddPushCommandHandler("army.info", {this, &TroopsSystem::ReceiveArmyInfoUpdate}).AddTo(Disposables());
    server.AddPushCommandHandler("army.food", {this, &TroopsSystem::ReceiveArmyFood}).AddTo(Disposables());
    mWounded->AddPushCommandHandlers();
}

void TroopsSystem::ReceiveArmyInfoUpdate(const SFSObject& data) {
    for (const SFSObject& troop : data.GetSFSArray("soldiers").Objects())
        mArmy->HandleArmyFreeAndMarchCountChanged(troop.EnsureGetUtfString("id"), troop.EnsureGetInt("free"),
                                                  troop.EnsureGetInt("march"));
    mArmy->UpdateArmyCount(data.GetSFSArray("fort"));
}

// Live servers may send this.
void TroopsSystem::ReceiveArmyFood(const SFSObject& data) {
    // A push without "f" or "food" data of its own leaves the stock untouched.
    if (const SFSValue food = data.GetData("food"))
        Manager().Resource()->Model.TakeTotal(EnumWorldResourceType::Food, food.ToLong());
}
