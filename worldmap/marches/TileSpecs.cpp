/*
 * Decides, by the type of a march's target, what its row says, what its button does and which
 * updates a push calls for. GetSpecByTileType turns the type into a shared, constant spec object,
 * whose virtual methods then get the march as an argument, so the specs keep no state of any
 * march. DefaultTileSpec holds the common rules, and the classes here override only where a kind
 * of target differs, often adding to the base's result. The two functions on gathering work out a
 * troop's full time and present load from the same starting point.
 */
#include "worldmap/marches/TileSpecs.h"

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/ItemSystem.h"
#include "city/items/MarchSpeedupAdapter.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/models/LordInfo.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/territory/TerritoryTileSpecs.h"

namespace {
namespace Specs {

using Catchup = EnumTileCatchupMethod;
using Hide = EnumMarchQueueHideFlag;
using Method = EnumMarchMethodType;
using Source = EnumMarchDataSource;
using Stage = EnumMassMarchStage;
using State = EnumMarchState;

// True for a march that has reached the meeting place of a rally which hasn't set out yet. Its
// StartTime then means the coming departure, so the time getters below treat it apart.
bool WaitsForTeam(const MarchQueueEntry& march) {
    return march.Stays() && march.GetMassMarchState() == Stage::Assembly;
}

// When the troop began to gather at its present speed, and what it had by then.
struct GatheringStart {
    // World time in milliseconds, while DigSpeed counts per second; hence the factors of 1000 in
    // the two functions that use this.
    int64_t milliseconds;
    int32_t amount;
};
// A zero ChangeCollectSpdTime means that the speed has not changed, so gathering counts from
// StartTime with nothing collected. Otherwise the count starts afresh at the change, with what was
// collected by then.
GatheringStart GatheringStartOf(const ResourceTileDetailModel& detail) {
    if (detail.ChangeCollectSpdTime == 0) return {detail.StartTime, 0};
    return {detail.ChangeCollectSpdTime, detail.Collected};
}

// GetMarchButtonText uses these values as indexes into its labels, so both must keep the same
// order.
enum class Button { SpeedUp, Recall, View };

// Label and click both ask this, which keeps them in step. At the assembly stage, troops already
// waiting get View and those still on their way get SpeedUp; at other stages, staying troops can
// be recalled and the rest sped up.
Button ButtonOf(const MarchQueueEntry& march) {
    if (march.GetMassMarchState() == Stage::Assembly) return march.Stays() ? Button::View : Button::SpeedUp;
    return march.Stays() ? Button::Recall : Button::SpeedUp;
}

// Where the explorer in the war of single players may stand. Meanwhile the row of that march has no button.
template <class Base>
class ExplorableTileSpec : public Base {
    std::string GetMarchButtonText(const MarchQueueEntry& march) const override {
        return march.MarchState == State::StateExplore ? "" : Base::GetMarchButtonText(march);
    }
};

// The occupy text replaces the base's choice as a whole, so a team assembling at a camp also reads
// "Camping".
class CampTileSpec : public ExplorableTileSpec<DefaultFightTileSpec> {
    std::string GetMarchInfoTextOnStateOccupy(March) const override { return Lang::GetString(108737); }  // "Camping"
};

class CityTileSpec : public DefaultFightTileSpec {
    std::string GetMarchButtonText(March march) const override {
        // Troops that stay at a city have a button only if they belong to a rally or came by
        // MethodYuanSolider; for others the text is empty, which means no button.
        const bool hasButton = march.IsMoving() ||
                               (march.Stays() && (march.IsOfRally() || march.MarchMethod == Method::MethodYuanSolider));
        return hasButton ? DefaultTileSpec::GetMarchButtonText(march) : "";
    }
    int32_t GetHideFlag(March march) const override {
        // Unlike the default, this hides the progress bar of staying rally troops as well.
        if (march.Stays()) return Hide::HeroHead | Hide::ProgressBar;
        return march.IsUnarmed() ? Hide::HeroHead : Hide::None;
    }
    bool NeedToFight(March march) const override {
        const auto city = Cast<CityTileModel>(march.System.Tiles().GetModelByLocationId(march.SrcLocationId));
        return !(city && city->IsInProtect()) && DefaultTileSpec::NeedToFight(march);
    }
};

class ResourceTileSpec : public DefaultTileSpec {
    std::string GetMarchInfoTextOnStateOccupy(March) const override { return Lang::GetString(115380); }  // "Gathering"
    int32_t GetHideFlag(March march) const override { return march.Stays() ? Hide::HeroHead : Hide::None; }
    int32_t GetMarchCatchupMethods(March march, Source source) const override {
        // Adds to the base's flags instead of replacing them, so the rally updates still happen
        // when a team wins a field.
        return DefaultTileSpec::GetMarchCatchupMethods(march, source) |
               (source == Source::PushMarchWin ? Catchup::DstOwner : Catchup::None);
    }
    void RefillQueueEntry(Source source, const SFSObject& data, MarchQueueEntry& march) const override {
        // This comes before the check for "sdt", so a winning march counts as occupying even if
        // the push has no gathering data; its times then stay as they were.
        if (source == Source::PushMarchWin) march.MarchState = State::StateOccupy;
        if (!data.ContainsKey("sdt")) return;
        const Ref<ResourceTileDetailModel> detail = Make<ResourceTileDetailModel>();
        detail->ParseFrom(data);
        // The start is taken from "sdt" itself, while the end is reckoned from the last change of
        // speed. The row's progress thus spans the whole gathering and not just its latest
        // stretch.
        march.StartTime = data.EnsureGetLong("sdt");
        march.EndTime.SetValue(CalCollectEndTime(*detail));
    }
};

class LargeMonsterTileSpec : public MonsterTileSpec {
    using MonsterTileSpec::MonsterTileSpec;

