/*
 * Looks up a visitor's row; the fallback is static, so its pointer stays valid after the call
 * returns.
 */
#include "config/combat/MonsterTables.h"

Ptr<const Npc_ComingConfigLine> Npc_ComingConfig::EnsureGetMonsterConfigById(int32_t configId) {
    // "Bandit Captain"
    static constexpr Npc_ComingConfigLine defaultVisitor{.Name = 119480, .Icon = "mr_brisk", .Head = "mr_brisk"};
    auto row = GetDataById(configId);
    return row ? row : &defaultVisitor;
}
