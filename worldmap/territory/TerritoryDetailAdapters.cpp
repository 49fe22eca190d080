/*
 * Supplies the detail page of an alliance's building with its texts, its 3D model and its button
 * for withdrawal. The base adapter holds what a fortress, a mine and a super weapon share, and
 * each subclass fills in the lines that suit its building. Most of the lines depend on the state
 * of the building's area, and an empty line or text stands for nothing to show. A withdrawal runs
 * from AskToWithdraw through AskAgain to Withdraw, and only the last step sends the command.
 */
#include "worldmap/territory/TerritoryDetailAdapters.h"

#include "alliance/core/AllianceCommon.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/territory/TerritoryTileSpecs.h"
#include "worldmap/territory/WorldMapTerritoryController.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

namespace {
namespace Details {

using enum EnumAreaState;

ModelImage::Model ModelOf(const TileAsset& asset) {
    return asset ? ModelImage::Model{asset->Locator, asset->AssetName} : ModelImage::Model{};
}

// An end that has passed already would give a negative number of seconds; it is shown as zero.
std::string Time(int32_t seconds) { return TimeSpec::SecondsToTimeString(std::max(seconds, 0)); }
// The tables write "" where there is no text, so an empty key must not be looked up. The key
// itself may not be null, as its first character is read.
std::string Text(const char* key) { return *key ? Lang::GetString(key) : ""; }
// The caption of a text such as "Defence{0}", whose value stands in a label of its own.
std::string Caption(const char* key) { return *key ? Lang::GetString(key, "") : ""; }

// Keys of texts, from Astate_None on. Empty: there is none.
struct AreaWords {
    const char *time, *troops, *tips;
    AllianceWeaponAreaDetailViewAdapter::TipType invitation{};  // on the free places of its garrison
};
using Tip = AllianceWeaponAreaDetailViewAdapter::TipType;
// A row is found by its state, so the order must follow the enum's. A state added in the middle of
// the enum needs its row at the same place, or the later states show each other's words.
constexpr AreaWords areaWords[] = {{"", "", "", Tip::None},
                                   {"115305", "115317", "115322", Tip::ToBuild},  // "Under construction"
                                   {"", "115317", "115322", Tip::ToBuild},  // "Builders{0}", "Members' troops build..."
                                   {"", "115320", "115326", Tip::ToGuard},  // "Garrison{0}", "The garrison guards..."
                                   {"", "115320", "115327", Tip::ToGuard},  // "Garrison{0}", "No member guards..."
                                   {"", "115318", "115324", Tip::ToFix},    // "Repair crew{0}", "The walls are..."
                                   {"115310", "115318", "115323", Tip::ToFix},  // "Under repair", "The garrison..."
                                   {"", "115319", "115325", Tip::None}};        // "Attackers{0}", "Enemies are..."

const AreaWords& WordsFor(EnumAreaState state) { return RowOfState(areaWords, state); }

std::string SiegeText(const AllianceBuildingTileModel& building) {
    return Lang::GetString(building.IsAlliance() ? "115311" : "115347");  // "Siege", "Being torn down"
}

}  // namespace Details
}  // namespace

// ---- all three ----

bool AllianceBuildingDetailAdapter::IsInSelfServer() { return User().IsInSelfServer(); }
std::string AllianceBuildingDetailAdapter::GetStatText() const { return AreaStateTexts::StateOf(*mBuilding); }
// "Tear down"
std::string AllianceBuildingDetailAdapter::GetButtonLabelText() const { return Lang::GetString("115343"); }

std::string AllianceBuildingDetailAdapter::DefenceText() const {
    return State() == EnumAreaState::Astate_None ? "" : Format("{0}/{1}", Area().LiveDefence(), Area().MaxDef);
}

std::string AllianceBuildingDetailAdapter::SoldiersText() const {
    // In this state the number stands alone, without a limit: 1200 reads "1200" here, but
    // "1200/5000" in the others.
    return State() == EnumAreaState::Astate_Destroy ? std::to_string(Area().AlreadySoldier)
                                                    : Format("{0}/{1}", Area().AlreadySoldier, Area().MaxSoldier);
}

