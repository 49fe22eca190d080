#include "battle/views/RTSTroopsLineup.h"

#include <algorithm>

#include "activities/battles/maze/MazeMapRTSController.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "battle/campaign/RTSZone.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/RTSStrikeBack.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "city/buildings/BuildingDataProvider.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/skills/HeroSkill.h"

namespace {

bool IsLentNow(const std::string& uuid) {
    return RTSStrikeBack::GetHeroCardInfoHelp(uuid, /*needInHelpTime=*/true) != nullptr;
}

// Replaces them only if some are stored.
template <class Predicate>
void LoadUuids(const std::string& key, std::vector<std::string>& uuids, const Predicate& canJoin) {
    const std::string record = UserDefaultSecured::GetStringForKey(key);
    if (record.empty()) return;
    uuids.clear();
    for (std::string_view uuid : Split(record, ':'))
        if (canJoin(std::string(uuid))) uuids.emplace_back(uuid);
}

void SaveUuids(const std::string& key, const std::vector<std::string>& uuids, size_t maxCount) {
    std::string record;
    for (size_t i = 0; i < std::min(uuids.size(), maxCount); ++i) record += (i > 0 ? ":" : "") + uuids[i];
    UserDefaultSecured::SetStringForKey(key, record);
}

// Empty for a place that nobody takes.
std::string UuidAt(const std::vector<std::string>& uuids, int32_t place) {
    const auto index = static_cast<size_t>(place);
    return index < uuids.size() ? uuids[index] : "";
}

}  // namespace

int32_t RTSTroopsLineup::UnlockedSlots() { return City().GetRTSUnlockSlot(); }

size_t RTSTroopsLineup::OwnSlots() const {
    return static_cast<size_t>(std::max(IsJoint() ? UnlockedSlots() - JOINTHELP_NUM : UnlockedSlots(), 0));
}

// ---- what is kept ----

// "rts_climb_tower" stands for all battles but strike-backs. Under another name, players would lose their line-ups.
std::string RTSTroopsLineup::KeyOf(const char* record) const {
    return Me().Uid + record + (IsJoint() ? "RTS_JOINT_ATTACK" : "rts_climb_tower");
}

void RTSTroopsLineup::Load() {
    LoadUuids(KeyOf("HeroFormation"), Own, [this](const std::string& uuid) { return CanFight(uuid); });
    if (IsJoint()) LoadUuids(Me().Uid + "HelpHeroFormation", Help, IsLentNow);
    CrazyRobotID = UserDefaultSecured::GetStringForKey(KeyOf("RobotFormation"));
}

void RTSTroopsLineup::RemoveGone() {
    std::erase_if(Own, [this](const std::string& uuid) { return !CanFight(uuid); });
    std::erase_if(Help, [](const std::string& uuid) { return !IsLentNow(uuid); });
}

bool RTSTroopsLineup::CanFight(const std::string& uuid) const {
    Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid);
    if (!hero || (mMode == EnumRTSGameType::RTS_Maze_Battle && Maze::MazeMapRTSController::IsHeroDeath(uuid)))
        return false;
    const Ptr<LimitHeroCardInfo> trial = Cast<LimitHeroCardInfo>(hero);
    return !trial || trial->CanUse();
}

void RTSTroopsLineup::Save() const {
    SaveUuids(KeyOf("HeroFormation"), Own, static_cast<size_t>(UnlockedSlots()));
    if (IsJoint()) SaveUuids(Me().Uid + "HelpHeroFormation", Help, Help.size());
    UserDefaultSecured::SetStringForKey(KeyOf("RobotFormation"), CrazyRobotID);
    UserDefaultSecured::Flush();
}

// ---- a proposal ----

// Heroes who have skills for battles, filled up with others to the count.
std::vector<std::string> RTSTroopsLineup::AutoSelectHeroHasRTSSkills(int32_t count) {
    HeroCards heroes, others;
    for (const Ref<HeroCardInfo>& hero : OwnHeroes().GetIdleHeroList())
        (hero->Skill && !hero->Skill->GetRTSSkill().empty() ? heroes : others).push_back(hero);
    SortBy(others, HeroSortHelper::SortByUseOderHero0);
    for (const Ref<HeroCardInfo>& hero : others)
        if (static_cast<int32_t>(heroes.size()) < count) heroes.push_back(hero);
    SortBy(heroes, HeroSortHelper::SortByUseOderHeroRTS);
    std::vector<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : heroes) uuids.push_back(hero->UUID);
    return uuids;
}

// For a strike-back: of his own only heroes whom it strengthens.
void RTSTroopsLineup::AutoSelectHero() {
    if (!Own.empty() || !Help.empty()) return;
    for (const std::string& uuid : AutoSelectHeroHasRTSSkills(UnlockedSlots())) {
        if (Own.size() >= OwnSlots()) break;
        if (CanFight(uuid) && (!IsJoint() || RTSStrikeBack::IsUpHero(OwnHeroes().GetHeroByUUID(uuid)->Id)))
            Own.push_back(uuid);
    }
    if (IsJoint()) AddLentHeroes();
}

