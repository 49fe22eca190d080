/*
 * Follows the kingdom's offices and supplies the effects of the player's own one. The pushes for
 * gaining and losing an office both go through SetOffice, which marks the holder's tile for
 * anyone, but changes the stored office and its effects just for the player himself. UpdateEffects
 * reads the id from PlayerInfo, so the id has to be set first. The buff system then asks for
 * single values through GetEffectValue.
 */
#include "player/controllers/BattleOfficerDataProvider.h"

#include "app/localization/Lang.h"
#include "config/combat/HeroSkillTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

void BattleOfficerDataProvider::OnLoaded() {
    if (Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation())
        effects->RegisterSystemEffectProvider(SystemEffectType::KingOfficerEffect, this).AddTo(Disposables());
}

void BattleOfficerDataProvider::UpdateEffects() {
    // Cleared before the early return, so that losing the office also ends its effects.
    mEffectValues.clear();
    const int32_t id = mParentSystem.PlayerInfo.BattleOfficerId.Value();
    const auto office = id == 0 ? nullptr : OfficeConfig::GetDataById(id);
    if (!office) return;
    const auto effects = Split(office->Para1, ';'), values = Split(office->Para2, ';');
    // Effects and values are paired by position, and what has no partner is dropped. Effects named
    // twice add up: "7;9;7" with "5;10;3" gives 8 for effect 7 and 10 for effect 9.
    for (size_t i = 0; i < std::min(effects.size(), values.size()); ++i)
        if (const auto effect = ParseNumber<int32_t>(effects[i]))
            mEffectValues[static_cast<GameEffect>(*effect)] += NumberOrZero<float>(values[i]);
}

EffectValue BattleOfficerDataProvider::GetEffectValue(GameEffect effect, const AbsBuffParam* param) {
    const auto found = mEffectValues.find(effect);
    return found == mEffectValues.end() ? EffectValue() : EffectValue(found->second);
}

void BattleOfficerDataProvider::SetOffice(const SFSObject& holder, int32_t officeId) {
    WorldMapThroneController& throne = Systems().WorldMap()->ThroneController();
    // Office 0 stands for none and is passed to the map as an empty text.
    const std::string officer = officeId == 0 ? "" : std::to_string(officeId);
    throne.SetWorldMapTileOfficer(holder.EnsureGetLong("pointId"), officer);
    if (holder.EnsureGetUtfString("uid") != mParentSystem.PlayerInfo.Uid) return;
    mParentSystem.PlayerInfo.BattleOfficerId.SetValue(officeId);
    throne.SetOfficer(officer);
    UpdateEffects();
}

void BattleOfficerDataProvider::OnSomeoneAssignedBattleOfficer(const SFSObject& data) {
    const int32_t id = data.EnsureGetInt("officer");
    SetOffice(data, id);
    const auto office = OfficeConfig::GetDataById(id);
    // The announcement is for ids above the king's that have a row in the table; the office itself
    // is set already.
    if (id <= OfficersModel::KingId || !office) return;
    // "{0} has been declared the kingdom's {1}.", "{0} has been appointed {1}."
    const int32_t text = id >= OfficersModel::FirstPunishment ? 110080 : 110079;
    UIManager::CreateAnnounceToast(
        Lang::GetString(text, AsTyped(data.EnsureGetUtfString("o")), Lang::GetString(office->Name)));
}
