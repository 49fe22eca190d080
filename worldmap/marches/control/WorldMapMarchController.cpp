/*
 * Keeps the records of the marches that the client knows and answers questions about them. One map
 * holds them all by uuid, a second only his own; ReplaceEntry and RemoveEntry keep both in step
 * with the arrows on the map. Server data come in through AddEntry or UpdateEntry. The latter also
 * runs ApplyResult, where the rules of the target's tile type give a set of flags that decide what
 * happens to tiles, entry and team. When the map goes to the back, other players' marches are
 * dropped, and a timer clears those that are overdue.
 */
#include "worldmap/marches/control/WorldMapMarchController.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/tiles/WorldMapTileController.h"

namespace {

// If several match, the first in the map's order wins. The Ref that is returned stays valid when
// the entry is then removed.
template <class Test>
Ref<MarchQueueEntry> FirstMarch(const WorldMapMarchController::Marches& marches, const Test& matches) {
    // Stops at the first match, so the test needn't hold for the later entries.
    for (const auto& [uuid, march] : marches.Items())
        if (matches(*march)) return march;
    // Also the answer for an empty map.
    return nullptr;
}

// Only a march that is under way settles. One that is returning or already there keeps its state.
void Occupy(MarchQueueEntry& march) {
    if (march.MarchState == EnumMarchState::StateMarch) march.MarchState = EnumMarchState::StateOccupy;
}

}  // namespace

// ---- its life ----

void WorldMapMarchController::OnLoaded() {
    // Added to the controller's disposables, so the timer's life is tied to them.
    Timer::Every(1, {this, &WorldMapMarchController::RemoveReturned}).AddTo(Disposables());
}

// The line manager is unbound first, so that it isn't attached to the map while that is emptied.
void WorldMapMarchController::OnUnloaded() {
    MarchLineManager.UnbindRunningQueue();
    MarchLineArrowPathManager.Clear();
    RunningMarches.Clear();
    MyRunningMarches.Clear();
}

// OnSendToBack has cleared the arrows, so they are built again for each march that is still known.
void WorldMapMarchController::OnBringToFront() {
    MarchLineManager.BindingRunningQueue(RunningMarches);
    for (const auto& [uuid, march] : RunningMarches.Items()) MarchLineArrowPathManager.AddMarchEntry(*march);
}

// His own marches stay in both maps, so questions about them can be answered while the map is
// hidden.
void WorldMapMarchController::OnSendToBack() {
    MarchLineManager.UnbindRunningQueue();
    MarchLineArrowPathManager.Clear();
    // Goes through the list of values because RemoveEntry changes the map itself.
    for (const Ref<MarchQueueEntry>& march : RunningMarches.Items().Values())
        if (!march->IsMine()) RemoveEntry(march);
}

// There is no push when another player's march comes home. Those are removed here, and his own if their push is late.
// A wave of turkeys needn't have turned back: live servers may not tell how its fight ended, ours does.
void WorldMapMarchController::RemoveReturned() {
    // Leaves a second for the push to arrive. A march that ends at 10000 is still kept at 11000,
    // as 10000 < 10000 is false, and is due from 11001 on.
    const int64_t aSecondAgo = TimeHelper::GetWorldTimestampInMilliSec() - 1000;
    const Ref<MarchQueueEntry> returned = FirstMarch(RunningMarches, [&](const MarchQueueEntry& march) {
        return march.EndTime.Value() < aSecondAgo && (march.MarchState == EnumMarchState::StateReturn ||
                                                      march.MarchMethod == EnumMarchMethodType::MethodTurkeyComing);
    });
    // One march per tick: three that are due together need three ticks.
    if (returned) RemoveEntry(returned);
}

// ---- records ----

void WorldMapMarchController::AddEntry(const Ref<MarchQueueEntry>& entry, EnumMarchDataSource dataSource,
                                       const SFSObject& data) {
    // Parsing comes first because the owner read below and the uuid that ReplaceEntry uses as the
    // key are filled in by it.
    entry->Parse(dataSource, data);
    // "prt": this march has ended his shield.
    if (dataSource == EnumMarchDataSource::PushMarch && data.ContainsKey("prt") &&
        entry->OwnerType == EnumTileOwnerType::PlayerSelf)
        mParentSystem.DataRef().CancelProtectedShieldBuff();
    // No ApplyResult here: the first news of a march changes neither tiles nor team.
    ReplaceEntry(entry);
}

