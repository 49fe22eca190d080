/*
 * Turns server data into the models of the adventure and gives the texts the screens show for
 * them. Each ParseFrom copies the fields and then derives what isn't sent as such, such as who
 * leads the team or whether a cell is occupied. A cell's state isn't simply stored: it is worked
 * out from the world clock on each call, so the same model can give a different answer a second
 * later without new data. The task models sort themselves and supply the status and texts of their
 * reward rows.
 */
#include "activities/games/toyadventure/ToyAdventureModels.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

namespace ToyAdventure {

// Floor 3, Seq 2 gives "3-2 " and then the name. Name is a key for the language table, not the
// text itself.
std::string CellTitle(const Toy_Adventure_MapConfigLine& cell) {
    return Format("{0}-{1} {2}", cell.Floor, cell.Seq, Lang::GetString(std::string(cell.Name)));
}

std::string SoliderTypeName(EnumToyAdventureSoliderType type) {
    // A kind is the place of its row, from 0; the Ids begin at 1.
    const auto row = Toy_Adventure_ArmyConfig::LineAt(static_cast<int32_t>(type));
    // An index without a row gives an empty text, so the caller needs no check of its own.
    return row ? Lang::GetString(std::string(row->Name)) : "";
}

std::string GetQualityName(int32_t quality) {
    switch (quality) {
        case 2: return Lang::GetString("toyadventure32");           // "Good"
        case 3: return Lang::GetString("toyadventure33");           // "Rare"
        case 4: return Lang::GetString("toyadventure34");           // "Epic"
        case 5: return Lang::GetString("toyadventure35");           // "Mythic"
        // Quality 1 lands here, and so does any number outside 2 to 5, negative ones included.
        default: return Lang::GetString("toyadventure_quality_1");  // "Common"
    }
}

std::string GetRandomEventName(EnumRandomAction type, const std::string& para) {
    const char* text = nullptr;
    switch (type) {
        case EnumRandomAction::CURE_ALL_ARMY: text = "toyadventure66"; break;  // "A doctor came by: all of your..."
        case EnumRandomAction::ADD_ARMY: text = "toyadventure67"; break;       // "{0:N0} toy soldiers have joined you."
        case EnumRandomAction::ADD_ENERGY: text = "toyadventure68"; break;     // "You found {0:N0} energy."
        case EnumRandomAction::ADD_SCORE_COUNT: text = "toyadventure69"; break;  // "You found one more free scouting."
        case EnumRandomAction::ADD_ENERGY_PRODUCE_SPEED: text = "toyadventure70"; break;  // "Your cells bring {0}%..."
        case EnumRandomAction::ADD_METAL_LEVEL: text = "toyadventure71"; break;           // "Your stage's level has..."
        case EnumRandomAction::ADD_MAX_GRID_COUNT: text = "toyadventure72"; break;  // "For {0} h you can hold one..."
        case EnumRandomAction::ADD_CURE_SPEED: text = "toyadventure74"; break;      // "Your wounded heal {0}% faster."
        // NONE and kinds this switch doesn't know give an empty text.
        default: return "";
    }
    return Lang::GetString(text, para);
}

// ---- the team ----

void ToyAdventureTeamMember::ParseFrom(const SFSObject& data) {
    data.Read("uid", Uid).Read("name", Name).Read("pic", Pic).Read("pic_ver", Pic_ver).Read("mv", HqLv);
}

void ToyAdventureTeam::ParseFrom(const SFSObject& data) {
    data.Read("uid", TeamUid).Read("l", Members);
    // The test for an empty id comes first, so that having no team can't count as leading one.
    IsMyTeam = !TeamUid.empty() && TeamUid == Me().Uid;
    // The leader isn't marked in the data read here; he is the member whose Uid equals that of the
    // team. Both must have been read before this loop.
    for (const Ref<ToyAdventureTeamMember>& member : Members) member->IsLeader = member->Uid == TeamUid;
}

// ---- the map ----

void ToyAdventureMonsterModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("t", SoliderType).Take("n", SoliderNum).Take("blood", Blood).Take("name", Name);
    data.Take("oc", OccupiedTime).Take("ac", GiveUpTime).Take("rt", RecoverTime);
    // Without "im" the owner stays as it was, which is None for a new model. True means the cell
    // is his own, false that an ally holds it.
    if (data.ContainsKey("im"))
        Owner = data.EnsureGetBool("im") ? EnumToyAdventureMonsterCellOwner::Self
                                         : EnumToyAdventureMonsterCellOwner::Alliance;
    // Any owner makes the resting state Occupied. The phases with an end aren't stored here;
    // GetState lays them over this value.
    if (Owner != EnumToyAdventureMonsterCellOwner::None) State = EnumToyAdventureMonsterCellState::Occupied;
}

