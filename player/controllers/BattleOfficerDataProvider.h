#pragma once
// Who gets and loses an office of the kingdom, and what the player's own one grants.

#include <map>

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"

class PlayerSystem;

class BattleOfficerDataProvider : public KelSystemController<PlayerSystem>, public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    void UpdateEffects();
    void OnSomeoneAssignedBattleOfficer(const SFSObject& data);
    void OnSomeoneRemovedBattleOfficier(const SFSObject& data) { SetOffice(data, 0); }

    std::string Name() const override { return "战场官职"; }  // offices of battle
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

protected:
    void OnLoaded() override;

private:
    void SetOffice(const SFSObject& holder, int32_t officeId);

    std::map<GameEffect, float> mEffectValues;
};