    void RefillQueueEntry(Source, const SFSObject& data, MarchQueueEntry& march) const override {
        // The level belongs to the player, not to the march, so pushes about other people's
        // marches must not write it.
        if (march.OwnerType == EnumTileOwnerType::PlayerSelf)
            data.Take("pveLargeLevel", Systems().Player()->LordInfo.UnlockLargeMonsterLevel);
    }
};

// Marches there have a method of their own, and change nothing more.
template <Method method>
class PlainTileSpec : public DefaultTileSpec {
    Method GetDefaultMarchMethod() const override { return method; }
};

// Asks for the health points as a monster does, but not for a refresh of the tile.
class RaindropTileSpec : public PlainTileSpec<Method::MethodWeather> {
    int32_t GetMarchCatchupMethods(March march, Source source) const override {
        return PlainTileSpec::GetMarchCatchupMethods(march, source) | Catchup::DstHealthPoint;
    }
};

// One constant object for each combination of class and arguments, so rows with the same
// combination, such as the two AlienDefend types, share it. Its address is fixed at compile time,
// which lets the table below be constexpr.
template <class Spec, auto... arguments>
const Spec instance{arguments...};

using enum EnumTileType;
// clang-format off
constexpr std::pair<EnumTileType, const DefaultTileSpec*> specsByType[] = {
    {Empty, &instance<ExplorableTileSpec<DefaultTileSpec>>},
    {City, &instance<CityTileSpec>},
    {CityRange, &instance<DefaultTileSpec>},
    {Camp, &instance<CampTileSpec>},
    {Resource, &instance<ResourceTileSpec>},
    {FieldMonster, &instance<MonsterTileSpec, Method::MethodFieldMonster>},
    // Live servers know marches on giants by this method. Ours goes by the target alone.
    {LargeMonster, &instance<LargeMonsterTileSpec, Method::MethodNewYearWishBox>},
    {WorldBoss, &instance<MonsterTileSpec, Method::MethodWorldBoss>},
    {ChristmasBoss, &instance<MonsterTileSpec, Method::MethodChristmasBoss>},
    {NEWYEAR_WISH, &instance<MonsterTileSpec, Method::MethodNewYearWishBox>},
    {NEWYEAR_WISH_MONSTER, &instance<MonsterTileSpec, Method::MethodRally>},
    {NEWYEAR_WISH_FINAL_RESOURCE, &instance<DefaultTileSpec>},
    {SPRING_FESTIVAL_ACTIVE_TENT, &instance<PlainTileSpec<Method::MethodNewYearActive>>},
    {ElfGiftWorldType, &instance<PlainTileSpec<Method::MethodElfGift>>},
    {AlienDefendWall, &instance<MonsterTileSpec, Method::MethodAlienDefend>},
    {AlienDefendCenter, &instance<MonsterTileSpec, Method::MethodAlienDefend>},
    {NpcComing, &instance<MonsterTileSpec, Method::MeathodNPCComing>},
    {WEATHER_RAINDROP, &instance<RaindropTileSpec>},
    {WEATHER_STONE, &instance<MonsterTileSpec, Method::MethodWeather>},
    {NATIONAL_WAR_BOX, &instance<MonsterTileSpec, Method::MethodNationWarBox>},
    {BATTLE_ROYALE_MONSTER, &instance<ExplorableTileSpec<DefaultTileSpec>>},
    {BATTLE_ROYALE_BOX, &instance<ExplorableTileSpec<DefaultTileSpec>>},
};
// This list has two uses: it gives its types DefaultFightTileSpec, and it makes AskToRecall add a
// further line to its question. A type added here gets both, unless it has a row in the table
// above, which is searched first and then decides its spec.
constexpr EnumTileType contestedTypes[] = {
    Throne, SmallThrone, Trebuchet, CrossDefend, AllianceCrossDefend,
    FOUR_KINGDOMS_STRONGHOLD_NEW, FOUR_KINGDOMS_MINE_NEW, FOUR_KINGDOMS_MATERIAL,
    ALLIANCE_ARENA_CENTER, ALLIANCE_ARENA_BASE, BIG_SMASH_CENTER, BIG_SMASH_BUNKER, BATTLE_LEAGUE_BUILD,
    TOY_SOLDIER_HQ_TRANSFER, TOY_SOLDIER_HQ_DEF, NATIONAL_WAR_FLAG, NATIONAL_WAR_MAIN_FLAG, NATIONAL_WAR_BUILD};
// clang-format on

// Whose marches are told that they have arrived.
constexpr EnumTileType allianceBuildings[] = {AllianceArea, SuperMine, Tower, WareHouse, Banner};

}  // namespace Specs
}  // namespace