// For entries that are already stored. The result is applied before the entry is put back, so the
// arrows are built with the state that ApplyResult may have changed.
void WorldMapMarchController::UpdateEntry(const Ref<MarchQueueEntry>& entry, EnumMarchDataSource dataSource,
                                          const SFSObject& data) {
    // A copy and not a reference, since Parse may write to the field.
    const std::string uuid = entry->Uuid;
    entry->Parse(dataSource, data);
    entry->Uuid = uuid;  // the entry is stored under this key, so it must stay
    ApplyResult(data, *entry, dataSource);
    ReplaceEntry(entry);
}

// Can be called again for a stored entry. If a march has stopped being his, it leaves the second
// map here; if it has become his, it enters.
void WorldMapMarchController::ReplaceEntry(const Ref<MarchQueueEntry>& entry) {
    RunningMarches.Set(entry->Uuid, entry);
    if (entry->IsMine())
        MyRunningMarches.Set(entry->Uuid, entry);
    else
        MyRunningMarches.Remove(entry->Uuid);
    MarchLineArrowPathManager.AddMarchEntry(*entry);
}

// The Ref is taken by value: a caller may pass one that lives in the maps, and the entry must
// outlast its removal from them. An end at 5000 becomes 3000 if it is 3000 now, while an end
// already past stays as it is.
void WorldMapMarchController::RemoveEntry(Ref<MarchQueueEntry> entry) {
    MarchLineArrowPathManager.RemoveMarchEntry(*entry);
    RunningMarches.Remove(entry->Uuid);
    MyRunningMarches.Remove(entry->Uuid);
    // Who still looks at it sees that its way is over, also where the client's clock is behind.
    entry->EndTime.SetValue(std::min(entry->EndTime.Value(), TimeHelper::GetWorldTimestampInMilliSec()));
}

// Runs the action on the members that are mass entries; plain ones have no team. It goes through
// the list of values because the action may put entries back into the map.
void WorldMapMarchController::UpdateTeamMarches(const std::string& team,
                                                const Callback<Ref<MassMarchQueueEntry>>& action) {
    for (const Ref<MarchQueueEntry>& march : RunningMarches.Items().Values())
        if (const auto member = Cast<MassMarchQueueEntry>(march); member && member->Team == team) action(member);
}

void WorldMapMarchController::ApplyResult(const SFSObject& data, MarchQueueEntry& entry,
                                          EnumMarchDataSource dataSource) {
    using Catchup = EnumTileCatchupMethod;
    // The rules are those for the target of the entry's root, not of the entry itself. A tile type
    // without rules ends it here, with nothing changed.
    const DefaultTileSpec* spec = TileSpecManager::GetSpecByTileType(entry.Root()->DstTileType);
    if (!spec) return;
    spec->ShowBattleTips(entry, dataSource);
    // Only a win or a failure can start the battle's display, and only if "fight" is present and
    // not 0.
    if ((dataSource == EnumMarchDataSource::PushMarchWin || dataSource == EnumMarchDataSource::PushMarchFailed) &&
        data.EnsureGetInt("fight") != 0)
        entry.BattlePlayState = EnumBattlePlayState::Started;

    // Several bits may be set together, and each is tested by itself below.
    const int32_t flags = spec->GetMarchCatchupMethods(entry, dataSource);
    // The results of his own marches also come while the map shows another kingdom.
    if (!entry.IsMine() || mParentSystem.NavigateController().IsLookAtCurrentBattleField())
        ApplyToTile(data, entry.SrcLocationId, flags);
    // Asks the server for the whole tile. These two requests don't depend on which kingdom the map
    // shows.
    if (flags & Catchup::SendCommandRefreshSrc)
        mParentSystem.DataController().SendGetSingleTileDataCommand(entry.SrcLocation());
    if (flags & Catchup::SendCommondRefreshDst)
        mParentSystem.DataController().SendGetSingleTileDataCommand(entry.DstLocation());
    // Changes the entry only; the caller puts it back into the maps.
    if (flags & Catchup::MarchStateToOccupy) Occupy(entry);
    // Null for a plain march, which has no team to pass the result on to.
    const auto rally = Cast<MassMarchQueueEntry>(&entry);
    if (rally && flags != Catchup::None) ApplyToTeam(*rally, flags);
}

