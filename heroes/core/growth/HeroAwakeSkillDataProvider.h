#pragma once
// What awake skills there are, and what their levels give.

#include "app/KelBaseSystem.h"
#include "config/HeroSkillTables.h"
#include "engine/core/Unbuilt.h"

class HeroSystem;

class HeroAwakeSkillDataProvider : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    static Ptr<const AwakeskillConfigLine> GetAwakeSkillCfgBySkillId(int32_t skillId) {
        return AwakeskillConfig::LastBy<&AwakeskillConfigLine::Skill_Id>(skillId);
    }
    void ForgetAwakeSkillPreview(const std::string& uuids, Callback<> onConfirm) { Unbuilt(); }
    static float GetAwakeSkillEffectValue(int32_t skillId, int32_t lv) { return Unbuilt(); }
    static int32_t GetAwakeSkillPowerBySkillId(int32_t skillId, int32_t skillLv) { return Unbuilt(); }
};