const DefaultTileSpec* TileSpecManager::GetSpecByTileType(EnumTileType type) {
    for (const auto& [listed, spec] : Specs::specsByType)
        if (listed == type) return spec;
    // Types in neither list are left to the territory's specs, whose answer may be null, so
    // callers must check the result.
    return std::ranges::count(Specs::contestedTypes, type) ? &Specs::instance<DefaultFightTileSpec>
                                                           : FindTerritoryTileSpec(type);
}

// Example: with TroopMax 1000, 400 collected at a speed change at 5,000,000 ms and a DigSpeed of
// 2, the missing 600 take 300 seconds, so the end is 5,300,000 ms. If the speed is zero or less,
// nothing is divided and the start itself is returned.
int64_t CalCollectEndTime(const ResourceTileDetailModel& detail) {
    const auto [start, amountAtStart] = Specs::GatheringStartOf(detail);
    const double missing = static_cast<double>(detail.TroopMax) - amountAtStart;
    return detail.DigSpeed > 0 ? Truncate64(static_cast<double>(start) + missing / detail.DigSpeed * 1000) : start;
}

// Follows the same line as CalCollectEndTime. With 400 at the start and a speed of 2, the load is
// 600 after 100 seconds; after 400 seconds it would be 1200 and is held at a TroopMax of 1000. The
// lower bound of 0 covers a start that still lies ahead of the world clock.
int32_t GatheredSoFar(const ResourceTileDetailModel& detail) {
    const auto [start, amountAtStart] = Specs::GatheringStartOf(detail);
    const int64_t seconds = TimeHelper::GetWorldTimestampInSec() - start / 1000;
    const double gathered = detail.DigSpeed * static_cast<double>(seconds) + amountAtStart;
    return std::min(std::max(Truncate32(gathered), 0), detail.TroopMax);
}

// ---- the march's row in the list ----

// While a team gathers, its StartTime is still to come: then it sets out.
int64_t DefaultTileSpec::GetMarchStartTime(March march) const {
    if (march.MarchState == EnumMarchState::StateExplore) return 0;
    // The cast is unchecked: it relies on every march at the assembly stage being a
    // MassMarchQueueEntry.
    return Specs::WaitsForTeam(march) ? static_cast<const MassMarchQueueEntry&>(march).AllianceTeamCreateTime
                                      : march.StartTime;
}

// Mirrors GetMarchStartTime, and the two must change together. For a waiting team they span its
// creation to its departure: created at 0 ms and leaving at 300,000 ms, it counts down five
// minutes.
int64_t DefaultTileSpec::GetMarchEndTime(March march) const {
    if (march.MarchState == EnumMarchState::StateExplore) return 0;
    return Specs::WaitsForTeam(march) ? march.StartTime : march.EndTime.Value();
}

