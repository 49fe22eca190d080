/*
 * Builds equipment objects from the pieces in a report and adds up their effects by effect.
 * Reading the pieces, summing their effects and narrowing a sum to one kind of action are separate
 * steps that share no state: the caller owns the sum and passes it in.
 */
#include "social/mail/ReportEquipment.h"

#include <limits>

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/core/equipment/EquipAttributes.h"
#include "net/data/SFSObject.h"

namespace Mail {

RefList<AirplaneEquipInfo> ReadReportEquipment(const SFSArray& pieces) {
    RefList<AirplaneEquipInfo> equipment;
    for (SFSObject piece : pieces.Objects()) {
        // The piece's kind. Live servers may name it like this; ours sends it as "id".
        if (piece.ContainsKey("spec_id") && !piece.ContainsKey("specId"))
            piece.PutUtfString("specId", piece.EnsureGetUtfString("spec_id"));
        // A piece whose Config is null is dropped, so the result can be shorter than the input and
        // their positions needn't match.
        if (const auto info = Make<AirplaneEquipInfo>(piece); info->Config) equipment.push_back(info);
    }
    return equipment;
}

void AddEquipmentEffects(EffectValues& sum, const AirplaneEquipInfo& piece, bool withSeries) {
    for (const auto& [effect, value] : piece.GetBaseEffects()) sum[effect] += value;
    for (const auto& [effect, rolled] : piece.GetIdentifyEffects()) sum[effect] += rolled.Value;
    // A count this high reaches all tiers. Adding two pieces of one series this way counts the
    // series twice.
    constexpr int32_t allTiers = std::numeric_limits<int32_t>::max();
    if (withSeries) AddSeriesEffects(sum, piece, allTiers);
}

void AddSeriesEffects(EffectValues& sum, const AirplaneEquipInfo& piece, int32_t count) {
    if (const auto series = piece.SerieRow())
        for (const auto& [effect, value] : EquipAttributes::GetSerieGameEffectDict(*series, count))
            sum[effect] += value;
}

// Builds a new map and leaves the given one as it was, so one sum can be narrowed for several
// kinds of action.
EffectValues EffectsThatWorkOn(EnumBehaviorType behavior, const EffectValues& effects) {
    EffectValues working;
    for (const auto& [effect, value] : effects)
        if (AirforceSpec::IsEffectWorkOnBehavior(effect, behavior)) working[effect] = value;
    return working;
}

}  // namespace Mail
