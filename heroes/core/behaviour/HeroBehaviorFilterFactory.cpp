/*
 * Builds the filter that says which skills and directions count for an activity. A behaviour type,
 * a guard area or a march's target is turned into tags, each tag's table row names groups of
 * skills and directions, and these are gathered in one filter. Tags add up, so a target with
 * several gets the skills of all of them. The screens and totals for heroes then ask the filter
 * what to list and in which order.
 */
#include "heroes/core/behaviour/HeroBehaviorFilterFactory.h"

#include <optional>

#include "config/combat/HeroSkillTables.h"
#include "heroes/core/rules/HeroDynamicConfig.h"

namespace HeroBehaviorFilterFactory {

namespace {

using enum EnumBehaviorType;
using Tag = EnumBehaviorTagType;
using MaybeTag = std::optional<Tag>;

// Lets a tag that depends on a condition stand in the list at its place. FilterOf passes over the
// empty ones.
MaybeTag TagIf(bool applies, Tag tag) { return applies ? MaybeTag(tag) : std::nullopt; }

void AddGroupOfSkills(UserBehaviorFilter& filter, int32_t groupId) {
    const auto group = SkillclassifyConfig::GetDataById(groupId);
    // A group that the table lacks adds nothing, and the tag's other groups still count.
    if (!group) return;
    for (SkillClassType skillClass : group->Skill_Class) {
        // The tables name classes of skills while the filter works with types. A class without a
        // type is left out. The group's id is also the sort key, so skills of group 3 are listed
        // before those of group 5, whatever the order of the tags.
        const SkillAddType type = HeroDynamicConfig::GetSkillTypeBySkillClass(skillClass);
        if (type != SkillAddType::Type_Null) filter.AddBaseSkill(type, /*skillSort=*/groupId);
    }
}

void FillBehaviorByTag(UserBehaviorFilter& filter, Tag tag) {
    const auto row = BehaviortagsConfig::GetDataById(tag);
    if (!row) return;
    for (int32_t groupId : row->Classify) AddGroupOfSkills(filter, groupId);
    filter.AddSpecSkills(row->Specialized_Skill);
}

// The type alone brings in no skills. With no tags, or only empty ones, the filter is valid but
// counts nothing.
Ref<UserBehaviorFilter> FilterOf(EnumBehaviorType type, std::initializer_list<MaybeTag> tags = {}) {
    const Ref<UserBehaviorFilter> filter = Make<UserBehaviorFilter>(type);
    // This skill helps against every world boss but that of Christmas.
    if (type == BehaviorType_Christmas) filter->IgnoreSKillList = {SkillAddType::Type_SpeedStaminaOnBoss};
    for (const MaybeTag& tag : tags)
        if (tag) FillBehaviorByTag(*filter, *tag);
    return filter;
}

// Types without a tag here get a filter that counts nothing from CreateBehaviorCommon. Guards and
// marches have functions of their own, because their tags depend on the area or the target.
MaybeTag TagOf(EnumBehaviorType type) {
    switch (type) {
        case BehaviorType_Monster: return Tag::Monster;
        case BehaviorType_PVP: return Tag::PVP;
        case BehaviorType_Rebellion_Crusade: return Tag::Rebellion_Crusade;
        case BehaviorType_AllSkill: return Tag::AllSkill;
        default: return {};
    }
}

MaybeTag GuardTagOf(EnumHeroGuradArea area) {
    switch (area) {
        case EnumHeroGuradArea::AREA_ECONOMICS: return Tag::Guard_Economics;
        case EnumHeroGuradArea::AREA_TECHNOLOGY: return Tag::Guard_Technology;
        case EnumHeroGuradArea::AREA_ATTACK: return Tag::Guard_Attack;
        case EnumHeroGuradArea::AREA_DEFENSE: return Tag::Guard_Defense;
        default: return {};
    }
}

// An empty result matters to CreateBehaviorMarch, which then treats the place as one where no
// skill counts.
MaybeTag CollectTagOf(EnumWorldResourceType resource) {
    switch (resource) {
        case EnumWorldResourceType::Wood: return Tag::Collect_Wood;
        case EnumWorldResourceType::Stone: return Tag::Collect_Stone;
        case EnumWorldResourceType::Iron: return Tag::Collect_Iron;
        case EnumWorldResourceType::Food: return Tag::Collect_Food;
        case EnumWorldResourceType::Gold: return Tag::Collect_Gold;
        default: return {};
    }
}

}  // namespace

Ref<UserBehaviorFilter> CreateBehaviorCommon(EnumBehaviorType type) { return FilterOf(type, {TagOf(type)}); }

Ref<UserBehaviorFilter> CreateBehaviorGuard(EnumHeroGuradArea area) {
    return FilterOf(BehaviorType_Guard, {GuardTagOf(area)});
}

// The target's kind picks the behaviour type and the fixed tags, and the state of the march adds
// others. A new kind of tile needs a case here, or its marches show no skills.
Ref<UserBehaviorFilter> CreateBehaviorMarch(const MarchTargetInfo& target) {
    using enum EnumTileType;
    const bool isNormal = target.IsNormalAttack();
    const MaybeTag together = TagIf(!isNormal, Tag::Attack_Declare),
                   crossEnemy = TagIf(target.IsCrossEnemy, Tag::CrossEnemy);
    // clang-format off
    switch (target.TitleType) {
        // For example, a march on a city that is not a normal attack and whose target is a cross
        // enemy gets Attack_Declare, CrossEnemy and PVP.
        case Empty: case City: case Camp: case FOUR_KINGDOMS_STRONGHOLD_NEW: case FOUR_KINGDOMS_MINE_NEW:
        case BIG_SMASH_CENTER:
            return FilterOf(BehaviorType_PVP, {TagIf(isNormal, Tag::Reinforcement), together, crossEnemy, Tag::PVP});
        case AllianceArea: case Tower: case WareHouse: case Stronghold: case AllianceWeapon:
        case ALLIANCE_ARENA_CENTER: case ALLIANCE_ARENA_BASE: case BIG_SMASH_BUNKER:
            return FilterOf(BehaviorType_PVP, {together, Tag::PVP});
        case Throne: case Trebuchet: case SmallThrone: case MilitaryBase: case AllianceCrossDefend:
        case AllianceCrossDefendRange: case CrossDefend: case CrossDefendRange: case BATTLE_LEAGUE_BUILD:
            return FilterOf(BehaviorType_PVP,
                            {TagIf(target.IsReenforceAttack(), Tag::Reinforcement), TagIf(isNormal, Tag::Attack_Declare)});
        case Resource: case SuperMine:
            // The resource decides the gathering tag, and skills for fights are added only if
            // another player holds the place. A wood field that nobody holds thus gets
            // Collect_Wood alone.
            if (const MaybeTag collect = CollectTagOf(target.WorldResourceType))
                return FilterOf(BehaviorType_Collect, {collect, TagIf(target.HasOwnerByPlayerOther, Tag::PVP)});
            return FilterOf(BehaviorType_Guard);
        case Monster:  // an old kind, which our game server never sends; today's monsters are FieldMonsters
            return FilterOf(BehaviorType_PVP, {Tag::Explore});
        case FieldMonster: case AllianceBigBoss: case ElfGiftWorldType:
            return FilterOf(BehaviorType_Monster, {Tag::Monster});
        case LargeMonster:
            return FilterOf(BehaviorType_Monster, {Tag::LargeMonster, together});
        case HeroComeMidBoss:
            return FilterOf(BehaviorType_Hero_Coming_Monster, {together, Tag::Monster});
        case WorldBoss:
            return FilterOf(BehaviorType_World_Boss, {together, Tag::World_Boss});
        case AlienDefendWall: case AlienDefendCenter:
            return FilterOf(BehaviorType_AlienDefend, {Tag::PVE_AlienDefend});
        case NpcComing:
            return FilterOf(BehaviorType_NPCComing, {crossEnemy, Tag::PVE_NPCComing, Tag::PVP});
        case ChristmasBoss:
            // The tag World_Boss is shared with the other bosses, so the skill that does not help
            // here has to be ignored by FilterOf for this type.
            return FilterOf(BehaviorType_Christmas, {Tag::Attack_Declare, Tag::World_Boss, Tag::PVE_Christmas});
        default:
            return FilterOf(BehaviorType_Guard);  // without tags no skill counts
    }
    // clang-format on
}

}  // namespace HeroBehaviorFilterFactory
