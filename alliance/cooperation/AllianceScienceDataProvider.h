#pragma once
// What the alliance has researched.

#include "app/KelBaseSystem.h"
#include "config/AllianceTables.h"
#include "effects/EffectProviders.h"
#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

class AllianceSystem;

class AllianceScienceModel : public ISFSModel {
public:
    Ptr<const Alliance_ScienceConfigLine> Config;
    int32_t ItemId = 0, Level = 0;
    std::string Para2;  // its value, as its description shows it

    void ParseFrom(const SFSObject& data) override { Unbuilt(); }
    void ParseFrom(const std::string& item);  // as mails have it: id;level;value
    std::string GetDescription() const;
};

class AllianceScienceDataProvider : public KelSystemController<AllianceSystem>, public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    int32_t AllSuperWeaponNowNum = 0, AllSuperWeaponMaxNum = 0, AllianceWeaponChargeLimit = 0;
    void InitAllianceDataProvider() { Unbuilt(); }
    void ClearAllianceScience() { Unbuilt(); }
    void AddAllianceScienceModel(const Ref<AllianceScienceModel>& model) { Unbuilt(); }
    Ref<AllianceScienceModel> GetAllianceScienceModelByID(int32_t id) const { return Unbuilt(); }
    void NotifyScienceModelChanged(const Ref<AllianceScienceModel>& model) { Unbuilt(); }

    std::string Name() const override { return "AllianceScienceDataProvider"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override {
        return Unbuilt(), EffectValue();
    }
};
