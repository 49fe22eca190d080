#pragma once
// The lord's profession, its gems and qualifications, and his talents.

#include "app/KelBaseSystem.h"
#include "config/ConfigEnums.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class PlayerSystem;

struct PlayerAgentInfo {
    std::string Name, Icon;
};

class PlayerAgentEffectProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    EnumPlayerAgentType CurAgentType{};
    struct {
        ReactiveProperty<bool> IsUnEquipGem;
        void UpdateGemEffects(const SFSObject& gems) { Unbuilt(); }
    } AgentGemControl;

    Ptr<const PlayerAgentInfo> GetAgentInfo(EnumPlayerAgentType type) const { return Unbuilt(), nullptr; }
    void OnInitialize() { Unbuilt(); }
    void ParseFrom(const SFSObject& profession) { Unbuilt(); }
};

class AgentQualificationController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
};

class LordTalentEffectProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    void ParseFrom(const SFSObject& talent) { Unbuilt(); }
    bool CanShowLordTalentRedTip() const { return Unbuilt(); }
};
