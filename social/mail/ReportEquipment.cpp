#include "social/mail/ReportEquipment.h"

#include <limits>

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/core/equipment/EquipAttributes.h"
#include "net/SFSObject.h"

namespace Mail {

RefList<AirplaneEquipInfo> ReadReportEquipment(const SFSArray& pieces) {
    RefList<AirplaneEquipInfo> equipment;
    for (SFSObject piece : pieces.Objects()) {
        if (piece.ContainsKey("spec_id") && !piece.ContainsKey("specId"))
            piece.PutUtfString("specId", piece.EnsureGetUtfString("spec_id"));
        if (const auto info = Make<AirplaneEquipInfo>(piece); info->Config) equipment.push_back(info);
    }
    return equipment;
}

void AddEquipmentEffects(AfEffects& sum, const AirplaneEquipInfo& piece, bool withSeries) {
    AirforceSpec::CombineGameEffectValueDict(sum, piece.GetBaseEffects());
    for (const auto& [effect, rolled] : piece.GetIdentifyEffects()) sum[effect] += rolled.Value;
    const auto series = withSeries ? piece.SerieRow() : nullptr;
    constexpr int32_t allTiers = std::numeric_limits<int32_t>::max();
    if (series)
        for (const auto& [effect, value] : EquipAttributes::GetSerieGameEffectDict(*series, allTiers, 0, 1))
            sum[effect] += value;
}

AfEffects EffectsThatWorkOn(EnumBehaviorType behavior, const AfEffects& effects) {
    AfEffects working = effects;
    std::erase_if(working,
                  [&](const auto& each) { return !AirforceSpec::IsEffectWorkOnBehavior(each.first, behavior); });
    return working;
}

}  // namespace Mail
