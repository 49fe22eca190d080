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

bool Stays(const MarchQueueEntry& march) { return march.MarchState == State::StateOccupy; }
bool WaitsForTeam(const MarchQueueEntry& march) { return Stays(march) && march.GetMassMarchState() == Stage::Assembly; }
bool IsOfRally(const MarchQueueEntry& march) {
    return march.MarchMethod == Method::MethodRally || march.MarchMethod == Method::MethodUnion;
}

enum class Button { SpeedUp, Return, View };

Button ButtonOf(const MarchQueueEntry& march) {
    if (march.GetMassMarchState() == Stage::Assembly) return Stays(march) ? Button::View : Button::SpeedUp;
    return Stays(march) ? Button::Return : Button::SpeedUp;
}

// Where the explorer in the war of single players may stand. Meanwhile his row has no button.
class ExplorableTileSpec : public DefaultTileSpec {
    std::string GetMarchButtonText(March march) const override {
        return march.MarchState == State::StateExplore ? "" : DefaultTileSpec::GetMarchButtonText(march);
    }
};

class CampTileSpec : public DefaultFightTileSpec {
    std::string GetMarchInfoTextOnStateOccupy(March) const override { return Lang::GetString(108737); }  // "Camping"
    std::string GetMarchButtonText(March march) const override {
        return march.MarchState == State::StateExplore ? "" : DefaultTileSpec::GetMarchButtonText(march);
    }
};

class CityTileSpec : public DefaultFightTileSpec {
    std::string GetMarchButtonText(March march) const override {
        const bool hasButton =
            march.IsMoving() || (Stays(march) && (IsOfRally(march) || march.MarchMethod == Method::MethodYuanSolider));
        return hasButton ? DefaultTileSpec::GetMarchButtonText(march) : "";
    }
    int32_t GetHideFlag(March march) const override {
        if (Stays(march)) return Hide::HeroHead | Hide::ProgressBar;
        const bool isUnarmed = march.MarchMethod == Method::MethodScout || march.MarchMethod == Method::MethodDeal;
        return isUnarmed ? Hide::HeroHead : Hide::None;
    }
    bool NeedToFight(March march) const override {
        const auto city = Cast<CityTileModel>(march.System.Tiles().GetModelByLocationId(march.SrcLocationId));
        return !(city && city->IsInProtect()) && DefaultTileSpec::NeedToFight(march);
    }
};

class ResourceTileSpec : public DefaultTileSpec {
    std::string GetMarchInfoTextOnStateOccupy(March) const override { return Lang::GetString(115380); }  // "Gathering"
    int32_t GetHideFlag(March march) const override { return Stays(march) ? Hide::HeroHead : Hide::None; }
    int32_t GetMarchCatchupMethods(March march, Source source) const override {
        return DefaultTileSpec::GetMarchCatchupMethods(march, source) |
               (source == Source::PushMarchWin ? Catchup::DstOwner : Catchup::None);
    }
    void RefillQueueEntry(Source source, const SFSObject& data, MarchQueueEntry& march) const override {
        if (source == Source::PushMarchWin) march.MarchState = State::StateOccupy;
        if (!data.ContainsKey("sdt")) return;
        const Ref<ResourceTileDetailModel> detail = Make<ResourceTileDetailModel>();
        detail->ParseFrom(data);
        march.StartTime = data.EnsureGetLong("sdt");
        march.EndTime.SetValue(CalCollectEndTime(*detail));
    }
};

class LargeMonsterTileSpec : public MonsterTileSpec {
    using MonsterTileSpec::MonsterTileSpec;

    void RefillQueueEntry(Source, const SFSObject& data, MarchQueueEntry& march) const override {
        if (march.OwnerType == EnumTileOwnerType::PlayerSelf)
            data.Take("pveLargeLevel", Systems().Player()->LordInfo.UnlockLargeMonsterLevel);
    }
};

// Marches there have a method of their own, and change nothing more.
template <Method method>
class PlainTileSpec : public DefaultTileSpec {
    Method GetDefaultMarchMethod() const override { return method; }
};

class RaindropTileSpec : public PlainTileSpec<Method::MethodWeather> {
    int32_t GetMarchCatchupMethods(March march, Source source) const override {
        return PlainTileSpec::GetMarchCatchupMethods(march, source) | Catchup::DstHealthPoint;
    }
};

template <class Spec, auto... arguments>
const Spec instance{arguments...};

using enum EnumTileType;
// clang-format off
constexpr std::pair<EnumTileType, const DefaultTileSpec*> specsByType[] = {
    {Empty, &instance<ExplorableTileSpec>},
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
    {BATTLE_ROYALE_MONSTER, &instance<ExplorableTileSpec>},
    {BATTLE_ROYALE_BOX, &instance<ExplorableTileSpec>},
};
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
    return std::ranges::count(Specs::contestedTypes, type) ? &Specs::instance<DefaultFightTileSpec>
                                                           : FindTerritoryTileSpec(type);
}

