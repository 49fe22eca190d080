// The server's pushes about the world, and who handles them.

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/npccoming/NpcComingActivity.h"
#include "alliance/core/AllianceModel.h"
#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/arena/WorldMapAllianceArenaController.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldNews.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"
#include "worldmap/marches/control/WorldMapAirAttackController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/territory/PlaceControllers.h"
#include "worldmap/territory/TerritoryTiles.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"
#include "worldmap/tools/WorldMapCrashController.h"
#include "worldmap/tools/WorldMapMoveCityController.h"
#include "worldmap/tools/search/WorldMapSearchMonsterController.h"

namespace {

// ---- marches ----

void ReceivePushWorldMarchWin(WorldMapSystem& world, const SFSObject& push) {
    // One push goes to three controllers in turn: the march itself, the search for monsters and
    // the air attack. Each takes from it what concerns its own part, so a new listener for won
    // marches belongs here as a further call, and the table needs no second row.
    world.MarchController().ProcessWorldMarchPushWin(push);
    world.SearchMonsterController().ProcessWorldMarchPushWin(push);
    world.AirAttackController().OnAirAttackHit(push);
}

// Nothing here decides whether the march is a single one or a rally. Both controllers get the
// whole push, and each has to find out whether the march is one of its own.
void ReceivePushWorldSpeedup(WorldMapSystem& world, const SFSObject& push) {
    world.MarchController().ProcessPushMarchSpeedup(push);
    world.MassMarchController().ProcessPushMarchSpeedup(push);
}

// A push of type 0 has the number of wars; those of other types aren't needed.
void ReceivePushAllianceWarTeamChanged(WorldMapSystem& world, const SFSObject& push) {
    // The player may be in no alliance, and then there is no model to write to. The key is tested
    // before its value, so that a push without "t" can't pass for one of type 0.
    const Ptr<AllianceModel> alliance = world.DataRef().CurrentPlayerAllianceModel();
    if (alliance && push.ContainsKey("t") && push.EnsureGetInt("t") == 0) push.Take("n", alliance->MilitaryNum);
}

void ReceivePushSpaceFightFailed(WorldMapSystem&, const SFSObject& push) {
    // The fallback is -1 because 0 passes as a location below. A push without a place thus ends at
    // the next line, and no toast with a meaningless position appears.
    const int64_t pointId = push.EnsureGetNumericByCast<int64_t>("point_id", -1);
    if (pointId < 0) return;
    // The server sends a place as one number. The player knows places as x and y, so it is split
    // before it goes into the text.
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(pointId);
    UIManager::CreateToast(Lang::GetString("march_space_fail_desc", place.x, place.y), "march_icon");
}

// ---- tiles ----

void ReceivePushWorldInjured(WorldMapSystem& world, const SFSObject& push) {
    // A reference, not a copy: what is taken from the push below lands directly in the player's
    // shared world info.
    CurPlayerWorldInfo& info = *world.DataRef().CurrentPlayerWorldInfo();
    push.TakeSeconds("lastCityDefTime", info.LastCityDefTime).TakeSeconds("ft", info.CityFireStamp);
    // The start of the fire isn't in the push but is this moment in world seconds. It belongs
    // together with the defence value taken next: if 800 arrives at second 5000, the loss counts
    // from 800 at second 5000. Setting one without the other would count burning that the server
    // has already subtracted, or leave some out.
    info.CityStartFireStamp = TimeHelper::GetWorldTimestampInSec();  // the fire eats into the value below from now on
    push.Take("cityDefValue", info.CityDefValue);
}

void ReceivePushWorldResourceProtect(WorldMapSystem& world, const SFSObject& push) {
    // The cast gives null if no city is known at that location, and the push is then dropped.
    // Nothing is created here, since a time of protection alone doesn't make a tile.
    if (const auto city = Cast<CityTileModel>(world.Tiles().GetModelToChange(push.EnsureGetLong("i"))))
        push.Take("pt_resource", city->ResourceProtectedTimeInSec);
}

void ReceivePushWorldRefresh(WorldMapSystem& world, const SFSObject&) {
    // The layer is null while no map is shown, and there is no view to refresh unless the big map
    // has been entered. The push itself carries nothing that is used here.
    if (!world.TargetLayer || !world.TargetLayer->IsEnterBigMap) return;
    // The centre is handed back unchanged, only turned from whole numbers into floats. As the view
    // hasn't moved, the refresh has to be forced, or it would look like a move of no distance.
    const RapidVector2Int center = world.TargetLayer->CurrentViewportCenterLogicPos;
    world.DataController().ProcessLogicCenterChanged({static_cast<float>(center.x), static_cast<float>(center.y)},
                                                     /*forceRefresh=*/true);
}

// The push tells only where the boss stands, so the tile itself is asked for from the server. Both
// coordinates are needed for that, and a push with just one of them is ignored.
void ReceiveChristmasBossAppear(WorldMapSystem& world, const SFSObject& push) {
    if (push.ContainsKey("x") && push.ContainsKey("y"))
        world.DataController().SendGetSingleTileDataCommand({push.EnsureGetInt("x"), push.EnsureGetInt("y")});
}

void ReceiveAllianceMemberMapDataChangedPush(WorldMapSystem& world, const SFSObject& push) {
    // A missing place becomes -1. The position is worked out before that is tested, but it is used
    // only after the test for pointId has passed, as that comes first in the condition.
    const int64_t pointId = push.EnsureGetNumericByCast<int64_t>("pointId", -1);
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(pointId);
    // Only a tile that the player can see now is asked for again. A change elsewhere costs no
    // request, and without a map layer there is no view to compare with.
    if (pointId >= 0 && world.TargetLayer && world.TargetLayer->IsLogicPositionInViewport(place))
        world.DataController().SendGetSingleTileDataCommand(place);
}

// ---- territory ----

void ReceivePushAllianceAreaCreate(WorldMapSystem& world, const SFSObject& push) {
    // The tile is parsed first, so that the map already knows the new fortress when the controller
    // for placing it hears of it. The table lets this run only if the push has a "tid".
    world.Tiles().ParseAllianceAreaCreate(push);
    world.PlaceAllianceAreaController().ProcessAllianceAreaCreate(push);
}

void ReceivePushAllianceAreaUpdate(WorldMapSystem& world, const SFSObject& push) {
    // Marches are told after the tile has been updated, so they meet the new state of the area and
    // not the old one.
    world.Tiles().ParseAllianceAreaUpdate(push);
    world.MarchController().ProcessPushMarchAllianceArea(push);
}

void ReceivePushAllianceAreaCancel(WorldMapSystem& world, const SFSObject& push) {
    // Null if the location is empty or holds another kind of tile. The cancel then ends before the
    // marches are told, unlike the cancel of a mine further down.
    const Ref<AllianceAreaTileModel> area =
        Cast<AllianceAreaTileModel>(world.Tiles().GetModelToChange(push.EnsureGetLong("pointId")));
    if (!area) return;
    // The influence controller needs the model of the area, so it is told before the tile goes.
    // The Ref held here keeps the model alive until the end of the function, also after the map
    // has let go of it.
    world.AllianceAreaInfluence().OnTileModelDelete(area);
    world.Tiles().RemoveTile(area->LocationId);
    world.MarchController().ProcessPushMarchAllianceArea(push);
}

void ReceivePushAllianceAreaResUpdate(WorldMapSystem& world, const SFSObject& push) {
    // The same order as for the area: first the tile, then the marches that have to do with it.
    world.Tiles().ParseAllianceAreaRes(push);
    world.MarchController().ProcessPushMarchAllianceRes(push);
}

void ReceivePushAllianceAreaResCancel(WorldMapSystem& world, const SFSObject& push) {
    // A mine is removed by its location alone. No model is fetched, because no influence
    // controller has to be told, and so the marches hear of the cancel whether or not the tile was
    // known.
    world.Tiles().RemoveTile(push.EnsureGetLong("pointId"));
    world.MarchController().ProcessPushMarchAllianceRes(push);
}

void ReceivePushAllianceWeaponCreate(WorldMapSystem& world, const SFSObject& push) {
    // As with a fortress, the weapon's tile is parsed before the controller for placing it is
    // told. The "tid" in the table guards this push too.
    world.Tiles().ParseAllianceWeapon(push);
    world.PlaceAllianceWeaponController().ProcessAllianceWeaponCreate(push);
}

// Update and cancel both find their weapon through this. It gives null when the location holds
// nothing or a tile of another class, and each caller decides what that means.
Ref<AllianceWeaponTileModel> PushedWeapon(WorldMapSystem& world, const SFSObject& push) {
    return Cast<AllianceWeaponTileModel>(world.Tiles().GetModelToChange(push.EnsureGetLong("pointId")));
}

void ReceivePushAllianceWeaponUpdate(WorldMapSystem& world, const SFSObject& push) {
    // An update never creates a weapon: if none is known there, the parsing is skipped. The
    // marches are told in either case, while a cancel without a weapon stops altogether.
    if (const auto weapon = PushedWeapon(world, push)) weapon->ParseFromPush(push);
    world.MarchController().ProcessPushMarchAllianceWeaponOrArea(push);
}

void ReceivePushAllianceWeaponCancel(WorldMapSystem& world, const SFSObject& push) {
    const auto weapon = PushedWeapon(world, push);
    if (!weapon) return;
    // Again the influence goes first, while the weapon is still on the map, then the tile, then
    // the marches. The held Ref keeps the weapon usable throughout.
    world.AllianceWeaponInfluence().OnTileModelDelete(weapon);
    world.Tiles().RemoveTile(weapon->LocationId);
    world.MarchController().ProcessPushMarchAllianceWeaponOrArea(push);
}

void ReceiveCreateAllianceBoss(WorldMapSystem& world, const SFSObject& push) {
    // One push can bring several bosses. An entry without an id is passed over and the rest still
    // count: of three entries whose second has no id, the first and the third are handled.
    for (const SFSObject& boss : push.GetSFSArray("boss").Objects()) {
        if (!boss.ContainsKey("id")) continue;
        // For each boss the tile is parsed before its placing is reported, so the two calls must
        // stay together inside the loop.
        world.Tiles().ParseAllianceBoss(boss);
        world.PlaceAllianceBossController().ProcessAllianceBossCreate(boss);
    }
}

// ---- the kingdom, and other servers ----

void ReceivePlaceOfStronghold(WorldMapSystem& world, const SFSObject& push) {
    // Take writes straight into the throne controller's field. Four pushes share this handler, so
    // whichever comes last sets the place.
    push.Take("pointId", world.ThroneController().SmallThroneIndex);  // a location, despite its name
}

void ReceivePushActTime(WorldMapSystem& world, const SFSObject& push) {
    // The push names no location, as there is just one big throne and it stands at the fixed
    // centre of the map. The tile is found by turning that centre into a location id.
    const int64_t middle =
        WorldMapSpec::LogicPositionToLocationId({WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y});
    // If the throne's tile isn't known at the moment, the times are dropped and not kept for
    // later.
    if (const auto throne = Cast<BigThroneTileModel>(world.Tiles().GetModelToChange(middle))) throne->TakeTimes(push);
}

// Also registered for leaving the alliance arena. The push is only a signal: the text is the same
// for both and nothing is read from it.
void ReceivePushLeaveCksfStart(WorldMapSystem&, const SFSObject&) {
    UIManager::CreateConfirmAlert(Lang::GetString("crossserver_back_tips"));
}

void ReceivePushLeaveServer(WorldMapSystem& world, const SFSObject& push) {
    // The text is looked up at once and kept by value, so the callback doesn't depend on the push,
    // which may be gone by the time it runs. An empty text means that there is nothing to tell,
    // and no alert opens.
    const auto tell = [text = Lang::Find(push.EnsureGetUtfString("msg"))] {
        if (!text.empty()) UIManager::CreateConfirmAlert(text);
    };
    // The alert isn't shown here. The cross-server controller gets it as a callback, along with
    // the push that describes the change of server.
    world.CrossServerController().OnResponseCrossServer(push, tell, EnumCrossServerType::None);
}

// ---- events ----

void ReceivePushLeaveBigSmashCopy(WorldMapSystem& world, const SFSObject& push) {
    // This captures nothing and asks for the activity system only when it runs, so no pointer from
    // before the change of server is held.
    const auto show = [] { Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeBigSmash); };
    world.CrossServerController().OnResponseCrossServer(push, show, EnumCrossServerType::None);
}

