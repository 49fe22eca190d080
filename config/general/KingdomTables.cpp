/*
 * Answers two questions from config rows: which blessing effects are percentages, and whether an
 * office may grant a buff.
 */
#include "config/general/KingdomTables.h"

#include <algorithm>

#include "engine/text/Parse.h"

namespace {

std::vector<GameEffect> FindPercentEffects() {
    std::vector<GameEffect> effects;
    for (const auto& row : King_Blessing_EffectConfig::DataList())
        if (row.Type1 == 1) effects.push_back(static_cast<GameEffect>(row.Id));
    return effects;
}

}  // namespace

const std::vector<GameEffect>& King_Blessing_EffectConfig::ListKingBlessingEffectPercent() {
    return ConfigDb::Once<&FindPercentEffects>();
}

// Compares whole numbers, not text: with "1|12" in Officer, office 2 is refused.
bool Kingdom_Thron_BuffConfigLine::IsGrantedBy(int32_t office) const {
    const std::vector<int32_t> offices = ParseNumbers(Officer);
    return std::find(offices.begin(), offices.end(), office) != offices.end();
}