Callback<> AllianceBuildingDetailAdapter::GetWithDrawBtnCallback() {
    // Buildings of other alliances get no callback, as only the player's own can be withdrawn.
    if (!mBuilding->IsAlliance()) return nullptr;
    return {this, &AllianceBuildingDetailAdapter::AskToWithdraw};
}

// The questions keep the adapter alive, even if the page closes.
void AllianceBuildingDetailAdapter::AskToWithdraw() {
    const Withdrawal withdrawal = GetWithdrawal();
    // The rank is checked before anything is asked. Where Rank_4 is the lowest, a member below it
    // gets the toast, while Rank_4 itself passes.
    if (AllianceRankType{Alliances::Mine().Rank} < withdrawal.LowestRank) return ToastOf(withdrawal.RankTooLow);
    UIManager::CreateConfirmAlert(withdrawal.Question, [self = Ref(this)] { self->AskAgain(); });
}

void AllianceBuildingDetailAdapter::AskAgain() {
    // The check runs after the first answer, and the withdrawal is put together anew, so that the
    // second question rests on the values of this moment. If the check fails, it tells the player
    // why itself.
    if (CheckBeforeSecondQuestion())
        UIManager::CreateConfirmAlert(GetWithdrawal().SecondQuestion, [self = Ref(this)] { self->Withdraw(); });
}

void AllianceBuildingDetailAdapter::Withdraw() {
    UIManager::BackToUIMain();  // first: it ends all waiting
    WorldMapTerritoryController::SendCancelCommand(*mBuilding);
}

// ---- a fortress ----

ModelImage::Model AllianceAreaDetailAdapter::Get3DModel() const {
    return Details::ModelOf(WorldMapRenderCacheManager::GetAllianceAreaBodyRenderAssetInfo(mArea->Level));
}

// "Defence{0}"
auto AllianceAreaDetailAdapter::GetDefLine() const -> Line { return {Details::Caption("115345"), DefenceText()}; }

auto AllianceAreaDetailAdapter::GetTimeLine() const -> Line {
    if (!Area().IsUnderWay()) return {};
    // The table has no caption of the time for this state, because the words depend on whose
    // building it is; SiegeText chooses them.
    const bool isUnderSiege = State() == EnumAreaState::Astate_Destroy;
    return {isUnderSiege ? Details::SiegeText(*mArea) : Lang::GetString(Details::WordsFor(State()).time) + ":",
            Details::Time(Area().SecondsLeft())};
}

auto AllianceAreaDetailAdapter::GetTroopLines() const -> std::vector<Line> {
    const AllianceAreaDetailModelArea& detail = mArea->AreaDetail();
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    // The number of the fortress's own guards is shown only while the player looks at his current
    // battlefield; elsewhere the line says that it is unknown.
    const bool isSeen = mArea->ParentSystem.NavigateController().IsLookAtCurrentBattleField();
    std::vector<Line> lines{
        {Details::Caption(Details::WordsFor(State()).troops), SoldiersText()},
        {Lang::GetString("territory_defense_npc"),
         isSeen ? Format("{0}/{1}", detail.AlreadyNpcSoldier, detail.MaxNpcSoldier) : Lang::GetString("tips_unknow")}};
    // Both times here are moments in seconds, so the present is subtracted. A full guard has
    // nothing to recover and gets no line.
    if (detail.AlreadyNpcSoldier < detail.MaxNpcSoldier)
        lines.push_back({Lang::GetString("territory_npc_recover_time"), Details::Time(detail.NpcRecoverTime - now)});
    // With an end at 1000, the time 940 shows 60 seconds and 1000 shows zero; from 1001 on the
    // line is gone.
    if (detail.ProtectTime >= now)
        lines.push_back({Lang::GetString("territory_protect_label"),
                         Lang::GetString("challenge_attack_time", Details::Time(detail.ProtectTime - now))});
    return lines;
}

std::string AllianceAreaDetailAdapter::GetTipsLableText() const {
    return Details::Text(Details::WordsFor(State()).tips);
}

auto AllianceAreaDetailAdapter::GetMarchTipText() const -> TipType {
    // A full garrison comes before the state's own invitation, since nobody else can join it.
    return Area().AlreadySoldier >= Area().MaxSoldier ? TipType::MaxSoldier : Details::WordsFor(State()).invitation;
}

