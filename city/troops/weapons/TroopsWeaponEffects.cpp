/*
 * Turns the equipped weapons into effect totals, and prepares the texts that compare them with the
 * alliance's. The provider's values are a stored result: they change only when RefreshEffectValue
 * runs, so it must follow a change of the equipped weapons. The alliance's effects and limits come
 * with the configuration reply, and both display lists depend on those limits.
 */
#include "city/troops/weapons/TroopsWeaponEffects.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/troops/weapons/TroopsWeaponDataProvider.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/GameEffectSpec.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/FirstPairs.h"

// Only complete suits count, with the colour given by GetSuitColor.
void TroopsWeaponEffectProvider::RefreshEffectValue(const TroopsWeaponDataProvider& weapons) {
    // Rebuilt from nothing each time, so repeated calls don't add up.
    EffectValues.Clear();
    for (const Ref<TroopsWeaponModel>& weapon : weapons.getAllEquipedWeaponModelList()) {
        for (const auto& [id, rolled] : weapon->RandomEffect)
            EffectValues[rolled.EffectId] += static_cast<float>(rolled.EffectValue);
        // A weapon without a configuration line still gives its rolled effects, but has no base
        // effect to add.
        if (weapon->ConfigLine)
            EffectValues[weapon->ConfigLine->Base_Effect] += static_cast<float>(weapon->ConstEffectValue);
    }
    // Each suit is judged by itself, so four equipped pieces of a type can complete its suit of
    // two and its suit of four, and both add their values.
    for (const auto& [type, suits] : weapons.SuitEffectDictionary)
        for (const TroopsWeaponSuitEffect& suit : suits)
            if (const auto color = weapons.GetSuitColor(suit); color != EnumTroopsWeaponColor::None)
                EffectValues[suit.ConfigLine.Group_Effect] += suit.ValueOf(color);
}

void TroopsWeaponAllianceEffectHandler::ParseFrom(const SFSObject& reply) {
    const SFSObject max = reply.GetSFSObject("max");  // also has the effects themselves
    if (!max) return;
    // The effects and the limits are replaced separately: a part that the reply lacks keeps its
    // earlier values.
    if (const SFSObject effects = max.GetSFSObject("e")) {
        AllianceEffect.Clear();
        for (const SFSValue& each : effects)
            AllianceEffect[static_cast<GameEffect>(NumberOrZero(each.Key()))] = each.ToDouble();
    }
    if (max.ContainsKey("limit")) {
        AllianceEffectLimit.Clear();
        for (const auto& [effect, limit] : ParseFirstPairs<double>(max.EnsureGetUtfString("limit")))
            AllianceEffectLimit[static_cast<GameEffect>(effect)] = limit;
    }
    // Both lists read the limits, so they are made only after the limits are stored.
    GenerateAllianceEffectDatas();
    GenerateSelfEffectDatas();
}

void TroopsWeaponAllianceEffectHandler::GenerateAllianceEffectDatas() {
    AllianceEffectDatas.clear();
    for (const auto& [effect, value] : AllianceEffect) {
        if (value <= 0) continue;
        std::string text = Format("+{0}%", value);
        // An effect without a limit is still listed, just without the addition. A value of 12.5
        // with a limit of 20 reads "+12.5%(at most 20%)".
        if (const double limit = AllianceEffectLimit.Get(effect); limit > 0)
            text += Format("({0}{1}%)", Lang::GetString(115450), limit);  // "at most "
        AllianceEffectDatas.push_back(
            Make<NormalEffectAttrData>(static_cast<int32_t>(effect), GameEffectSpec::EffectName(effect), text));
    }
}

// Also runs after each order's reply, as the player's own sums may have changed. Until limits have
// arrived the list stays empty.
void TroopsWeaponAllianceEffectHandler::GenerateSelfEffectDatas() {
    SelfEffectDatas.clear();
    for (const auto& [effect, value] : mProvider.MergeAllEffect())
        if (AllianceEffectLimit.Get(effect) > 0)
            SelfEffectDatas.push_back(Make<NormalEffectAttrData>(
                static_cast<int32_t>(effect), GameEffectSpec::EffectName(effect), Format("+{0:F2}%", value)));
}