// First those whom the strike-back strengthens.
void RTSTroopsLineup::AddLentHeroes() {
    HeroCards lent = RTSStrikeBack::GetAllHeroHelp();
    std::ranges::stable_partition(lent,
                                  [](const Ref<HeroCardInfo>& hero) { return RTSStrikeBack::IsUpHero(hero->Id); });
    for (const Ref<HeroCardInfo>& hero : lent)
        if (Help.size() < JOINTHELP_NUM) Help.push_back(hero->UUID);
}

// The first robot that has learned a skill; at its highest level it needs none.
void RTSTroopsLineup::GenerateCrazyRobotData() {
    if (!CrazyRobotID.empty()) return;
    const RefList<CrazyRobot::CrazyRobotModel> robots = CrazyRobot::GetAllRobot();
    const auto ready =
        std::ranges::find_if(robots, [](const auto& robot) { return !robot->Rs.empty() || robot->IsMaxLv(); });
    if (ready != robots.end()) CrazyRobotID = (*ready)->I;
}

// ---- who they are ----

HeroCards RTSTroopsLineup::ChosenHeroes() const {
    HeroCards heroes;
    for (const std::string& uuid : Own)
        if (Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid)) heroes.push_back(hero);
    return heroes;
}

HeroCards RTSTroopsLineup::HelpHeroes() const {
    HeroCards heroes;
    for (const std::string& uuid : Help)
        if (Ptr<HeroCardInfo> hero = RTSStrikeBack::GetHeroCardInfoHelp(uuid, /*needInHelpTime=*/true))
            heroes.push_back(hero);
    return heroes;
}

std::vector<RTSTroopsCellModel> RTSTroopsLineup::GetCells() const {
    std::vector<RTSTroopsCellModel> cells;
    bool hasFinger = false;
    for (int32_t row = 0; row < RTSHERO_NUM; ++row) {
        RTSTroopsCellModel& cell = cells.emplace_back(CellAt(row));
        if (!hasFinger) hasFinger = PointFinger(cell, row);
    }
    return cells;
}

RTSTroopsCellModel RTSTroopsLineup::CellAt(int32_t row) const {
    const int32_t slots = UnlockedSlots(), firstLent = slots - JOINTHELP_NUM;
    RTSTroopsCellModel cell;
    cell.IsHelpCell = IsJoint() && row < slots && row >= firstLent;
    if (cell.IsHelpCell) {
        cell.HeroInfo = RTSStrikeBack::GetHeroCardInfoHelp(UuidAt(Help, row - firstLent), /*needInHelpTime=*/true);
        return cell;
    }
    if (!IsJoint() || row < slots) cell.HeroInfo = OwnHeroes().GetHeroByUUID(UuidAt(Own, row));
    // In most battles, a hero whose place has been locked again is still shown there, but won't fight.
    cell.IsLockCell = row >= slots && (IsJoint() || UuidAt(Own, row).empty());
    return cell;
}

// The finger points at an empty place if he has a hero for it and has never put one there. Once he has come so far
// in the campaign that he can get new levels, he needs no finger.
bool RTSTroopsLineup::PointFinger(RTSTroopsCellModel& cell, int32_t row) {
    if (cell.IsLockCell || cell.IsHelpCell || cell.HeroInfo) return false;
    cell.SaveKey = Format("RTSTroopsCell_{0}_{1}", row + 1, Me().Uid);
    Ptr<RTSZoneProvider> zone = RTSZone::Provider();
    cell.ShowFinger = row < OwnHeroes().GetHeroCount() && !UserDefaultSecured::GetBoolForKey(cell.SaveKey) &&
                      !(zone && zone->IsRefreshLevel.Value());
    return cell.ShowFinger;
}

void RTSTroopsLineup::SetAttackers() const {
    const Ref<RTSBattleLayer> battle = RTSBattleLayer::Find();
    HeroCards heroes = ChosenHeroes();
    // In a strike-back, one hero of his own always fights. Our table always leaves him a place.
    const size_t ownCount = std::min(heroes.size(), IsJoint() ? std::max<size_t>(OwnSlots(), 1) : OwnSlots());
    heroes.resize(ownCount);
    if (IsJoint()) std::ranges::copy(HelpHeroes(), std::back_inserter(heroes));
    heroes.resize(std::min(heroes.size(), static_cast<size_t>(UnlockedSlots())));
    battle->BattleMapArrangement->SetAttackers(heroes);
    RefList<RTSUnitClusterConfig>& groups = battle->UnitConfigs->AttackerConfigs;
    // Lent heroes have no records of their soldiers, who always come unhurt.
    for (size_t i = ownCount; i < groups.size(); ++i) groups[i]->TroopsData.SoldierDatas.clear();
    battle->PreparationData().CrazyrobotID = CrazyRobotID;
}