Callback<> AllianceAreaDetailAdapter::GetHelpBtnCallback() const {
    return [] { GameHelpSpec::ShowHelpTips(Lang::GetString("territory_defense_tips")); };
}

std::string AllianceAreaDetailAdapter::GetButtonLabelText() const {
    return Lang::GetString(mArea->AreaDetail().RecycleSupplies < 1 ? "115343" : "161131");  // "Tear down", "Recycle"
}

auto AllianceAreaDetailAdapter::GetWithdrawal() const -> Withdrawal {
    const std::string name = mArea->BuildingName();
    // In order: the lowest rank that may do it, the toast for those below, and the two questions.
    // The toast is given as a key, while the questions are translated already.
    return {AllianceRankType::Rank_5, "115492",  // "Only the leader can withdraw the fortress."
            Lang::GetString("allianceArea_restore_desc", mArea->AreaDetail().RecycleSupplies, name),
            Lang::GetString("115490", name)};  // "The ground around the {0} will be free for..."
}

bool AllianceAreaDetailAdapter::CheckBeforeSecondQuestion() const {
    // Having just as many supplies as the withdrawal takes is enough.
    if (Alliances::Mine().Suppily >= mArea->AreaDetail().RecycleSupplies) return true;
    ToastOf("11533");  // "Your alliance doesn't have enough supplies..."
    return false;
}

// ---- a mine ----

ModelImage::Model AllianceAreaMineDetailAdapter::Get3DModel() const {
    return Details::ModelOf(WorldMapRenderCacheManager::GetAllianceAreaMineBodyRenderAssetInfo(mMine->ResourceType));
}

std::string AllianceAreaMineDetailAdapter::GetStatText() const {
    return IsInSelfServer() ? AllianceBuildingDetailAdapter::GetStatText() : "";
}

auto AllianceAreaMineDetailAdapter::GetDefLine() const -> Line {
    // The same line serves two purposes: while the mine is being built it shows the defence, later
    // what is left to gather.
    if (Area().IsBeingBuilt()) return {Details::Caption("115345"), DefenceText()};  // "Defence{0}"
    return {Details::Caption("115382"),                                             // "Resources left{0}"
            State() == EnumAreaState::Astate_None ? "" : Format("{0:N0}", Area().LiveQuantity())};
}

Ref<ResourceTileDetailModel> AllianceAreaMineDetailAdapter::PlayersGathering() const {
    // Only a march of the player that occupies this very tile counts. Callers must expect null,
    // which they show as zero.
    const Ref<MarchQueueEntry> march =
        mMine->ParentSystem.MarchController().GetMyMarchQueneEntry(mMine->LocationId, EnumMarchState::StateOccupy);
    return march ? march->ResTileModelComponent : nullptr;
}

auto AllianceAreaMineDetailAdapter::GetTimeLine() const -> Line {
    constexpr double secondsPerHour = TimeHelper::ONE_HOUR;
    if (State() == EnumAreaState::Astate_Building)
        return {Lang::GetString("115305") + ":", Details::Time(Area().SecondsLeft())};  // "Under construction"
    if (State() != EnumAreaState::Astate_Destroy) return {};
    const Ref<ResourceTileDetailModel> gathering = PlayersGathering();
    // Speeds are per second, and DigSpeed includes the basic one. With 0.5 and 0.6 the basic speed
    // is 1800 an hour and the bonus 2160 - 1800 = 360, written "1,800 + 360/h". A bonus below 1
    // after rounding is left out.
    const int32_t basic = gathering ? Round32(gathering->SpdBasic * secondsPerHour) : 0,
                  bonus = gathering ? Round32(gathering->DigSpeed * secondsPerHour) - basic : 0;
    return {Lang::GetString("GatheringSpeed"),
            bonus < 1 ? Format("{0:N0}", basic) : Format("{0:N0} + {1:N0}/h", basic, bonus)};
}

auto AllianceAreaMineDetailAdapter::GetTroopLines() const -> std::vector<Line> {
    // "Builders{0}"
    if (State() == EnumAreaState::Astate_Building) return {{Details::Caption("115317"), SoldiersText()}};
    // For a mine this state brings up the player's gathering and not a siege, both here and in
    // GetTimeLine.
    if (State() != EnumAreaState::Astate_Destroy) return {};
    const Ref<ResourceTileDetailModel> gathering = PlayersGathering();
    return {{Details::Caption("108868"),
             Format("{0:N0}", gathering ? GatheredSoFar(*gathering) : 0)}};  // "You have gathered{0}"
}