// The first end that still lies ahead wins, so recovering comes before being occupied, and that
// before being given up. At time 1000 with OccupiedTime 1060 and the other two at 0, the cell is
// UnderOccupation for 60 seconds. At 1060 exactly the phase is over, and the stored State shows
// again.
EnumToyAdventureMonsterCellState ToyAdventureMonsterModel::GetState() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    if (now < RecoverTime) return EnumToyAdventureMonsterCellState::Attacking;
    if (now < OccupiedTime) return EnumToyAdventureMonsterCellState::UnderOccupation;
    if (now < GiveUpTime) return EnumToyAdventureMonsterCellState::GivingUp;
    return State;
}

bool ToyAdventureMonsterModel::IsHeld() const {
    // Relies on the order of the enum: UnderOccupation, Occupied and GivingUp must stay its last
    // three values. Attacking comes before them, so a recovering cell isn't held.
    return GetState() >= EnumToyAdventureMonsterCellState::UnderOccupation;
}

// Must name the same time that GetState compared for each phase, or a countdown would end at the
// wrong moment.
int32_t ToyAdventureMonsterModel::PhaseEnd() const {
    switch (GetState()) {
        case EnumToyAdventureMonsterCellState::Attacking: return RecoverTime;
        case EnumToyAdventureMonsterCellState::UnderOccupation: return OccupiedTime;
        case EnumToyAdventureMonsterCellState::GivingUp: return GiveUpTime;
        default: return 0;
    }
}

// ---- reports ----

void ToyAdventureBattleReportModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("ml", Level);
    data.TakeSeconds("create_time", CreateTime);
    if (const SFSObject monster = data.GetSFSObject("m"))
        monster.Take("t", MonsterType).Take("n", MonsterRemain).Take("blood", MonsterBlood);
    // Entries without an id are skipped, and a repeated id overwrites the value before it.
    for (const SFSObject& buff : data.GetSFSArray("buff").Objects())
        if (buff.ContainsKey("id")) Buff[buff.EnsureGetInt("id")] = buff.EnsureGetInt("v");
    for (const SFSObject& army : data.GetSFSArray("army").Objects())
        if (army.ContainsKey("t")) {
            // Both maps are filled under the same type, so a type found in one is found in the
            // other.
            SoliderSurvival[army.EnsureGetInt("t")] = army.EnsureGetInt("n");
            SoliderWounded[army.EnsureGetInt("t")] = army.EnsureGetInt("hn");
        }
}

// ---- tasks ----

void ToyAdventureTaskModel::ParseFrom(const SFSObject& data) {
    data.Read("id", TaskId).Read("n", LangId).Read("a", Target).Read("p", Param).Read("c", Progress);
    data.Read("t", TaskType).Read("r", Received);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("t_rwd"));
}

std::string ToyAdventureTaskModel::AdapterTips() const { return Lang::GetString(LangId, Target, Param); }
std::string ToyAdventureTaskModel::AdapterProgressValue() const { return Format("{0}/{1}", Progress, Target); }
std::string ToyAdventureTaskModel::AdapterButtonName() const {
    return Lang::GetString(Received ? "L00005" : "163189");  // "Claimed", "Claim"
}

EnumActivityRewardItemStatusType ToyAdventureTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // Received is tested first, because a claimed task has usually reached its target too and
    // would otherwise look claimable. Unclaimed, 4 of 5 gives DisableType and 5 of 5 gives
    // GetType, which agrees with CanReceive.
    if (Received) return HasGetType;
    return Progress < Target ? DisableType : GetType;
}

void ToyAdventureTaskViewModel::ParseFrom(const SFSObject& data) {
    data.Read("c_lv", CurLv).Take("t_a", Tasks);
    StageRwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("q_rwd"));
    // False sorts before true, so the claimed tasks sink to the end of the list.
    SortByKey(Tasks, [](const Ref<ToyAdventureTaskModel>& task) { return task->Received; });
}

bool ToyAdventureTaskViewModel::IsAllReceived() const {
    // An empty list counts as all received.
    return std::ranges::all_of(Tasks, [](const Ref<ToyAdventureTaskModel>& task) { return task->Received; });
}

// ---- the levels of the stage ----

// "Stage Level"
ToyAdventureStagePreviewAnalyzor::ToyAdventureStagePreviewAnalyzor() : mTitle(Lang::GetString("toyadventure15")) {}

// Builds a table of two columns: a line of headings, then one line for each configured level.
SmallMoreDetailItemDataList ToyAdventureStagePreviewAnalyzor::Analysis() const {
    SmallMoreDetailItemDataList lines{
        {.ItemName = Lang::GetString("heroLevel_name"), .ContentList = {Lang::GetString(Lang::Bonus)}}};
    for (const Toy_Adventure_BuffConfigLine& row : Toy_Adventure_BuffConfig::DataList())
        lines.push_back({.ItemName = std::to_string(row.Id), .ContentList = {Format("{0}%", row.Buff * 100)}});
    return lines;
}

}  // namespace ToyAdventure
