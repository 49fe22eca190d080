/*
 * Listens for four server pushes and passes their contents to the zone layer's containers. The
 * subscriptions start when the superset is set and last until the player leaves. Handlers first
 * change the stored data and then, where something displays it, redraw the place on the map or
 * publish a message.
 */
#include "battle/campaign/RTSHandlePushContainer.h"

#include "app/KelSystemManager.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/modes/ZoneModes.h"
#include "engine/reactive/MessageBroker.h"
#include "net/NetSystem.h"

void RTSHandlePushContainer::SetSuperset(Ptr<ISupersetInterface> super) {
    // The base class comes first, as the handlers registered below work through mZoneLayer.
    // Without a net system nothing is registered.
    ZoneContainer::SetSuperset(super);
    Ptr<NetSystem> net = Systems().Net();
    if (!net) return;
    // Ties each command to its handler; a further push needs one more row and a method with the
    // same signature.
    constexpr struct {
        const char* name;
        void (RTSHandlePushContainer::*handle)(const SFSObject& push);
    } pushes[] = {
        {"push.gve.levels", &RTSHandlePushContainer::HandleGVELevels},
        {"push.rts.pvp.status", &RTSHandlePushContainer::HandleResAttacked},
        {"rts.res.level.push", &RTSHandlePushContainer::HandleResRefresh},
        {"push.train.gift", &RTSHandlePushContainer::HandleActivityBossReport},
    };
    // Every registration joins mDisposable, which lets ClearOnLeave drop them together, before a
    // push could reach a zone that the player has left.
    for (const auto& [name, handle] : pushes) net->SFS().AddPushCommandHandler(name, {this, handle}).AddTo(mDisposable);
}

void RTSHandlePushContainer::ClearOnLeave() {
    ZoneContainer::ClearOnLeave();
    mDisposable.Clear();
}

// Only live servers send it: ours tells the number together with the bases.
void RTSHandlePushContainer::HandleGVELevels(const SFSObject& push) {
    push.Take("gve_attack_num", mZoneLayer->GVEGameLevelsContainer->GVE_Attack_Num);
}

// Somebody attacks one of his levels, or has taken it.
void RTSHandlePushContainer::HandleResAttacked(const SFSObject& push) {
    constexpr int32_t claimed = 1;
    const int32_t pos = push.EnsureGetInt("pos");
    const std::string attacker = push.EnsureGetUtfString("att_uid");
    RTSResGameLevelsContainer& levels = *mZoneLayer->ResGameLevelsContainer;
    // Stored whatever the status is, so the start of an attack is recorded as well as its end. An
    // unknown place is ignored there, and the check below then leaves before the map is touched.
    levels.ParseAttackStatus(pos, attacker, push.EnsureGetLong("att_ts"));
    Ptr<RTSResGameLevelData> level = levels.GetResLevelData(pos);
    if (!level) return;
    // Only a level that was his can be lost, and only to a named attacker. After the change to
    // OTHER a repeated push fails this test, so it doesn't raise AttackedFlag again.
    if (push.EnsureGetInt("status") == claimed && level->Status == EnumResLevelType::MINE && !attacker.empty()) {
        level->Status = EnumResLevelType::OTHER;
        levels.AttackedFlag = true;
    }
    // Comes last, so that the map draws the new owner and attack time.
    mZoneLayer->Map->RefreshResEntity(pos);
}

void RTSHandlePushContainer::HandleResRefresh(const SFSObject& push) {
    const SFSValue level = push.GetData("res_obj");
    if (!level) return;
    // ParseOne stores the level and returns it, or null for an empty record. The place to redraw
    // is read from the parsed level.
    if (Ptr<RTSResGameLevelData> data = mZoneLayer->ResGameLevelsContainer->ParseOne(level.As<SFSObject>()))
        mZoneLayer->Map->RefreshResEntity(data->GameLevelData->Pos);
}

// The reports about the robot boss also arrive with this push. It always contains all of them, so they replace the
// earlier ones.
void RTSHandlePushContainer::HandleActivityBossReport(const SFSObject& push) {
    mZoneLayer->ActivityBossContainer->AddBattleRecordListFromServer(push, /*isPush=*/false,
                                                                     EnumRTSGameType::RTS_WORLD_BOSS_ATTACK);
    MessageBroker::Publish(RTSActivityBossReportsRefresh());
}