std::string DefaultTileSpec::GetMarchInfoText(March march) const {
    switch (march.MarchState) {
        case EnumMarchState::StateMarch:
            return Lang::GetString(108740, march.DstLocation().x, march.DstLocation().y);  // "To {0}:{1}"
        case EnumMarchState::StateOccupy: return GetMarchInfoTextOnStateOccupy(march);
        case EnumMarchState::StateReturn: return Lang::GetString(108725);                 // "Return"
        case EnumMarchState::StateExplore: return Lang::GetString("Qunxiongzhengba_45");  // "Explore"
    }
    return "";
}

std::string DefaultTileSpec::GetMarchInfoTextOnStateOccupy(March march) const {
    // Asked first, so waiting for a rally takes precedence over the march's method.
    if (Specs::WaitsForTeam(march)) return Lang::GetString(115136);  // "Rallying"
    // "Reinforce", "Stationed"
    return Lang::GetString(march.MarchMethod == EnumMarchMethodType::MethodYuanSolider ? 133169 : 115409);
}

std::string DefaultTileSpec::GetMarchTimeText(March march, double startTime, double endTime, double now) const {
    if (ShowsPlace(march, endTime, now)) return march.DstLocationString();
    // Rounds up, so 1300 ms left show as 2 seconds and zero appears only when the time is over.
    // The upper bound keeps a clock that is behind the start from showing more than the whole
    // duration. It is at least 1 because std::clamp needs a bound no lower than 0, even when the
    // end precedes the start.
    const double millisecondsLeft = std::clamp(endTime - now, 0.0, std::max(endTime - startTime, 1.0));
    return TimeSpec::SecondsToTimeString(Truncate32(std::ceil(millisecondsLeft / 1000)));
}

// For troops that stay somewhere, a time in the past means nothing.
bool DefaultTileSpec::ShowsPlace(March march, double endTime, double now) const {
    return march.MarchState == EnumMarchState::StateExplore || (march.Stays() && endTime <= now);
}

// Troops that hold a building show its place even if their end time is still ahead. Only those of
// a rally keep counting down until it has passed.
bool DefaultFightTileSpec::ShowsPlace(March march, double endTime, double now) const {
    return (march.Stays() && (endTime <= now || !march.IsOfRally())) ||
           DefaultTileSpec::ShowsPlace(march, endTime, now);
}

std::string DefaultTileSpec::GetMarchButtonText(March march) const {
    static constexpr const char* labels[] = {"108558", "108572", "building_clickbtn_view"};  // "Speed up", "Recall"
    return Lang::GetString(labels[static_cast<size_t>(Specs::ButtonOf(march))]);
}

// Goes by ButtonOf alone and doesn't ask GetMarchButtonText, so a spec that returns an empty label
// hides the button without changing what a click would do.
void DefaultTileSpec::ProcessMarchButtonClick(const Ref<MarchQueueEntry>& march) const {
    switch (Specs::ButtonOf(*march)) {
        case Specs::Button::SpeedUp: return ShowSpeedUpView(march);
        case Specs::Button::Recall: return ReturnMarch(*march);
        case Specs::Button::View: return march->System.ShowAllianceWarView();
    }
}

void DefaultTileSpec::ShowSpeedUpView(const Ref<MarchQueueEntry>& march) {
    Systems().Item()->ShowUseMarchSpeedupToolView(
        SpeedUpUsingGroup::Troop, Make<MarchSpeedupToolViewMarchQueueEntryAdapter<MarchQueueEntry>>(march));
}

void DefaultTileSpec::AskToRecall(WorldMapSystem& system, int64_t locationId, EnumTileType type,
                                  const std::string& uuid) {
    WorldMapMarchController* marches = &system.MarchController();
    // Runs only once the player confirms, when the troop may have moved on. It therefore holds
    // copies of the location and uuid, looks the march up again and sends it home only if it still
    // stays there.
    const auto recall = [marches, locationId, uuid] {
        const Ref<MarchQueueEntry> troop = uuid.empty()
                                               ? marches->GetMyMarchQueneEntry(locationId, EnumMarchState::StateOccupy)
                                               : Ref<MarchQueueEntry>(marches->GetMarchByUuid(uuid));
        if (troop && troop->Stays()) marches->MarchRetreat(troop->Uuid);
    };
    std::string question = Lang::GetString(110098);  // "Call these troops home?"
    if (std::ranges::count(Specs::contestedTypes, type)) question += "\n" + Lang::GetString("recall_gives_up");
    UIManager::CreateConfirmAlert(question, {marches, recall});
}

