/*
 * Prepares the data that the battle controls show, and keeps morale growing during the fight. Both
 * Init methods sort the battle layer's own list of attackers, so the later call decides its order.
 * InitRtsSkill also copies the chosen heroes' ids into ActiveSkillHeroUidList, from which the
 * skill cards are filled. HandleBuffs sets the morale at the start and begins the timer that calls
 * GrowMorale; Clear stops it. The layer is held by reference and must outlive the controller.
 */
#include "battle/views/RTSBattleUIController.h"

#include <algorithm>
#include <map>

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/campaign/RTSZone.h"
#include "battle/combat/BattleBuffContainer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/BattleModes.h"
#include "battle/modes/RTSActivityBoss.h"
#include "battle/modes/RTSPlugProgress.h"
#include "battle/modes/RTSStrikeBack.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/types/SkillClassType.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/skills/HeroSkill.h"

namespace {

using SkillKind = SkillAddType;
using Game = EnumRTSGameType;
using Group = Ref<RTSUnitClusterConfig>;

// The sort is descending, so the highest weight comes first, and arms not named here share the
// last place.
int32_t WeightOfArm(const Group& group) {
    switch (group->ArmType) {
        case ArmyType::ARM_INFANTRY: return 4;
        case ArmyType::ARM_CAVALRY: return 3;
        case ArmyType::ARM_ARCHER: return 2;
        default: return 1;
    }
}

// Null if the hero isn't found, has no skills, or has none for these battles. Callers have to
// check it before they read the skill.
Ptr<RTSSkill> SkillOf(const Group& group) {
    Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(group->CfgHeroUid);
    return hero && hero->Skill ? hero->Skill->GetFirstRTSSkill() : nullptr;
}

// For the order of the buttons: all kinds that aren't named here come first.
int32_t WeightOfSkill(const Group& group) {
    // Groups without such a skill go to the very end, behind all the named kinds.
    Ptr<RTSSkill> skill = SkillOf(group);
    if (!skill) return 0;
    switch (skill->Type) {
        case SkillKind::Type_RTS_AddHpInterval: return 4;
        case SkillKind::Type_RTS_GlueBomb: return 3;
        case SkillKind::Type_RTS_VulcanMissile: return 2;
        case SkillKind::Type_RTS_RunningFire: return 1;
        default: return 5;
    }
}

}  // namespace

void RTSBattleUIController::InitTroop() {
    // The sort is stable, so groups of the same arm keep their order: archer A, infantry B, archer
    // C become B, A, C.
    std::ranges::stable_sort(mLayer.UnitConfigs->AttackerConfigs, std::greater(), WeightOfArm);
}

void RTSBattleUIController::InitRtsSkill() {
    const BuildingDataProvider::MovePower power = City().GetMovePower();
    MovePower = power.Power;
    RefList<RTSUnitClusterConfig>& groups = mLayer.UnitConfigs->AttackerConfigs;
    // Stable again: where skills weigh the same, the order from before remains, which is the one
    // by arms if InitTroop has run.
    std::ranges::stable_sort(groups, std::greater(), WeightOfSkill);

    std::map<SkillKind, Group> strongest;  // of equal ones the first
    for (const Group& group : groups) {
        Ptr<RTSSkill> skill = SkillOf(group);
        if (!skill) continue;
        // A kind seen for the first time gets an empty entry here, which the next line fills.
        // Values of 20, 35 and 35 leave the second group, as an equal one doesn't replace it.
        // SkillOf(best) needs no check, because only groups with a skill are stored.
        Group& best = strongest[skill->Type];
        if (!best || skill->SkillValue().fValue > SkillOf(best)->SkillValue().fValue) best = group;
    }
    // Emptied first, so that a repeated call doesn't list heroes twice.
    ActiveSkillHeroUidList.clear();
    // The groups are walked again instead of the map, since the map is ordered by the kind's enum
    // value and would lose the order of the buttons.
    for (const Group& group : groups)
        if (Ptr<RTSSkill> skill = SkillOf(group); skill && strongest[skill->Type] == group)
            ActiveSkillHeroUidList.push_back(group->CfgHeroUid);
}

// ---- morale ----

