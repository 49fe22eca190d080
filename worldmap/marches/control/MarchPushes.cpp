// The server's pushes about marches. Unknown marches are ignored, unless the push begins them.

#include "airforce/core/AirforceSystem.h"
#include "airforce/core/planes/AirplaneControl.h"
#include "airforce/core/planes/OfferedPlanes.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/territory/TerritoryTiles.h"

namespace {

// The id is first turned into a kind, which both lookups use. An owned plane of that kind is taken
// unless the id as sent marks a plane on trial; if nothing is owned, the trial list is asked as
// well.
void DockReturnedPlane(int32_t idAsSent) {
    using Trials = AfLimitTimeExperienceCtrl;
    const AirforceSystem& airforce = *Systems().Airforce();
    const int32_t kind = Trials::GetExperienceAirplaneSpecId(idAsSent);
    Ref<AirplaneInfo> plane = airforce.AirplaneCtl().GetAirplaneInfo(kind);
    // Tests the id as sent and not the kind, which has already been converted.
    if (!plane || Trials::IsExperienceAirplaneId(idAsSent))
        plane = airforce.AfLimitTimeExperienceCtrl.GetExperienceAirplaneInfo(std::to_string(kind));
    if (plane) plane->MarchingBack();
}

// Books home what the push names: troop counts, heroes, a plane and gold. It needs no march entry,
// so it also works when the client doesn't know the march.
void ProcessMarchBack(const SFSObject& push) {
    ArmyController& army = OwnTroops();
    // Each kind brings both of its counts, which are handed over as sent. Nothing is worked out
    // from what was booked when the march left.
    for (const SFSObject& kind : push.GetSFSArray("soldiers").Objects()) {
        army.SetTroopsInMarch(kind.EnsureGetUtfString("id"), kind.EnsureGetInt("march"));
        army.SetTroopsFree(kind.EnsureGetUtfString("id"), kind.EnsureGetInt("free"));
    }
    // The elements are plain uuids. One that matches no hero of his is skipped.
    for (const SFSValue& uuid : push.GetData("heroes").Elements())
        if (const auto hero = OwnHeroes().GetHeroByUUID(uuid.ToUtfString())) hero->Status = EnumHeroStatus::Idle;
    if (push.EnsureGetBool("air_force")) DockReturnedPlane(push.EnsureGetInt("plane_id"));
    Me().UpdateGold(push);
}

}  // namespace

// Updates a known march in place, so whoever holds its Ref sees the change, and creates an entry
// for an unknown one. A push without a uuid is dropped, since the uuid is the key of both maps.
void WorldMapMarchController::ProcessWorldMarchPush(EnumMarchDataSource dataSource, const SFSObject& data) {
    const std::string uuid = data.EnsureGetUtfString("uuid");
    if (uuid.empty()) return;
    const bool isAdded = dataSource == EnumMarchDataSource::PushMarchAdd;
    Ref<MarchQueueEntry> march = GetMarchByUuid(uuid);
    if (march) {
        // This path also applies results to tiles and team; AddEntry only records the march.
        UpdateEntry(march, dataSource, data);
    } else {
        // The class is chosen once, at creation. A rally or union march becomes a
        // MassMarchQueueEntry, the class that team updates look for, but one that comes with
        // PushMarchAdd is made a plain entry whatever its "mType".
        if (isAdded || NeedConfirmMatch(EnumMarchMethodType{data.EnsureGetInt("mType")}))
            march = Make<MarchQueueEntry>(mParentSystem);
        else
            march = Make<MassMarchQueueEntry>(mParentSystem);
        AddEntry(march, dataSource, data);
    }
    // Explorers open the clouds along their way.
    if (!isAdded && User().IsSinglePVP()) mParentSystem.SinglePVPCloudController().AddScoutPointsByMarchEntry(*march);
}

// The source matters beyond parsing: it forces the plain entry class and leaves the clouds alone.
void WorldMapMarchController::ProcessWorldMarchPushAdd(const SFSObject& push) {
    ProcessWorldMarchPush(EnumMarchDataSource::PushMarchAdd, push);
}

// The uuid is read from the outer push even where the data lie in "m". UpdateEntry keeps the
// stored uuid, so the inner object needn't repeat it.
void WorldMapMarchController::ProcessWorldMarchPushWin(const SFSObject& push) {
    // The march's new data are the push itself. Live servers may send them as an object in it.
    if (const auto march = GetMarchByUuid(push.EnsureGetUtfString("uuid")))
        UpdateEntry(march, EnumMarchDataSource::PushMarchWin,
                    push.GetData("m").Is<SFSObject>() ? push.GetSFSObject("m") : push);
}

// Here the push itself is the data. Tips, tile changes and team changes follow from the source, in
// ApplyResult.
void WorldMapMarchController::ProcessWorldMarchFailed(const SFSObject& push) {
    if (const auto march = GetMarchByUuid(push.EnsureGetUtfString("uuid")))
        UpdateEntry(march, EnumMarchDataSource::PushMarchFailed, push);
}

