/*
 * Carries the maze's troops and buffs from one battle to the next. ParseFrom fills both from the
 * server's data, and AddBuffData adds what he gains later. Before a maze battle a click on a troop
 * puts earlier losses back onto the attackers; afterwards ResetTroopData stores those attackers in
 * place of their old entries. SumOfBuffs picks the buffs that fit a hero's army, and the hero
 * queries read wounds out of the same TroopData.
 */
#include "activities/battles/maze/MazeMapRTSController.h"

#include <algorithm>

#include "activities/battles/maze/MazeMapController.h"
#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "battle/flow/CurrentBattle.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/views/RTSTroopsView.h"
#include "engine/reactive/MessageBroker.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/skills/HeroSkill.h"

namespace Maze {

Ptr<MazeMapRTSController> MazeMapRTSController::OfActivity() {
    const Ref<RTSMazeActivity> event = GetActivity<RTSMazeActivity>();
    return event ? Ptr<MazeMapRTSController>(event->MapController->Rts) : nullptr;
}

MazeMapRTSController::MazeMapRTSController() {
    MessageBroker::Receive<RTSTroopsViewMessage_ClickTroop>(
        {this, [this](const RTSTroopsViewMessage_ClickTroop&) { ResetAttackerConfigs(); }})
        .AddTo(mDisposables);
}

void MazeMapRTSController::ParseFrom(const SFSObject& data) {
    TroopData.Parse(data.GetSFSArray("troops"));
    std::vector<RTSMazeBuffItemModel> buffs;
    data.Read("buffs", buffs);
    // Without this, AddBuffData would add the new values to the old ones: a buff of 10 read twice
    // would become 20.
    BuffDatas.clear();
    for (const RTSMazeBuffItemModel& buff : buffs) AddBuffData(buff.BuffType, buff.BuffValue);
}

void MazeMapRTSController::AddBuffData(EnumMazeBuffType type, float value) {
    // Keeps one entry for each type: 5 and then 10 of the same type leave a single entry of 15.
    // The Id stays 0, as it only tells apart the offers of a chest.
    const auto known = std::ranges::find(BuffDatas, type, &RTSMazeBuffItemModel::BuffType);
    if (known == BuffDatas.end())
        BuffDatas.push_back({0, type, value});
    else
        known->BuffValue += value;
}

// ---- heroes ----

bool MazeMapRTSController::IsHeroDeath(const std::string& heroUuid) {
    const Ptr<MazeMapRTSController> maze = OfActivity();
    if (!maze) return false;
    const auto heroes = maze->TroopData.GetAllHeroTroopData();
    const auto hero = std::ranges::find(heroes, heroUuid, &RTSWoundedTroops::HeroData::HeroUuid);
    // A hero without an entry has not fought here yet, so he counts as alive.
    return hero != heroes.end() && hero->IsDeath();
}

std::vector<RTSWoundedTroops::HeroData> MazeMapRTSController::GetAllHeroData() const {
    constexpr float almostWhole = 0.99f;  // scratches count as whole
    const auto wounded = TroopData.GetAllHeroTroopData();
    std::vector<RTSWoundedTroops::HeroData> all;
    const auto heroes = OwnHeroes().GetHeroListByGroup(HeroGroup::All, /*includeExperience=*/false);
    for (const Ref<HeroCardInfo>& hero : heroes.Items()) {
        const auto known = std::ranges::find(wounded, hero->UUID, &RTSWoundedTroops::HeroData::HeroUuid);
        // With 0.995 left a hero is listed as 1, with 0.98 he keeps 0.98. One who has not fought
        // has no entry and is whole too.
        const bool isWhole = known == wounded.end() || known->hp > almostWhole;
        all.push_back({hero->UUID, isWhole ? 1 : known->hp});
    }
    // Stable, so that the living and the dead each keep the order of the hero list.
    std::ranges::stable_partition(all, [](const auto& hero) { return !hero.IsDeath(); });
    return all;
}

int32_t MazeMapRTSController::GetHeroMaxPowerAVGLevel() {
    constexpr int32_t heroCount = 8;
    HeroCards heroes = OwnHeroes().GetAllHero();
    std::ranges::stable_sort(heroes, std::greater(), &HeroCardInfo::Power);
    int32_t levels = 0;
    // Five heroes of level 16 give 80 / 8 = 10. The division drops the remainder.
    for (int32_t i = 0; i < std::min<int32_t>(heroCount, std::ssize(heroes)); ++i) levels += heroes[i]->Level();
    // Heroes that he lacks count as level 0, so that he meets weaker enemies.
    return levels / heroCount;
}

// ---- battles ----

namespace {

// Types come in pairs, health and attack: one for each army, and the last for all.
bool IsOfAttack(EnumMazeBuffType type) { return static_cast<size_t>(type) % 2 == 1; }
bool Strengthens(EnumMazeBuffType type, ArmyType army) {
    constexpr ArmyType armies[] = {ArmyType::ARM_INFANTRY, ArmyType::ARM_CAVALRY, ArmyType::ARM_ARCHER,
                                   ArmyType::ARM_BATTERING};
    // Type 3 is an attack buff of pair 1, the cavalry; type 9 gives pair 4, just past the armies,
    // and fits all of them. Higher types fit none. The order of the armies must follow the enum.
    const size_t pair = static_cast<size_t>(type) / 2;
    return pair == std::size(armies) || (pair < std::size(armies) && armies[pair] == army);
}

}  // namespace

float MazeMapRTSController::SumOfBuffs(const HeroCardInfo& hero, bool ofAttack) const {
    // The army is known only through the skill, so without one not even the buffs for all armies
    // count.
    if (!hero.Skill) return 0;
    const ArmyType army = hero.Skill->GetHeroRTSTroopType();
    float sum = 0;
    for (const RTSMazeBuffItemModel& buff : BuffDatas)
        if (IsOfAttack(buff.BuffType) == ofAttack && Strengthens(buff.BuffType, army)) sum += buff.BuffValue;
    return sum;
}

// Troops that fought here before keep their losses.
void MazeMapRTSController::ResetAttackerConfigs() {
    // The click message is handled without a look at its content, so the mode is checked here:
    // attackers of other battles keep their troops.
    if (CurrentBattle::GameType() != EnumRTSGameType::RTS_Maze_Battle) return;
    for (const Ref<RTSUnitClusterConfig>& troop : Attackers())
        for (const Ref<RTSUnitClusterConfig>& known : TroopData.TroopConfigs)
            if (known->CfgHeroUid == troop->CfgHeroUid) troop->TroopsData = known->TroopsData;
}

void MazeMapRTSController::ResetTroopData() {
    for (const Ref<RTSUnitClusterConfig>& troop : Attackers()) {
        // The old entry goes first, so that a hero is not stored twice. Heroes who sat this battle
        // out keep theirs.
        std::erase_if(TroopData.TroopConfigs,
                      [&](const auto& known) { return known->CfgHeroUid == troop->CfgHeroUid; });
        TroopData.TroopConfigs.push_back(troop);
    }
}

SFSObject MazeMapRTSController::CreateAttackerConfigData(bool isWin) {
    SFSObject data;
    // The same key that ParseFrom reads the troops from.
    data.PutSFSArray("troops", WriteAttackers(isWin));
    return data;
}

}  // namespace Maze
