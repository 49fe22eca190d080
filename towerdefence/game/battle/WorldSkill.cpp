/*
 * Charges the skills in the save frame by frame and carries out the strikes of the one that was
 * fired. Charge, level and use count live in the save; this object holds just the active row and
 * the timing of its strikes. Ask IsCanUseSkill before UseSkill, which takes a current skill for
 * granted and doesn't look at the charge. From then on Update calls Strike until the time is over.
 */
#include "towerdefence/game/battle/WorldSkill.h"

#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/Monster.h"

namespace TD {

void WorldSkill::Init() { SetCurrentSkill(SaveManager::GetBattleData().m_WorldSkillActiveId); }

void WorldSkill::Destroy() { mIsStriking = false; }

void WorldSkill::SetCurrentSkill(int32_t skillId) {
    Save_BattleData& save = SaveManager::GetBattleData();
    // An id that the save or the table lacks leaves the earlier choice as it was.
    if (!save.m_WorldSkillDic.Has(skillId) || !t_skillBean::GetConfig(skillId)) return;
    mConfig = t_skillBean::GetConfig(skillId);
    save.m_WorldSkillActiveId = skillId;
    for (auto& [id, skill] : save.m_WorldSkillDic) skill.m_Active = id == skillId;
}

Ptr<Save_WorldSkillData> WorldSkill::GetCurrentSkill() const {
    return mConfig ? SaveManager::GetBattleData().m_WorldSkillDic.Find(mConfig->t_id) : nullptr;
}

int64_t WorldSkill::GetCharge(int32_t cfgId) {
    Ptr<const t_skillBean> row = t_skillBean::GetConfig(cfgId);
    return row ? ParseNumber<int64_t>(row->t_charge).value() : 0;
}

int32_t WorldSkill::GetHurt(int32_t cfgId, int32_t level) {
    Ptr<const t_skillBean> row = t_skillBean::GetConfig(cfgId);
    // With t_hurt_hp 300 and t_add_hurt 50, level 2 gives 300 + 2 * 50 = 400.
    return row ? row->t_hurt_hp + level * row->t_add_hurt : 0;
}

bool WorldSkill::IsCanUseSkill() const {
    Ptr<Save_WorldSkillData> skill = GetCurrentSkill();
    return !mIsStriking && skill && skill->m_TotalCharge >= GetCharge(skill->m_CfgId);
}

int32_t WorldSkill::UseSkill() {
    Save_WorldSkillData& skill = *GetCurrentSkill();
    mIsStriking = true;
    mStrikes = 0;
    mStartTime = BattleManager::GetBattleTime();
    skill.m_TotalCharge = 0;
    ++skill.m_UseCount;
    // With a t_use_count of 5, the fifth use sets the count back to 0 and adds a level. At
    // t_max_level the count still starts over, but the level stays.
    if (skill.m_UseCount >= mConfig->t_use_count) {  // it rises by a level
        skill.m_UseCount -= mConfig->t_use_count;
        if (skill.m_Level < mConfig->t_max_level) ++skill.m_Level;
    }
    return skill.m_CfgId;
}

void WorldSkill::GuideUse() {
    if (Ptr<Save_WorldSkillData> skill = GetCurrentSkill()) skill->m_TotalCharge = GetCharge(skill->m_CfgId);
}

void WorldSkill::Update() {
    // This comes before the return below, so the fired skill charges again during its own strikes.
    for (auto& [id, skill] : SaveManager::GetBattleData().m_WorldSkillDic)
        if (skill.m_TotalCharge < GetCharge(id)) skill.m_TotalCharge += FrameMs();
    if (!mIsStriking) return;

    const float passedSeconds = BattleManager::GetBattleTime() - mStartTime;
    // The first strike comes at once, as 0 >= interval * 0. With an interval of 1 second the next
    // are due at 1 and 2 seconds. An update makes one strike at most, so those that a long frame
    // delayed follow in the next updates.
    if (passedSeconds > Seconds(mConfig->t_keep_time))
        mIsStriking = false;
    else if (passedSeconds >= Seconds(mConfig->t_hurt_interval) * static_cast<float>(mStrikes))
        Strike();
}

void WorldSkill::Strike() {
    ++mStrikes;
    const std::vector<BuffData> buffs = BuffData::Parse(mConfig->t_buff);  // a skill has one at most
    const int32_t hurt = GetHurt(mConfig->t_id, GetCurrentSkill()->m_Level);
    // Goes through a copy of the list, which stays whole if a death changes the original.
    for (const Ref<Monster>& monster : RefList<Monster>(Monster::GetMonsters())) {
        // These die by any skill: t_kill_small isn't read.
        const bool isSmall = monster->GetType() == MonsterType::Normal;
        // A hurt of 500 takes 500 / 10000 of the full health, such as 1000 of 20000.
        DamageCal::Cal(isSmall ? monster->GetMaxHp() : monster->GetMaxHp() * hurt / 10000, monster,
                       DamageCal::ByWorldSkill, /*isBJ=*/false);
        if (!buffs.empty() && monster->GetHp() > 0) monster->AddBuff(buffs[0], nullptr);
    }
}

}  // namespace TD
