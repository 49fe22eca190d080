/*
 * Translates between the ids of a boss's parts, formations and types by means of two config
 * tables. The first two functions look up a row by its id and can be chained, as PlaceBoss does;
 * the other two search a whole table.
 */
#include "alliance/war/AllianceBossDataSpec.h"

#include "config/combat/MonsterTables.h"

int32_t AllianceBossDataSpec::partId_to_formationId(int32_t partId) {
    const auto part = Alliance_Big_BossConfig::GetDataById(partId);
    return part ? part->Bossid : 0;
}

int32_t AllianceBossDataSpec::formationId_to_formationType(int32_t formationId) {
    const auto formation = Alliance_Big_Boss_PlaceConfig::GetDataById(formationId);
    return formation ? formation->Type : 0;
}

int32_t AllianceBossDataSpec::formationId_to_partId(int32_t formationId) {
    for (const Alliance_Big_BossConfigLine& part : Alliance_Big_BossConfig::DataList())
        if (part.Bossid == formationId) return part.Id;
    return 0;
}

// If several formations share a type, the first in table order wins.
int32_t AllianceBossDataSpec::formationType_to_formationId(int32_t formationType) {
    for (const Alliance_Big_Boss_PlaceConfigLine& formation : Alliance_Big_Boss_PlaceConfig::DataList())
        if (formation.Type == formationType) return formation.Id;
    return 0;
}