int64_t CalCollectEndTime(const ResourceTileDetailModel& detail) {
    const bool hasChanged = detail.ChangeCollectSpdTime != 0;
    const int64_t since = hasChanged ? detail.ChangeCollectSpdTime : detail.StartTime;
    const double amount = static_cast<double>(detail.TroopMax) - (hasChanged ? detail.Collected : 0);
    return detail.DigSpeed > 0 ? Truncate64(static_cast<double>(since) + amount / detail.DigSpeed * 1000) : since;
}

int32_t GatheredSoFar(const ResourceTileDetailModel& detail) {
    const bool hasChanged = detail.ChangeCollectSpdTime != 0;
    const int64_t since = (hasChanged ? detail.ChangeCollectSpdTime : detail.StartTime) / 1000;
    const double amount = detail.DigSpeed * static_cast<double>(TimeHelper::GetWorldTimestampInSec() - since);
    return std::min(std::max(Truncate32(amount + (hasChanged ? detail.Collected : 0)), 0), detail.TroopMax);
}

// ---- the march's row in the list ----

// While a team gathers, its StartTime is still to come: then it sets out.
int64_t DefaultTileSpec::GetMarchStartTime(March march) const {
    if (march.MarchState == EnumMarchState::StateExplore) return 0;
    return Specs::WaitsForTeam(march) ? static_cast<const MassMarchQueueEntry&>(march).AllianceTeamCreateTime
                                      : march.StartTime;
}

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
    if (Specs::WaitsForTeam(march)) return Lang::GetString(115136);  // "Rallying"
    // "Reinforce", "Stationed"
    return Lang::GetString(march.MarchMethod == EnumMarchMethodType::MethodYuanSolider ? 133169 : 115409);
}

std::string DefaultTileSpec::GetMarchTimeText(March march, double startTime, double endTime, double now) const {
    if (ShowsPlace(march, endTime, now)) return march.DstLocationString();
    const double millisecondsLeft = std::clamp(endTime - now, 0.0, std::max(endTime - startTime, 1.0));
    return TimeSpec::SecondsToTimeString(Truncate32(std::ceil(millisecondsLeft / 1000)));
}

// For troops that stay somewhere, a time in the past means nothing.
bool DefaultTileSpec::ShowsPlace(March march, double endTime, double now) const {
    return march.MarchState == EnumMarchState::StateExplore || (Specs::Stays(march) && endTime <= now);
}

bool DefaultFightTileSpec::ShowsPlace(March march, double endTime, double now) const {
    return (Specs::Stays(march) && (endTime <= now || !Specs::IsOfRally(march))) ||
           DefaultTileSpec::ShowsPlace(march, endTime, now);
}

std::string DefaultTileSpec::GetMarchButtonText(March march) const {
    static constexpr const char* labels[] = {"108558", "108572", "building_clickbtn_view"};  // "Speed Up", "Recall"
    return Lang::GetString(labels[static_cast<size_t>(Specs::ButtonOf(march))]);
}

void DefaultTileSpec::ProcessMarchButtonClick(const Ref<MarchQueueEntry>& march) const {
    switch (Specs::ButtonOf(*march)) {
        case Specs::Button::SpeedUp: return ShowSpeedUpView(march);
        case Specs::Button::Return: return ReturnMarch(*march);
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
    const auto recall = [marches, locationId, uuid] {
        const Ref<MarchQueueEntry> troop = uuid.empty()
                                               ? marches->GetMyMarchQueneEntry(locationId, EnumMarchState::StateOccupy)
                                               : Ref<MarchQueueEntry>(marches->GetMarchByUuid(uuid));
        if (troop && Specs::Stays(*troop)) marches->MarchRetreat(troop->Uuid);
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
    const bool stays = Specs::Stays(march);
    if (march.GetMassMarchState() != EnumMassMarchStage::None) return stays ? Hide::HeroHead : Hide::None;
    if (stays) return Hide::HeroHead | Hide::ProgressBar;
    return march.MarchMethod == EnumMarchMethodType::MethodScout ? Hide::HeroHead : Hide::None;
}

int32_t DefaultTileSpec::GetMarchIndicatorFragments(March march) const {
    using Fragment = EnumMarchIndicatorFragment;
    return Specs::Stays(march) ? Fragment::None : Fragment::MarchLine | Fragment::MarchTroops;
}

// ---- pushes ----

int32_t DefaultTileSpec::GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const {
    using Specs::Catchup, Specs::Stage;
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
    const bool takesTile =
        dataSource == EnumMarchDataSource::PushMarchWin && march.MarchState == EnumMarchState::StateMarch;
    return DefaultTileSpec::GetMarchCatchupMethods(march, dataSource) |
           (takesTile ? Catchup::DstTileRefresh | Catchup::MarchStateToOccupy : Catchup::None);
}

int32_t MonsterTileSpec::GetMarchCatchupMethods(March march, EnumMarchDataSource dataSource) const {
    return DefaultTileSpec::GetMarchCatchupMethods(march, dataSource) | EnumTileCatchupMethod::DstHealthPoint |
           EnumTileCatchupMethod::DstTileRefresh;
}

void DefaultTileSpec::ShowBattleTips(March march, EnumMarchDataSource dataSource) const {
    using enum EnumMarchMethodType;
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