// A march that has turned back comes from the tile that it acted on. Where it stays, the server sends the tile itself.
void WorldMapMarchController::ApplyToTile(const SFSObject& data, int64_t locationId, int32_t flags) {
    using Catchup = EnumTileCatchupMethod;
    WorldMapTileController& tiles = mParentSystem.TileController();
    // The flags speak of the target, but the place passed in is the entry's source.
    if (flags & Catchup::DstOwner) tiles.CacheUpOwner(locationId, data);
    if (flags & Catchup::DstHealthPoint) tiles.CacheUpCurrentHp(locationId, data, /*isAirAttack=*/false);
    // Gets no place from here, only the data.
    if (flags & Catchup::DstTileRefresh) tiles.CacheUpTileRefresh(data, /*isDelay=*/false);
}

// Times and state are set before a member is put back, so its arrows are built from the new
// values.
void WorldMapMarchController::ApplyToTeam(const MassMarchQueueEntry& rally, int32_t flags) {
    using Catchup = EnumTileCatchupMethod;
    UpdateTeamMarches(rally.Team, [&](const Ref<MassMarchQueueEntry>& member) {
        // Both times go to 0 together, for the sender's own entry too.
        if (flags & Catchup::ClearTeamMarchStartTimeAndEndTime) {
            member->StartTime = 0;
            member->EndTime.SetValue(0);
        }
        if (flags & Catchup::SetTeamMarchStateToOccuy) Occupy(*member);
        // The rally itself is left out, because UpdateEntry puts it back after ApplyResult.
        if (flags & Catchup::ForceUpdateTeamMarch && member.Raw() != &rally) ReplaceEntry(member);
    });
}

// ---- questions ----

Ptr<MarchQueueEntry> WorldMapMarchController::RunningMarchFilter(
    const Function<bool, const MarchQueueEntry&>& matches) const {
    // Searches everybody's marches; the questions about his own go through MyRunningMarches
    // instead.
    return FirstMarch(RunningMarches, matches);
}

// Without a tile the attribute alone counts. With one, an attribute of 4, a monster bonus of 1 and
// an explorer give 4 + 1 + 1 = 6.
int32_t WorldMapMarchController::GetMarchMaxQueueCount(Ptr<BaseTileModel> tile) const {
    BuffComputationSystem& effects = *Systems().BuffComputation();
    int32_t count = effects.GetAttributeValue(AttributeType::MarchQueue, 1);
    if (!tile) return count;
    // The tile's own limit replaces the attribute and is not added to it.
    if (const auto* stated = tile->As<ITileModelQueueComponent>()) count = stated->MaxQueue;
    if (tile->TileType == EnumTileType::FieldMonster)
        count += std::max(Truncate32(effects.SumAllGameEffect(GameEffect::CRUSADE_FREE_QUEUE).GetSumValue_Double()), 0);
    const UserSession& session = User();
    // In this war its own limit holds, and all that was reckoned above is dropped.
    if (session.IsBattleLeague()) return Systems().Player()->BattleLeagueDataProvider.MaxQueue();
    return count + (session.IsSinglePVP() ? 1 : 0);  // his explorer
}

// A value of 250 gives 100, while 5 stays 5.
int32_t WorldMapMarchController::GetMarchMaxHeroSlots() const {
    constexpr int32_t maxSlots = 100;  // limits the table's value: the screen where troops are chosen draws each slot
    return std::min(Systems().BuffComputation()->GetAttributeValue(AttributeType::HeroMarchSolt, 1), maxSlots);
}

// Looks at the target only, so a march coming back from this place isn't found.
Ref<MarchQueueEntry> WorldMapMarchController::GetMyMarchQueneEntry(int64_t locationId, EnumMarchState state) const {
    return FirstMarch(MyRunningMarches, [&](const MarchQueueEntry& march) {
        return march.MarchState == state && march.DstLocationId == locationId;
    });
}

// Takes the source as well, which finds a march that has turned back from the place.
Ref<MarchQueueEntry> WorldMapMarchController::GetMyAnyMarchQueneEntry(int64_t locationId, EnumMarchState state) const {
    return FirstMarch(MyRunningMarches, [&](const MarchQueueEntry& march) {
        return march.MarchState == state && (march.DstLocationId == locationId || march.SrcLocationId == locationId);
    });
}

// Returns a list of its own that the caller may change. It is empty if none of his marches has
// this method.
RefList<MarchQueueEntry> WorldMapMarchController::GetMyMarchQueneEntryList(EnumMarchMethodType method) const {
    RefList<MarchQueueEntry> marches = MyRunningMarches.Items().Values();
    std::erase_if(marches, [&](const Ref<MarchQueueEntry>& march) { return march->MarchMethod != method; });
    return marches;
}

