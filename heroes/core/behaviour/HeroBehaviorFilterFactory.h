#pragma once
// Makes the filter for what heroes are sent to do, from the tags that the tables have for it.

#include "config/types/ResourceType.h"
#include "heroes/core/behaviour/UserBehaviorFilter.h"
#include "worldmap/TileType.h"

enum class EnumAttackType { Normal, DeclareMass, Reenforce };

// What a march is aimed at.
struct MarchTargetInfo {
    EnumTileType TitleType = EnumTileType::Empty;  // of the tile, whatever the name says
    EnumWorldResourceType WorldResourceType{};
    int32_t BossId = 0;  // the kingdom that the boss stands in, whatever the name says; nobody reads it
    EnumAttackType AttackType = EnumAttackType::Normal;
    bool HasOwnerByPlayerOther = false;
    bool IsCrossEnemy = false;  // of another server

    bool IsNormalAttack() const { return AttackType == EnumAttackType::Normal; }
    bool IsMassAttack() const { return AttackType == EnumAttackType::DeclareMass; }  // nobody calls it
    bool IsReenforceAttack() const { return AttackType == EnumAttackType::Reenforce; }
};

namespace HeroBehaviorFilterFactory {
Ref<UserBehaviorFilter> CreateBehaviorCommon(EnumBehaviorType type);
Ref<UserBehaviorFilter> CreateBehaviorGuard(EnumHeroGuradArea area);
Ref<UserBehaviorFilter> CreateBehaviorMarch(const MarchTargetInfo& target);
}  // namespace HeroBehaviorFilterFactory