void ReceivePushBigSmashResult(WorldMapSystem&, const SFSObject& push) {
    // 1 is a victory and 0 a defeat. Any other value shows no toast, so that an unknown result
    // isn't told as one of the two.
    const int32_t result = push.EnsureGetInt("s");
    // "Your troops have won.", "Your troops were beaten back."
    if (result == 0 || result == 1) ToastOf(result ? "pve_event_36" : "pve_event_48");
}

// The number is stored only while the event exists. Without it there is no place for the count,
// and the push is ignored.
void ReceiveAttacksOnVisitors(WorldMapSystem&, const SFSObject& push) {
    if (const auto event = GetActivity<NpcComings::NpcComingActivity>())
        push.Take("t", event->Info.NPC2RemainingAttacks);
}

// clang-format off
#define TO(call) [](WorldMapSystem& world, const SFSObject& push) { world.call; }
// One row for each push. The handlers are plain function pointers, which lets the table be
// constexpr; a lambda fits in only if it captures nothing, and that is why the world is passed as
// an argument. Inside TO, the names world and push are the lambda's own parameters, so a row can
// use push freely.
constexpr struct {
    // The command's name exactly as the server sends it, as it is registered unchanged.
    const char* name;
    void (*receive)(WorldMapSystem& world, const SFSObject& push);
    const char* placeKey = nullptr;  // of pushes that may create a tile: without it they are ignored
} worldPushes[] = {
    {"push.world.march", TO(MarchController().ProcessWorldMarchPush(EnumMarchDataSource::PushMarch, push))},
    {"push.world.res.spd", TO(MarchController().ProcessWorldMarchPush(EnumMarchDataSource::PushDigSpeed, push))},
    {"push.world.march.return", TO(MarchController().ProcessWorldMarchPushReturn(push))},
    {"push.world.march.add", TO(MarchController().ProcessWorldMarchPushAdd(push))},
    {"push.world.march.win", ReceivePushWorldMarchWin},
    {"push.world.march.retreat", TO(MarchController().ProcessWorldMarchRetreat(push))},
    {"push.world.march.fail", TO(MarchController().ProcessWorldMarchFailed(push))},
    {"push.world.march.del", TO(MarchController().ProcessWorldMarchDel(push))},
    {"push.world.march.spd", ReceivePushWorldSpeedup},
    {"push.space.fight.fail", ReceivePushSpaceFightFailed},
    {"push.alliance.num", ReceivePushAllianceWarTeamChanged},
    {"battle.team.monster", WorldNews::ReceivePushAllianceMassMarch},
    {"push.science.assemble.num", TO(AllianceWarViewController().ParseAssembleInfo(push))},
    {"push.war.result", [](WorldMapSystem&, const SFSObject&) {}},  // the march's own pushes say the same as these two
    {"push.alliance.march.spd", [](WorldMapSystem&, const SFSObject&) {}},

    {"push.world.get", TO(MarchController().ProcessTileUpdate(push))},
    {"push.king.info.update", TO(MarchController().ProcessTileUpdate(push))},
    {"push.world.injured", ReceivePushWorldInjured},
    {"push.world.mv", TO(MoveCityController().ProcessPushWorldMove(push))},
    {"push.world.user.crash", TO(CrashController().ReceivePushWorldUserCrash(push))},
    {"push.shield.break", TO(DataRef().CancelProtectedShieldBuff())},
    {"push.summon.large.monster", TO(Tiles().ParseSummonLargeMonster(push))},
    {"push.world.resource.prt", ReceivePushWorldResourceProtect},
    {"push.world.al.flush", ReceiveAllianceMemberMapDataChangedPush},
    {"christmas.boss.appearance", ReceiveChristmasBossAppear},
    {"world.refresh", ReceivePushWorldRefresh},

    {"push.territory.create", ReceivePushAllianceAreaCreate, "tid"},
    {"push.territory.update", ReceivePushAllianceAreaUpdate, "pointId"},
    {"push.territory.cancel", ReceivePushAllianceAreaCancel},
    // This one only shows that a mine arrives. The mine itself comes with an update.
    {"push.territory.resource.create", TO(PlaceAllianceAreaResController().ProcessAllianceAreaCreate(push)), "tid"},
    {"push.territory.resource.update", ReceivePushAllianceAreaResUpdate, "pointId"},
    {"push.territory.resource.cancel", ReceivePushAllianceAreaResCancel},
    {"push.territory.super.weapon.create", ReceivePushAllianceWeaponCreate, "tid"},
    {"push.territory.super.weapon.update", ReceivePushAllianceWeaponUpdate},
    {"push.territory.super.weapon.cancel", ReceivePushAllianceWeaponCancel},
    {"push.create.alliance.boss", ReceiveCreateAllianceBoss},

    // All four only tell where his alliance's stronghold is now. Our game server sends only the first.
    {"push.stronghold.owner.change", ReceivePlaceOfStronghold},
    {"push.stronghold.refresh", ReceivePlaceOfStronghold},
    {"push.stronghold.canAssigne", ReceivePlaceOfStronghold},
    {"stronghold.canReward", ReceivePlaceOfStronghold},
    {"push.small.throne.fight.coming", TO(ThroneController().ReceivePushSmallThroneFightComing(push))},
    {"push.kingdom.res", TO(ThroneController().ReceivePushKingdomRes(push))},
    {"push.kingdom.buff", TO(ThroneController().ReceivePushKingdomBuff(push))},
    {"push.cross.kingdom.buff", TO(ThroneController().ReceivePushKingdomBuffNew(push))},
    {"push.kingdom.banner", TO(ThroneController().ReceivePushKingdomBanner(push))},
    {"push.kingdom.king", TO(ThroneController().ReceivePushKingdomKing(push))},
    {"push.kingdom.name", TO(ThroneController().ReceivePushKingdomName(push))},
    {"push.kingdom.throne.owner", TO(ThroneController().ReceivePushKingdomThroneOwner(push))},
    {"push.kingdom.throne.owner.countdown", TO(ThroneController().ReceivePushKingdomThroneOwnerCountDown(push))},
    {"push.kingdom.throne.pic", TO(ThroneController().ReceivePushKingdomThronePic(push))},
    {"push.kingdom.winner", TO(ThroneController().ReceivePushKingdomWinner(push))},
    {"push.act.time", ReceivePushActTime},

    {"push.user.cross.notice", TO(CrossServerController().ReceivePushUserCrossNotice(push))},
    {"push.alliance.arena.score.info", TO(AllianceArenaController().Parse(push))},
    {"push.leave.cksf.start", ReceivePushLeaveCksfStart},
    {"push.leave.alliance.arena", ReceivePushLeaveCksfStart},
    {"push.leave.ckf", ReceivePushLeaveServer},
    {"push.leave.cksf", ReceivePushLeaveServer},
    {"push.leave.complete.alliance.arena", ReceivePushLeaveServer},
    {"push.leave.pvp.complete", ReceivePushLeaveServer},
    {"push.leave.battle.league.complete", ReceivePushLeaveServer},
    {"push.leave.toy.soldier.hq.complete", ReceivePushLeaveServer},
    {"push.leave.nation.war.complete", ReceivePushLeaveServer},

    {"push.leave.complete.big.smash", ReceivePushLeaveBigSmashCopy},
    {"push.big.smash.fight.result", ReceivePushBigSmashResult},
    {"push.battle.royale.explore.reward", WorldNews::ReceivePushSinglePVPReward},
    {"push.npc2.attack.times", ReceiveAttacksOnVisitors},
};
#undef TO
// clang-format on

}  // namespace

void WorldMapDataController::AddPushCommandHandler() {
    // Each row is registered once. Adding a push means adding a row above, and nothing here has to
    // change.
    for (const auto& [name, receive, placeKey] : worldPushes) {
        // The handler and the key are copied into the callback, which is called long after this
        // loop has ended. Through this it reaches the world that the controller belongs to.
        const auto onPush = [this, receive, placeKey](const SFSObject& push) {
            // Most rows have no key and pass at once. With "pointId" as the key,
            // "push.territory.update" runs only if the push has that field, whereas
            // "push.territory.cancel" has no key and always reaches its handler.
            if (!placeKey || push.ContainsKey(placeKey)) receive(mParentSystem, push);
        };
        // The registration goes into the controller's disposables, so it ends with them and no
        // push reaches a controller that is gone.
        Systems().Net()->SFS().AddPushCommandHandler(name, {this, onPush}).AddTo(Disposables());
    }
}
