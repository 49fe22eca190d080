#pragma once
// Names, values and ids of heroes' skills.

#include "heroes/core/HeroDefines.h"
#include "heroes/core/skills/SkillValues.h"

namespace HeroSkillSpec {

constexpr bool IsRTSSkill(int32_t skillId) { return skillId > HeroConst::MIN_RTS_SKILL_ID; }
SkillClassType GetSkillClass(int32_t skillId);  // Null without a row
SkillAddType SkillId2SkillAddType(int32_t skillId);
std::string SkillAddType2SkillClass(SkillAddType type);  // its name without "Type_"

std::string GetSkillName(int32_t skillId);
std::string GetSkillName(SkillAddType type);
std::string GetSkillDetail(SkillAddType type);
std::string GetSkillAttrName(SkillAddType type);
std::string GetSkillDesc(int32_t skillId, float rankEffect);
std::string GetAwakeSkillDesc(int32_t skillId, float effectValue);

// The multiplier of a skill at a rank.
float GetSkillRankEffect(int32_t skillId, int32_t rankStage);
float GetSkillRankEffect(int32_t skillId, int32_t rankLevel, int32_t rankExp);
HeroOneSkillValue GetSkillValue(int32_t skillId, float rankEffect);
HeroOneSkillValue GetAwakeSkillValue(int32_t skillId, float effect);  // whose effect is its whole value

constexpr int32_t GetAwakeSkillId(int32_t serverAwakeSkillId) { return serverAwakeSkillId / 1000; }
constexpr int32_t GetAwakeSkillLv(int32_t serverAwakeSkillId) { return serverAwakeSkillId % 1000; }
constexpr int32_t GetHeroSkillConfigId(int32_t heroSpecId, int32_t star) { return heroSpecId * 100 + star; }
constexpr int32_t GetHeroStarBySkillConfigId(int32_t skillConfigId) { return skillConfigId % 10; }  // up to 9
constexpr int32_t GetHeroSpecIdBySkillConfigId(int32_t skillConfigId) { return skillConfigId / 100; }
constexpr int32_t GetUnlockStarKey(int32_t heroSpecId, int32_t skillId) { return heroSpecId * 100000 + skillId; }

}  // namespace HeroSkillSpec