void RTSBattleUIController::HandleBuffs() {
    const BattleMapPreparationData& data = mLayer.PreparationData();
    const Ref<RTSMorale> morale = mLayer.BattleMapArrangement->Morale;
    morale->ClearAdditionalMorale();
    mGrownMorale = 0;
    // The buff values are calculated and set before the morale among them is read below.
    mLayer.Buffs->SetBuffValuesToBattle(mLayer.Buffs->CalculationAllBuffValues());
    Ptr<RTSHardStrikeBackContainer> strikeBack = RTSHardStrikeBackContainer::OfZone();
    // A hard strike back takes the morale stored with its troops in place of the buff's. Without
    // that container it begins like other battles.
    if (data.GameType == Game::RTS_HARD_STRIKE_BACK && strikeBack)
        morale->SetExternalMorale(strikeBack->TroopData.CurMoraleValue);
    else
        morale->SetAdditionalMorale(Truncate32(mLayer.Buffs->GetBuffValueBySkillType(SkillKind::Type_RTS_Morale)));

    // The first growth comes after one full interval. Clear has to run before HandleBuffs is
    // called again, or two timers would both add morale.
    Timer::Every(Passive_Skill_Morale_GrowUp_Interval, {this, &RTSBattleUIController::GrowMorale}).AddTo(mDisposables);
}

// By his heroes' skills, his robot, and what a personal boss grants.
void RTSBattleUIController::GrowMorale() {
    const BattleMapPreparationData& data = mLayer.PreparationData();
    // Each source is cut to a whole number by itself, so fractions don't add up: 1.9 and 1.9 give
    // 2, not 3.
    int32_t total = Truncate32(mLayer.CrazyRobotSkillAddition->MoraleGrowUp);
    if (data.GameType == Game::RTS_ACTIVITY_PERSONAL_BOSS) total += data.MoraleAddByPersonalBoss;
    for (const auto& [type, growth] : mLayer.PassiveSkillAddition->MoraleGrowUp) {
        int32_t value = Truncate32(growth);
        if (type == SkillKind::Type_RTS_Morale_GrowUp) {  // the only kind at present; others would have no limit
            // With 145 already grown, a value of 10 is cut to 5, and from then on this kind adds
            // 0. The robot's and the boss's shares don't count towards the limit.
            value = std::min(value, Passive_Skill_Morale_GrowUp_Value_Max - mGrownMorale);
            mGrownMorale += value;
        }
        total += value;
    }
    mLayer.BattleMapArrangement->Morale->AddMorale(total);
}

// ---- rewards ----

ItemPresenterInfoList RTSBattleUIController::GetPreviewRewards() const {
    const BattleMapPreparationData& data = mLayer.PreparationData();
    // Some kinds look their rewards up by Id, others by Pos, and the bosses take them from their
    // container. A kind without a case here announces nothing.
    switch (data.GameType) {
        case Game::RTS_CLIMBTOWER: return RTSZone::GameLevelRewards(data.Id);
        case Game::RTS_ALLIANCEGVE: return RTSAllianceGVE::AttackRewards(data.Pos);
        case Game::RTS_RES_LEVEL: return RTSZone::ResLevelRewards(data.Pos);
        case Game::RTS_JOINT_ATTACK: return RTSStrikeBack::GameLevelRewards(data.Pos);
        case Game::RTS_WORLD_BOSS_ATTACK: return RTSActivityBoss::Container()->LuckRewards;
        case Game::RTS_ACTIVITY_NEWYEAR: {
            const auto cell = NewYearRts::NewYearRTSActivityInfo::FindAttackedCell();
            return cell ? cell->Pra : ItemPresenterInfoList();
        }
        case Game::RTS_ACTIVITY_PERSONAL_BOSS: return RTSActivityBoss::Container()->PersonalBossPraRewards;
        case Game::RTS_PLUG_BATTLE: return RTSPlugProgress::LevelRewards(data.Id);
        default: return {};
    }
}

void RTSBattleUIController::Clear() {
    // This ends the growth of morale. MovePower and mGrownMorale keep their values until
    // InitRtsSkill and HandleBuffs set them anew.
    mDisposables.Clear();
    ClimbTowerBubbleFactory::CloseBubble(mLayer);
    ActiveSkillHeroUidList.clear();
}