std::string DefaultTileSpec::GetMarchIconName(March march) const {
    return march.GetMassMarchState() == EnumMassMarchStage::Assembly ? "jijie" : "march_icon";
}

int32_t DefaultTileSpec::GetHideFlag(March march) const {
    using Specs::Hide;
    const bool stays = march.Stays();
    // Rallies are handled first because their staying troops keep the progress bar, which the next
    // line would hide.
    if (march.GetMassMarchState() != EnumMassMarchStage::None) return stays ? Hide::HeroHead : Hide::None;
    if (stays) return Hide::HeroHead | Hide::ProgressBar;
    return march.MarchMethod == EnumMarchMethodType::MethodScout ? Hide::HeroHead : Hide::None;
}

int32_t DefaultTileSpec::GetMarchIndicatorFragments(March march) const {
    using Fragment = EnumMarchIndicatorFragment;
    return march.Stays() ? Fragment::None : Fragment::MarchLine | Fragment::MarchTroops;
}

// ---- pushes ----

int32_t DefaultTileSpec::GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const {
    using Specs::Catchup, Specs::Stage;
    // The result is a set of flags for the caller to act on; the march isn't changed here.
    // PushMarchWin counts as arrival: at the assembly stage it settles the member's own state, at
    // the march stage that of the team, whose times are cleared too (512 + 256 + 128 = 896).
    const Stage stage = march.GetMassMarchState();
    const bool hasArrived = dataSource == EnumMarchDataSource::PushMarchWin;
    if (hasArrived && stage == Stage::Assembly) return Catchup::ForceUpdateTeamMarch | Catchup::MarchStateToOccupy;
    if (hasArrived && stage == Stage::March)
        return Catchup::ForceUpdateTeamMarch | Catchup::SetTeamMarchStateToOccuy |
               Catchup::ClearTeamMarchStartTimeAndEndTime;
    if (dataSource == EnumMarchDataSource::PushMarchRetreat && (stage == Stage::March || stage == Stage::MarchOccupy))
        return Catchup::ForceUpdateTeamMarch;
    return Catchup::None;
}

int32_t DefaultFightTileSpec::GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const {
    using Specs::Catchup;
    // Only a march still under way takes the tile, so a win push for troops already there adds
    // nothing. For a rally at its march stage the sum is 896 + 2 + 8 = 906.
    const bool takesTile =
        dataSource == EnumMarchDataSource::PushMarchWin && march.MarchState == EnumMarchState::StateMarch;
    return DefaultTileSpec::GetMarchCatchupMethods(march, dataSource) |
           (takesTile ? Catchup::DstTileRefresh | Catchup::MarchStateToOccupy : Catchup::None);
}

// Both flags are added whatever the source of the push, not just on a win.
int32_t MonsterTileSpec::GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const {
    return DefaultTileSpec::GetMarchCatchupMethods(march, dataSource) | EnumTileCatchupMethod::DstHealthPoint |
           EnumTileCatchupMethod::DstTileRefresh;
}

void DefaultTileSpec::ShowBattleTips(March march, EnumMarchDataSource dataSource) const {
    using enum EnumMarchMethodType;
    // Pushes also concern other people's marches, which must not raise a toast here.
    if (march.OwnerType != EnumTileOwnerType::PlayerSelf) return;
    const auto showToast = [](int32_t key) { UIManager::CreateToast(Lang::GetString(key), "Newmail_paper7"); };
    if (dataSource == EnumMarchDataSource::PushMarchReturn) {
        const EnumMarchMethodType method = march.MarchMethod;
        // "Your helpers are home again.", "Your march is home again."
        showToast(method == MethodDeal || method == MethodYuanSolider || method == MethodWarehouse ? 136017 : 136003);
    } else if (dataSource == EnumMarchDataSource::PushMarchWin || dataSource == EnumMarchDataSource::PushMarchFailed) {
        // "Your troops have reached the alliance's building."
        if (std::ranges::count(Specs::allianceBuildings, march.DstTileType)) showToast(136001);
    }
}
