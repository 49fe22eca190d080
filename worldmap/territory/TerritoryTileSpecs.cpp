/*
 * Answers what the march queue shows for marches to alliance buildings and bosses: times, texts,
 * icons and the parts to hide. FindTerritoryTileSpec picks a spec by tile type; its methods look
 * up the target's model through TargetOf, combine its state with the march's stage and whether it
 * stays, and mostly fall back to DefaultTileSpec when that doesn't apply. The texts and icons of a
 * state come from one table, which AreaStateTexts shares. RefillQueueEntry goes the other way and
 * writes pushed data into the march and the tile models, on which the later answers rest.
 */
#include "worldmap/territory/TerritoryTileSpecs.h"

#include "alliance/core/AllianceSystem.h"
#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "engine/math/Round.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "scene/core/SceneContext.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/territory/AllianceBossTile.h"
#include "worldmap/territory/PlaceControllers.h"
#include "worldmap/territory/TerritoryTiles.h"

namespace {
namespace Territory {

using March = const MarchQueueEntry&;
using Hide = EnumMarchQueueHideFlag;
using Stage = EnumMassMarchStage;
using Source = EnumMarchDataSource;
using Method = EnumMarchMethodType;
using enum EnumAreaState;

// Keys of texts and names of signs, from Astate_None on. Empty: there is none.
struct StateLook {
    const char *area, *mine, *weapon;              // on its plate and its page
    const char *areaGuests, *weaponGuests;         // for those who stand there
    const char *areaIcon, *mineIcon, *weaponIcon;  // of their march
};
// A row is found by the place of its state, so a new state needs its row at the same place. The
// columns are all plain strings: one left out in the middle shifts the rest unnoticed, and a row
// cut short ends in null pointers, which TextOf would dereference.
constexpr StateLook looks[] = {
    {"", "", "", "", "", "", "march_icon", ""},
    {"115305", "115305", "", "115305", "", "tile_pop_icon23", "tile_pop_icon23", ""},  // "Under construction"
    {"115306", "115306", "", "115306", "", "tile_pop_icon23", "tile_pop_icon23", ""},  // "Waiting for builders"
    // "Garrisoned", "In garrison"
    {"115307", "", "115307", "115346", "115346", "tile_pop_icon24", "march_icon", "tile_pop_icon24"},
    // "No members on guard", "Ready to gather"
    {"115308", "115381", "115308", "115308", "115308", "", "march_icon", ""},
    {"115309", "115381", "", "115309", "", "", "march_icon", ""},           // "Damaged", "Ready to gather"
    {"115310", "", "", "115310", "", "tile_pop_icon25", "march_icon", ""},  // "Under repair"
    // "Being torn down", "Gathering"
    {"115347", "115380", "115347", "115347", "115347", "territory_destroy", "ico_gather", "territory_destroy"}};
// Takes the place of "Being torn down" when the building belongs to the player's own alliance.
constexpr const char* ownUnderSiege = "115311";  // "Siege"

const StateLook& LookOf(const AllianceBuildingTileModel& building) { return RowOfState(looks, building.AreaState()); }

std::string TextOf(const char* key) { return *key ? Lang::GetString(key) : ""; }

// Null if the march is elsewhere, if no tile is loaded at its destination, or if the tile there
// isn't a Building. Callers have to cope with all three, since a march can be listed while its
// target isn't loaded.
template <class Building = AllianceBuildingTileModel>
Ptr<Building> TargetOf(March march) {
    if (march.IsElsewhere()) return nullptr;
    return Cast<Building>(march.System.Tiles().GetModelByLocationId(march.DstLocationId));
}

// The first data of a march also describe the building, so that the march's row can show its state at once.
void TellBuildingOfMarch(EnumTileType type, Source source, const SFSObject& data, March march) {
    const bool isOnItsWay = march.MarchState == EnumMarchState::StateMarch;
    // Returning marches are left out, and so are later pushes: just the first data, of a march
    // under way to the building or staying there, create the tile.
    if (source == Source::PushInit && (isOnItsWay || march.Stays()) && !march.IsElsewhere())
        march.System.Tiles().CreateAllianceAreaTileFromInit(march.DstLocationId, type, data);
}

std::string SecondsUntil(int64_t milliseconds) {
    // World time is in seconds, so the end is cut down to whole seconds first. An end of 90500 ms
    // at second 60 leaves 90 - 60 = 30; at second 95 it would be -5 and is raised to 0, before the
    // value is narrowed to 32 bits.
    const int64_t secondsLeft = milliseconds / 1000 - TimeHelper::GetWorldTimestampInSec();
    return TimeSpec::SecondsToTimeString(static_cast<int32_t>(std::max<int64_t>(secondsLeft, 0)));
}

// Serves both fortresses and super weapons; mType tells which, and IsWeapon parts the two where
// their rules differ.
class BuildingTileSpec : public DefaultTileSpec {
public:
    explicit BuildingTileSpec(EnumTileType type) : mType(type) {}

