/*
 * Works out the stamina for a march from its target and heroes. A price stated by the tile itself
 * wins; otherwise the monster's table row gives a base price, which effects may lower and, for
 * world bosses and giants, a hero's skill may halve. Targets that are neither cost nothing. Field
 * monsters have a calculation of their own, which also works from a bare monster id.
 */
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"

#include "config/combat/MonsterTables.h"
#include "effects/BuffComputationSystem.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/HeroSkill.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileModels.h"

namespace {

int32_t StaminaWith(AttributeType effects, int32_t cost) {
    return Systems().BuffComputation()->GetAttributeValue(effects, cost);
}

// Effects lower the price of these bosses only.
int32_t StaminaForWorldBoss(int32_t id, int32_t scale) {
    constexpr int32_t first = 902'000, last = 902'029;
    const auto row = World_BossConfig::GetDataById(id);
    if (!row) return 0;
    const int32_t cost = row->Usepower * scale;
    // Both ends of the range count: 902029 still gets the effects, while 902030 pays its full
    // table price.
    return id >= first && id <= last ? StaminaWith(AttributeType::StaminaCostWorldBoss, cost) : cost;
}

// Effects lower the price of giants up to level 5, and of goblins.
int32_t StaminaForGiant(int32_t id, int32_t scale) {
    constexpr int32_t first = 901'500, last = 901'505;
    const auto row = Largemoster_MapmailConfig::GetDataById(id);
    if (!row) return 0;
    const int32_t cost = row->Usepower * scale;
    // A goblin is lowered whatever its id is; other rows must lie within the range, so 901505 is
    // lowered and 901506 isn't.
    const bool isLowered = row->IsGoblin() || (id >= first && id <= last);
    return isLowered ? StaminaWith(AttributeType::StaminaCostLargeMonster, cost) : cost;
}

int32_t StaminaForChristmasBoss(int32_t id, int32_t scale) {
    const auto row = Christmas_MonsterConfig::GetDataById(id);
    return row ? row->Usepower * scale : 0;
}

}  // namespace

int32_t WorldMapConfigStaminaSpec::CalcUseStaminaForTileMarch(WorldMapSystem& system, const Ref<BaseTileModel>& target,
                                                              const RefList<HeroCardInfo>& heroes) {
    // The stated price is final: neither scale, effects nor heroes change it.
    if (const auto* stated = target->As<ITileModelStaminaComponent>()) return stated->Stamina;
    const auto monster = Cast<FieldMonsterTileModel>(target);
    if (!monster) return 0;
    // While that switch is on, stamina is counted in hundredths, but the tables still have whole points, except for
    // monsters in the fields. Live servers may set it, ours doesn't.
    const int32_t id = monster->MonsterId, scale = system.DataRef().IsGiftMonsterChangeOpen() ? 100 : 1;
    switch (target->TileType) {
        // No scale is passed here, because this table already has its prices in the unit that the
        // march pays.
        case EnumTileType::FieldMonster: return CalcFieldMonsterUseStamina(id);
        case EnumTileType::ChristmasBoss: return StaminaForChristmasBoss(id, scale);
        // Effects work on the scaled price first and the skill halves their result. With the
        // switch on, 25 points become 2500, and 1250 after halving if no effect applies.
        case EnumTileType::WorldBoss: return DePowerByHeroSkill(heroes, StaminaForWorldBoss(id, scale));
        case EnumTileType::LargeMonster: return DePowerByHeroSkill(heroes, StaminaForGiant(id, scale));
        default: return 0;
    }
}

int32_t WorldMapConfigStaminaSpec::CalcFieldMonsterUseStamina(int32_t monsterId) {
    const auto row = Field_Monster_FancyConfig::GetDataById(monsterId);
    if (!row) return 1000;  // an unknown monster isn't free
    // Two effects are chained: the general one gives the cost that the one for the monster's type
    // then starts from. A type without a case keeps the first result.
    const int32_t cost = StaminaWith(AttributeType::StaminaCostFieldMonster, row->Usepower);
    switch (row->Type) {  // type 7: the monsters of festivals
        case 1: return StaminaWith(AttributeType::StaminaCostPerFieldMonster1, cost);
        case 2:
        case 7: return StaminaWith(AttributeType::StaminaCostPerFieldMonster2, cost);
        case 3: return StaminaWith(AttributeType::StaminaCostPerFieldMonster3, cost);
        case 4: return StaminaWith(AttributeType::StaminaCostPerFieldMonster4, cost);
        default: return cost;
    }
}

int32_t WorldMapConfigStaminaSpec::DePowerByHeroSkill(const RefList<HeroCardInfo>& heroes, int32_t cost) {
    // Empty places among the heroes and heroes without a skill are passed over. One skilled hero
    // is enough, and a second doesn't halve the cost again.
    const bool isHalved = std::ranges::any_of(heroes, [](const Ref<HeroCardInfo>& hero) {
        return hero && hero->Skill && hero->Skill->HasActiviedSkill(SkillAddType::Type_SpeedStaminaOnBoss);
    });
    // Whole division drops the remainder, so 25 becomes 12.
    return isHalved ? cost / 2 : cost;
}