std::string AllianceAreaMineDetailAdapter::GetTipsLableText() const {
    // On another server the page gives neither advice nor, in GetStatText, a state.
    if (!IsInSelfServer()) return "";
    switch (State()) {
        case EnumAreaState::Astate_Building: return Lang::GetString("115321");  // "Members' troops build the mine..."
        case EnumAreaState::Astate_BeforeBuild:
            return Lang::GetString("115479", Lang::GetString(Lang::Fortress));  // "Send troops to build the..."
        case EnumAreaState::Astate_UnGarrison:
        case EnumAreaState::Astate_Damaged:
        case EnumAreaState::Astate_Destroy: return Lang::GetString("115481");  // "Every member can gather here..."
        default: return "";
    }
}

// Once it is built, the page lists a free place only while nobody gathers.
int32_t AllianceAreaMineDetailAdapter::GetMaxPlayerCount() const {
    return Area().IsBeingBuilt() ? AllianceBuildingDetailAdapter::GetMaxPlayerCount() : 1;
}

bool AllianceAreaMineDetailAdapter::CanDismiss() const {
    // Troops can be dismissed only during the construction, and then by the base adapter's rule.
    return Area().IsBeingBuilt() && AllianceBuildingDetailAdapter::CanDismiss();
}

auto AllianceAreaMineDetailAdapter::GetWithdrawal() const -> Withdrawal {
    const std::string name = mMine->BuildingName();
    // "Only the two highest ranks can...", "Withdraw the {0}? What it still...", "The {0} disappears from the map..."
    return {AllianceRankType::Rank_4, "115286", Lang::GetString("115344", name), Lang::GetString("115355", name)};
}

// ---- a super weapon ----

ModelImage::Model AllianceWeaponDetailAdapter::Get3DModel() const {
    return Details::ModelOf(WorldMapRenderCacheManager::GetAllianceWeaponBodyRenderAssetInfo());
}

EnumTextStyleColorOverride AllianceWeaponDetailAdapter::GetStatTextStyleEnum() const { return WarnIf(IsUnderSiege()); }

auto AllianceWeaponDetailAdapter::GetDefLine() const -> Line {
    // Unlike a fortress, a weapon shows its defence only during a siege.
    return IsUnderSiege() ? Line{Details::Caption("115345"), DefenceText()} : Line{};  // "Defence{0}"
}

auto AllianceWeaponDetailAdapter::GetTimeLine() const -> Line {
    // During a siege the countdown is that of the siege. Otherwise it runs to EndTime, the moment
    // until which the weapon lasts, and stays at zero once that has passed.
    if (IsUnderSiege()) return {Details::SiegeText(*mWeapon), Details::Time(Area().SecondsLeft())};
    return {Lang::GetString("alliance_wepaon_info_time_label"),
            Details::Time(mWeapon->EndTime - TimeHelper::GetWorldTimestampInSec())};
}

auto AllianceWeaponDetailAdapter::GetTroopLines() const -> std::vector<Line> {
    // The same number of soldiers counts attackers during a siege and the garrison otherwise, so
    // the caption has to change with it.
    return {{Details::Caption(IsUnderSiege() ? "115319" : "115320"), SoldiersText()}};  // "Attackers{0}", "Garrison{0}"
}

std::string AllianceWeaponDetailAdapter::GetTipsLableText() const {
    return IsUnderSiege() && IsInSelfServer() ? Lang::GetString("161096") : "";  // "Enemies are..."
}

auto AllianceWeaponDetailAdapter::GetWithdrawal() const -> Withdrawal {
    const std::string name = Lang::GetString(Lang::SuperWeapon);
    // "Only the two highest ranks can do this.", "Withdraw the {0}? Its effects end at once."
    return {AllianceRankType::Rank_4, "115286", Lang::GetString("alliance_weapon_cancel_1", name),
            Lang::GetString("alliance_weapon_cancel_2", name)};  // "The {0} can't be brought back..."
}