// Any state will do, so a march that already stays there counts as well as one on its way.
Ptr<MarchQueueEntry> WorldMapMarchController::OwnMarchTo(int64_t locationId) const {
    return RunningMarchFilter(
        [&](const MarchQueueEntry& march) { return march.IsMine() && march.DstLocationId == locationId; });
}

// Counts a reinforcement that is still on its way, which GetReinforcementAt does not.
bool WorldMapMarchController::AnyMyMarchYuanSoldier(int64_t locationId) const {
    return std::ranges::any_of(GetMyMarchQueneEntryList(EnumMarchMethodType::MethodYuanSolider),
                               [&](const Ref<MarchQueueEntry>& march) { return march->DstLocationId == locationId; });
}

// Includes the marches of others, as far as they are known. SendMarchOnOwnableTileWithCheck relies
// on this to tell the server whether someone is heading for the tile.
bool WorldMapMarchController::AnyMarchToDstTileWithState(const BaseTileModel& tile, EnumMarchState state) const {
    return bool(RunningMarchFilter([&](const MarchQueueEntry& march) {
        return march.MarchState == state && march.DstLocationId == tile.LocationId;
    }));
}

// Anybody's: while the map is shown, also those of others. Nothing calls it.
bool WorldMapMarchController::AnyMarchInRallyOrUnion() const {
    return bool(RunningMarchFilter([](const MarchQueueEntry& march) { return march.IsOfRally(); }));
}

// Both conditions must hold for the same march, and only his own are asked.
bool WorldMapMarchController::IsInRaindropRally() const {
    return bool(FirstMarch(MyRunningMarches, [](const MarchQueueEntry& march) {
        return march.DstTileType == EnumTileType::WEATHER_RAINDROP && march.IsOfRally();
    }));
}

// Neither owner nor state matters.
bool WorldMapMarchController::AnyMarchTo(int64_t locationId) const {
    return bool(RunningMarchFilter([&](const MarchQueueEntry& march) { return march.DstLocationId == locationId; }));
}

// Gives the uuid of his reinforcement that stays there, or an empty text if there is none.
std::string WorldMapMarchController::GetReinforcementAt(int64_t locationId) const {
    const Ref<MarchQueueEntry> found = FirstMarch(MyRunningMarches, [&](const MarchQueueEntry& march) {
        return march.MarchMethod == EnumMarchMethodType::MethodYuanSolider && march.Stays() &&
               march.DstLocationId == locationId;
    });
    return found ? found->Uuid : "";
}

// The tile must not be null. A type without rules falls back to Default.
EnumMarchMethodType WorldMapMarchController::GetDefaultMarchMethod(Ptr<BaseTileModel> tile) const {
    const DefaultTileSpec* spec = TileSpecManager::GetSpecByTileType(tile->TileType);
    return spec ? spec->GetDefaultMarchMethod() : EnumMarchMethodType::Default;
}

// A tile that looked empty when he began to choose his troops may have got an owner meanwhile.
auto WorldMapMarchController::GetMarchPolicyForTile(Ptr<BaseTileModel> tile, const std::string& ownerAtFirst) const
    -> EnumMarchPolicy {
    // A field is open if it has no owner now or had none at first: taken meanwhile, with
    // ownerAtFirst empty, it still gets PreCheckThenMatch. If an owner was known at first and it
    // is still held, CheckAndMarch follows. For other tiles only the type counts.
    const auto field = Cast<ResourceTileModel>(tile);
    const bool isOpen = field ? !field->HasOwner() || ownerAtFirst.empty()
                              : tile->TileType == EnumTileType::Empty || tile->TileType == EnumTileType::Camp;
    return isOpen ? EnumMarchPolicy::PreCheckThenMatch : EnumMarchPolicy::CheckAndMarch;
}

// False for the two methods whose marches are kept as mass entries; ProcessWorldMarchPush chooses
// the class by it.
bool WorldMapMarchController::NeedConfirmMatch(EnumMarchMethodType method) {
    return method != EnumMarchMethodType::MethodRally && method != EnumMarchMethodType::MethodUnion;
}

// An empty uid lists all marches, any other only those whose Ouid equals it. Each takes one line,
// and without a match the text is empty.
std::string WorldMapMarchController::GetDebugString(const std::string& uid) const {
    std::string text;
    for (const auto& [uuid, march] : RunningMarches.Items())
        if (uid.empty() || march->Ouid == uid)
            text += Format("{0}---{1}---{2}---{3}---{4}---{5}---\n", uuid, static_cast<int32_t>(march->MarchState),
                           march->Ouid, march->DstLocationString(), march->OwnerName,
                           static_cast<int32_t>(march->DstTileType));
    return text;
}