// The entry is updated first, so the source, target and alliance read below are those that the
// push has just set.
void WorldMapMarchController::ProcessWorldMarchRetreat(const SFSObject& push) {
    const Ref<MarchQueueEntry> march = GetMarchByUuid(push.EnsureGetUtfString("uuid"));
    if (!march) return;
    UpdateEntry(march, EnumMarchDataSource::PushMarchRetreat, push);
    // Enemies who march to the place that his troops have left are no threat any more.
    if (march->IsMine()) mParentSystem.EnemyController().ClearEnemyInfo(march->SrcLocationId);
    // It is on its way home, so the target's alliance is its own: a rally of his alliance was called off.
    const CurrentPlayerModel& player = Me();
    // Membership is asked before the ids are compared, so a player without an alliance gets no
    // toast. With alliance "A" on both sides it is shown, with "A" and "B" it isn't.
    if (march->DstTileType == EnumTileType::LargeMonster && player.IsInAlliance() &&
        march->DstAllianceId == player.AllianceId.Value())
        ToastOf("assemble_cancel");
}

// Troops, heroes, plane and gold are booked even if the march is unknown, for instance because
// RemoveReturned was quicker. Only the removal and the result need the entry.
void WorldMapMarchController::ProcessWorldMarchPushReturn(const SFSObject& push) {
    const std::string uuid = push.EnsureGetUtfString("uuid");
    if (uuid.empty()) return;
    // This Ref keeps the entry alive after its removal, so that ApplyResult can still read it.
    const Ref<MarchQueueEntry> march = GetMarchByUuid(uuid);
    if (march) RemoveEntry(march);
    ProcessMarchBack(push);
    if (march) ApplyResult(push, *march, EnumMarchDataSource::PushMarchReturn);  // tells him that it is home
    // Comes last, so the home scene is told after the troop counts were set.
    if (Scenes().CurrentSceneType() == SceneType::Home)
        LayerFinderProperty<HomeLayer>::TryFindLayer()->OnHomeTroopDisplayChanged();
}

// Only takes the record away. Unlike a return, it books no troops, heroes or gold and applies no
// result.
void WorldMapMarchController::ProcessWorldMarchDel(const SFSObject& push) {
    if (const auto march = GetMarchByUuid(push.EnsureGetUtfString("uuid"))) RemoveEntry(march);
}

// Both keys are required: without "et" there is no new end, without "uuid" no march to give it to.
void WorldMapMarchController::ProcessPushMarchSpeedup(const SFSObject& push) {
    if (!push.ContainsKey("et") || !push.ContainsKey("uuid")) return;
    // "These troops can't go any faster." Live servers may send it.
    if (push.EnsureGetBool("is_out")) ToastOf("quick_moving_tips");
    // Looked up after the toast, which is therefore shown for an unknown march too.
    const Ref<MarchQueueEntry> march = GetMarchByUuid(push.EnsureGetUtfString("uuid"));
    if (!march) return;
    // A push without "stealthEndTime" ends the stealth.
    push.Read("stealthEndTime", march->StealthEndTime).Take("et", march->EndTime);
    // The arrows are added again because the end time has changed. The maps already hold this same
    // entry and need no new Set.
    MarchLineArrowPathManager.AddMarchEntry(*march);
}

// The list is taken as complete: each march that it doesn't name is removed, his own included, and
// an empty list removes them all. The uuids are collected first, as RemoveEntry changes the map
// that is being compared.
void WorldMapMarchController::DropAllBut(const SFSArray& marches) {
    std::set<std::string> told;
    for (const SFSObject& march : marches.Objects()) told.insert(march.EnsureGetUtfString("uuid"));
    for (const Ref<MarchQueueEntry>& march : RunningMarches.Items().Values())
        if (!told.contains(march->Uuid)) RemoveEntry(march);
}

// ---- changes of the tile that they are on ----

template <class Tile>
void WorldMapMarchController::RefreshMarchesAt(const SFSObject& push, const Marches& marches) {
    // The tile is matched with the target of a march, not its source. With "pointId" 500, a march
    // to 500 is refreshed and one from 500 to 700 is not.
    const int64_t place = push.EnsureGetLong("pointId");
    // A list of its own: erasing from it leaves the controller's marches as they are.
    RefList<MarchQueueEntry> there = marches.Items().Values();
    std::erase_if(there, [&](const Ref<MarchQueueEntry>& march) { return march->DstLocationId != place; });
    // The tile has parsed the push already. Only a super weapon then lacks something: its state, which comes as "stat".
    if (const auto tile = Cast<Tile>(mParentSystem.Tiles().GetModelByLocationId(place)); tile && !there.empty())
        tile->ParseFromTerritoryUpdate(push);
    // The entries are the same objects as before; putting them in again sorts them anew into his
    // own or others' and renews their arrows.
    for (const Ref<MarchQueueEntry>& march : there) ReplaceEntry(march);
}

// The one of these three that covers everybody's marches; the two below refresh only his.
void WorldMapMarchController::ProcessPushMarchAllianceArea(const SFSObject& push) {
    RefreshMarchesAt<AllianceAreaTileModel>(push, RunningMarches);
}

// If the tile at that place is of another class, the cast gives null and only the marches are
// refreshed.
void WorldMapMarchController::ProcessPushMarchAllianceRes(const SFSObject& push) {
    RefreshMarchesAt<AllianceAreaMineTileModel>(push, MyRunningMarches);
}

// Works on his own marches, with the weapon's tile class deciding whether the push is parsed into
// the tile.
void WorldMapMarchController::ProcessPushMarchAllianceWeaponOrArea(const SFSObject& push) {
    RefreshMarchesAt<AllianceWeaponTileModel>(push, MyRunningMarches);
}

// Wraps the tile's data in the reader that the tile manager takes and has them applied without
// delay.
void WorldMapMarchController::ProcessTileUpdate(const SFSObject& tile) {
    mParentSystem.Tiles().ParsePointRefresh(*Make<SFSDataReaderProperty>(tile), /*isDelay=*/false);
}