    int64_t GetMarchStartTime(March march) const override;
    int64_t GetMarchEndTime(March march) const override;
    std::string GetMarchTimeText(March march, double startTime, double endTime, double now) const override;
    std::string GetMarchInfoTextOnStateOccupy(March march) const override;
    std::string GetMarchIconName(March march) const override;
    int32_t GetHideFlag(March march) const override;
    void RefillQueueEntry(Source source, const SFSObject& data, MarchQueueEntry& march) const override;
    int32_t GetMarchCatchupMethods(March march, Source source) const override;

private:
    bool IsWeapon() const { return mType == EnumTileType::AllianceWeapon; }
    std::string GetMassMarchOccupyIcon(March march) const;
    bool ShowsBuildingsTimes(March march, bool hasArrived) const;

    const EnumTileType mType;
};

// The overrides are private because they are reached through the DefaultTileSpec pointer that
// FindTerritoryTileSpec returns.
class MineTileSpec : public DefaultTileSpec {
    int64_t GetMarchStartTime(March march) const override;
    int64_t GetMarchEndTime(March march) const override;
    std::string GetMarchTimeText(March march, double startTime, double endTime, double now) const override;
    std::string GetMarchInfoTextOnStateOccupy(March march) const override;
    std::string GetMarchButtonText(March march) const override;
    void ProcessMarchButtonClick(const Ref<MarchQueueEntry>& march) const override;
    std::string GetMarchIconName(March march) const override;
    int32_t GetHideFlag(March march) const override;
    void RefillQueueEntry(Source source, const SFSObject& data, MarchQueueEntry& march) const override;
    int32_t GetMarchCatchupMethods(March march, Source source) const override;
};

// Shows its marches as MonsterTileSpec does and adds just the handling of fight data.
class BossTileSpec : public MonsterTileSpec {
public:
    BossTileSpec() : MonsterTileSpec(Method::MethodAllianceBigBoss) {}

private:
    void RefillQueueEntry(Source source, const SFSObject& data, MarchQueueEntry& march) const override;
};

// ---- fortresses and super weapons ----

bool BuildingTileSpec::ShowsBuildingsTimes(March march, bool hasArrived) const {
    // True means that the march's bar follows the building's own progress. It also promises that
    // TargetOf finds a building, which both callers rely on when they dereference it. They pass
    // hasArrived themselves, as start and end judge the arrival differently.
    const auto building = TargetOf(march);
    if (IsWeapon() || !building || !hasArrived) return false;
    const Stage stage = march.GetMassMarchState();
    // A rally that occupies takes the building's times in any state, a march on its own just while
    // work is under way.
    return stage == Stage::MarchOccupy || (stage == Stage::None && building->Area().IsUnderWay());
}

int64_t BuildingTileSpec::GetMarchStartTime(March march) const {
    return ShowsBuildingsTimes(march, march.Stays()) ? TargetOf(march)->Area().StartTime
                                                     : DefaultTileSpec::GetMarchStartTime(march);
}

int64_t BuildingTileSpec::GetMarchEndTime(March march) const {
    // A member of a rally has arrived when the root march has, so for MarchOccupy the root is
    // asked; a missing root counts as not arrived. The cast is there because Root() can't be
    // called on a const march.
    const Ptr<MarchQueueEntry> root = const_cast<MarchQueueEntry&>(march).Root();
    const bool isRally = march.GetMassMarchState() == Stage::MarchOccupy;
    return ShowsBuildingsTimes(march, isRally ? root && root->Stays() : march.Stays())
               ? TargetOf(march)->Area().UpdateTime
               : DefaultTileSpec::GetMarchEndTime(march);
}

std::string BuildingTileSpec::GetMarchTimeText(March march, double startTime, double endTime, double now) const {
    const Stage stage = march.GetMassMarchState();
    const auto building = TargetOf(march);
    // A rally in MarchOccupy counts as there once its building is loaded, even if this march
    // doesn't stay; a march on its own has to stay, but needs no loaded building. That is why
    // building is checked again below.
    const bool isThere = stage == Stage::MarchOccupy ? bool(building) : stage == Stage::None && march.Stays();
    if (!isThere) return DefaultTileSpec::GetMarchTimeText(march, startTime, endTime, now);
    if (building && building->Area().IsUnderWay()) return TimeSpec::SecondsToTimeString(building->Area().SecondsLeft());
    // With no work to count down, a march on its own shows where it stands and a rally shows
    // nothing.
    return stage == Stage::None ? march.DstLocationString() : "";
}

std::string BuildingTileSpec::GetMarchInfoTextOnStateOccupy(March march) const {
    const Stage stage = march.GetMassMarchState();
    const auto building = TargetOf(march);
    if (!building || (stage != Stage::MarchOccupy && stage != Stage::None))
        return DefaultTileSpec::GetMarchInfoTextOnStateOccupy(march);
    // The march knows whose the building is; one that came with the data of a march doesn't yet.
    const std::string ownAllianceId = Me().AllianceId.Value();
    // Without the test for an empty id, a player in no alliance would match a building that has no
    // alliance either, and would read "Siege" as if it were their own.
    return AreaStateTexts::MarchStateOf(*building, !ownAllianceId.empty() && march.DstAllianceId == ownAllianceId);
}

std::string BuildingTileSpec::GetMassMarchOccupyIcon(March march) const {
    const auto building = TargetOf(march);
    // An empty result can mean no loaded building, a march that doesn't stay, or a state without a
    // sign. GetMarchIconName also uses it for marches outside a rally.
    if (!building || !march.Stays()) return "";
    return IsWeapon() ? LookOf(*building).weaponIcon : LookOf(*building).areaIcon;
}

std::string BuildingTileSpec::GetMarchIconName(March march) const {
    const Stage stage = march.GetMassMarchState();
    const std::string icon = GetMassMarchOccupyIcon(march);
    // The empty sign is kept for a march on its own but replaced for a rally. In an unguarded
    // fortress ("No members on guard") the first thus shows no icon and the second the default
    // one.
    if (stage == Stage::None && march.Stays()) return icon;
    return stage == Stage::MarchOccupy && !icon.empty() ? icon : DefaultTileSpec::GetMarchIconName(march);
}

int32_t BuildingTileSpec::GetHideFlag(March march) const {
    const auto building = TargetOf(march);
    switch (march.GetMassMarchState()) {
        case Stage::None:
            if (!building || !march.Stays()) return DefaultTileSpec::GetHideFlag(march);
            break;
        case Stage::MarchOccupy:
            // A weapon's rally keeps its progress bar until it stays there; a fortress's goes on
            // to the check below at once.
            if (!building || (IsWeapon() && !march.Stays())) return Hide::HeroHead;
            break;
        default: return DefaultTileSpec::GetHideFlag(march);
    }
    // Both cases that get here have checked building, so it isn't null. A weapon has progress to
    // show just in Astate_Destroy, so a garrisoned one hides the bar as well as the head.
    const bool hasProgress = IsWeapon() ? building->AreaState() == Astate_Destroy : building->Area().IsUnderWay();
    return hasProgress ? Hide::HeroHead : Hide::HeroHead | Hide::ProgressBar;
}

void BuildingTileSpec::RefillQueueEntry(Source source, const SFSObject& data, MarchQueueEntry& march) const {
    // A weapon's march becomes an occupying one here already, so GetMarchCatchupMethods asks for
    // no change of state. For a fortress that step is left to MarchStateToOccupy.
    if (IsWeapon() && source == Source::PushMarchWin) march.MarchState = EnumMarchState::StateOccupy;
    TellBuildingOfMarch(mType, source, data, march);
}

int32_t BuildingTileSpec::GetMarchCatchupMethods(March march, Source source) const {
    using Catchup = EnumTileCatchupMethod;
    if (IsWeapon()) return Catchup::DstTileRefresh;  // RefillQueueEntry has let the march arrive
    // Marches of a rally don't take this way and get the default methods.
    if (source == Source::PushMarchWin && march.GetMassMarchState() == Stage::None) return Catchup::MarchStateToOccupy;
    return DefaultTileSpec::GetMarchCatchupMethods(march, source);
}

// ---- mines ----

int64_t MineTileSpec::GetMarchStartTime(March march) const {
    // Joined and leading marches of a rally both keep the default start. For others the start
    // depends on the mine: its building time, the gathering time, or 0 if it isn't loaded or is in
    // another state.
    if (!march.Stays() || march.IsOfRally()) return DefaultTileSpec::GetMarchStartTime(march);
    const auto mine = TargetOf<AllianceAreaMineTileModel>(march);
    if (!mine) return 0;
    if (mine->Area().IsBeingBuilt()) return mine->Area().StartTime;
    // Astate_Destroy is the gathering state of a mine. The times of gathering belong to the march
    // and not to the mine, and are there once RefillQueueEntry has read an "sdt".
    return mine->AreaState() == Astate_Destroy && march.ResTileModelComponent ? march.ResTileModelComponent->StartTime
                                                                              : 0;
}

// Unlike the start, the end is the mine's also for those who joined a rally.
int64_t MineTileSpec::GetMarchEndTime(March march) const {
    if (!march.Stays() || march.MarchMethod == Method::MethodRally) return DefaultTileSpec::GetMarchEndTime(march);
    const auto mine = TargetOf<AllianceAreaMineTileModel>(march);
    if (!mine) return 0;
    if (mine->Area().IsBeingBuilt()) return mine->Area().UpdateTime;
    return mine->AreaState() == Astate_Destroy && march.ResTileModelComponent
               ? CalCollectEndTime(*march.ResTileModelComponent)
               : 0;
}

std::string MineTileSpec::GetMarchTimeText(March march, double startTime, double endTime, double now) const {
    if (!march.Stays()) return DefaultTileSpec::GetMarchTimeText(march, startTime, endTime, now);
    const auto mine = TargetOf<AllianceAreaMineTileModel>(march);
    // Building and gathering count down to ends read afresh from the models, not to the endTime
    // passed in, so a changed end shows at once.
    if (mine && mine->Area().IsBeingBuilt()) return SecondsUntil(mine->Area().UpdateTime);
    // In other states the caller's endTime is used. SecondsUntil raises a past one to zero, so an
    // endTime of 0 reads as no time left.
    if (!mine || mine->AreaState() != Astate_Destroy) return SecondsUntil(Truncate64(endTime));
    return march.ResTileModelComponent ? SecondsUntil(CalCollectEndTime(*march.ResTileModelComponent)) : "";
}

std::string MineTileSpec::GetMarchInfoTextOnStateOccupy(March march) const {
    const auto mine = TargetOf<AllianceAreaMineTileModel>(march);
    return mine ? AreaStateTexts::StateOf(*mine) : "";
}

std::string MineTileSpec::GetMarchButtonText(March march) const {
    return march.Stays() ? Lang::GetString("108572") : DefaultTileSpec::GetMarchButtonText(march);  // "Recall"
}

void MineTileSpec::ProcessMarchButtonClick(const Ref<MarchQueueEntry>& march) const {
    // Tests the same as GetMarchButtonText, so that the button does what it says; change the two
    // together.
    if (march->Stays())
        ReturnMarch(*march);
    else
        DefaultTileSpec::ProcessMarchButtonClick(march);
}

std::string MineTileSpec::GetMarchIconName(March march) const {
    // Comes before the look at the mine, so a rally keeps its banner after arrival too. Other
    // marches show "march_icon" on their way and the sign of the mine's state, such as
    // "ico_gather", once they stay.
    if (march.IsOfRally()) return "jijie";  // the banner of a rally
    const auto mine = TargetOf<AllianceAreaMineTileModel>(march);
    return mine && march.Stays() ? LookOf(*mine).mineIcon : "march_icon";
}

int32_t MineTileSpec::GetHideFlag(March march) const {
    // Never hides the progress bar, unlike a fortress, whatever state the mine is in.
    return march.Stays() || march.IsUnarmed() ? Hide::HeroHead : Hide::None;
}

void MineTileSpec::RefillQueueEntry(Source source, const SFSObject& data, MarchQueueEntry& march) const {
    // Both pushes come when the march has arrived.
    if (source == Source::PushMarchAdd || source == Source::PushMarchWin)
        march.MarchState = EnumMarchState::StateOccupy;
    else if (march.IsMine())
        TellBuildingOfMarch(EnumTileType::SuperMine, source, data, march);
    // Data without "sdt" leave the earlier details in place. With it a new object replaces the old
    // one, so nothing of the former gathering is carried over.
    if (!data.ContainsKey("sdt")) return;
    march.ResTileModelComponent = Make<ResourceTileDetailModel>();
    march.ResTileModelComponent->ParseFrom(data);
}

// The arrival pushes have already set the march's state in RefillQueueEntry, so for each source a
// refresh of the tile is enough.
int32_t MineTileSpec::GetMarchCatchupMethods(March, Source) const { return EnumTileCatchupMethod::DstTileRefresh; }

// ---- a boss ----

// When a boss's main part dies, all its parts are gone. The death of another part removes nothing, but is traced.
void RemoveAllTiles(const SFSObject& data, March march) {
    // Data without "chp" tell nothing of a death, so they count as a boss that lives.
    if (!data.ContainsKey("chp") || data.EnsureGetInt("chp") > 0) return;
    TileModelManager& tiles = march.System.Tiles();
    // A march that has turned back comes from there.
    const int64_t locationId =
        march.MarchState == EnumMarchState::StateReturn ? march.SrcLocationId : march.DstLocationId;
    const Ref<AllianceBossTileModel> boss = Cast<AllianceBossTileModel>(tiles.GetModelByLocationId(locationId));
    const auto trace = [](const char* missing) { CriticalEvent::Trace(CriticalEventType::Error, missing); };
    if (!boss) return trace("RemoveAllTiles.allianceBossTileModel");
    // The config line of the part at that location. It is known to be the main one only after the
    // IsMain check below, and the offsets in the loop count from it.
    const auto main = boss->Part();
    if (!main) return trace("RemoveAllTiles.bossConfigLine");
    if (!boss->IsMain()) return trace("RemoveAllTiles.mainBossId");
    // Config positions become map positions by their distance from the main part: with main at (2,
    // 2) and a part at (1, 2) in the config, a boss at (50, 60) loses the tile (49, 60). The main
    // part's own line gives a distance of 0, so its tile goes too.
    for (const Alliance_Big_BossConfigLine& part : Alliance_Big_BossConfig::DataList())
        if (part.Bossid == main->Bossid)
            tiles.RemoveTile(WorldMapSpec::LogicPositionToLocationId(
                boss->Location() + RapidVector2Int{part.X - main->X, part.Y - main->Y}));
}

// After a fight the data have the part that was hit ("sp"), others that changed with it ("boss"), and the boss that
// follows a dead one ("new_boss").
void BossTileSpec::RefillQueueEntry(Source, const SFSObject& data, MarchQueueEntry& march) const {
    if (Scenes().CurrentSceneType() != SceneType::BigMap || march.IsElsewhere()) return;
    TileModelManager& tiles = march.System.Tiles();
    const bool isSucceeded = data.ContainsKey("new_boss");
    // Null if that tile isn't loaded or holds something else. The steps below still run then, as
    // the other parts and the successor have data of their own.
    const auto hit = Cast<AllianceBossTileModel>(tiles.GetModelByLocationId(data.EnsureGetLong("sp")));
    if (hit && data.ContainsKey("chp")) {
        // Parsed before the check for death, which has to see the new CurrentHp.
        hit->ParseFromMarch(*Make<SFSDataReaderProperty>(data));
        // A dead one without a successor changes what the alliance's page tells.
        if (hit->CurrentHp.Value() == 0 && !isSucceeded && hit->IsAlliance())
            Systems().Alliance()->BossCtrl.RequestAllianceBossInfo(nullptr, hit->GetBossType());
    }
    for (const SFSObject& part : data.GetSFSArray("boss").Objects()) tiles.ParseAllianceBossFromMarch(part);
    // Has to come before the successor is created: one that stands on the same tiles would
    // otherwise be removed along with the dead boss.
    RemoveAllTiles(data, march);
    for (const SFSObject& part : data.GetSFSArray("new_boss").Objects()) {
        // The tile's model is made first, then the controller is told of the new boss with the
        // same data.
        tiles.ParseAllianceBoss(part);
        march.System.PlaceAllianceBossController().ProcessAllianceBossCreate(part);
    }
}

}  // namespace Territory
}  // namespace

// The specs are made on the first call and live as long as the program, so the pointers can be
// kept and mustn't be deleted. Null means that the type isn't one of these four.
const DefaultTileSpec* FindTerritoryTileSpec(EnumTileType type) {
    static const Territory::BuildingTileSpec area(EnumTileType::AllianceArea), weapon(EnumTileType::AllianceWeapon);
    static const Territory::MineTileSpec mine;
    static const Territory::BossTileSpec boss;
    switch (type) {
        case EnumTileType::AllianceArea: return &area;
        case EnumTileType::AllianceWeapon: return &weapon;
        case EnumTileType::SuperMine: return &mine;
        case EnumTileType::AllianceBigBoss: return &boss;
        default: return nullptr;
    }
}

std::string AreaStateTexts::StateOf(const AllianceBuildingTileModel& building) {
    const Territory::StateLook& look = Territory::LookOf(building);
    if (building.TileType == EnumTileType::SuperMine) return Territory::TextOf(look.mine);
    if (building.TileType == EnumTileType::AllianceWeapon) return Territory::TextOf(look.weapon);
    // Mines and weapons have returned by now, so "Siege" replaces the table's text for fortresses
    // alone. Ownership comes from the model here, while MarchStateOf gets it from its caller.
    return Territory::TextOf(building.AreaState() == EnumAreaState::Astate_Destroy && building.IsAlliance()
                                 ? Territory::ownUnderSiege
                                 : look.area);
}

std::string AreaStateTexts::MarchStateOf(const AllianceBuildingTileModel& building, bool isOwn) {
    // Checked before the type, so unlike in StateOf an own weapon reads "Siege" too. Otherwise the
    // guests' columns are used: a garrisoned building tells "In garrison" here and "Garrisoned"
    // there.
    if (building.AreaState() == EnumAreaState::Astate_Destroy && isOwn)
        return Lang::GetString(Territory::ownUnderSiege);
    const Territory::StateLook& look = Territory::LookOf(building);
    return Territory::TextOf(building.TileType == EnumTileType::AllianceWeapon ? look.weaponGuests : look.areaGuests);
}
