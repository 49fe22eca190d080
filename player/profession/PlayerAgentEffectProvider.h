#pragma once
// The lord's profession: which he has, what it grants, and who sends its requests. Gems and qualifications count, too.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "player/profession/PlayerAgentInfo.h"

class PlayerSystem;

class PlayerAgentEffectProvider : public KelSystemController<PlayerSystem>, public ISystemEffectProviderInterface {
public:
    static constexpr int32_t SLOT_NUM_SPEC_SKILL = 3;  // skills that make a special one

    explicit PlayerAgentEffectProvider(PlayerSystem& system);
    void OnInitialize();
    void ParseFrom(const SFSObject& profession) { ParseAgentData(profession); }

    class AgentGemControl& AgentGemControl;              // gems/AgentGemControl.h
    class PlayerAgentChooseHandler& AgentChooseHandler;  // PlayerAgentHandlers.h
    class PlayerAgentHandler& AgentHandler;              // PlayerAgentHandlers.h

    // ---- professions ----
    EnumPlayerAgentType CurAgentType{};
    const RefList<PlayerAgentInfo>& AllAgentList() const { return mAgents; }
    RefList<PlayerAgentInfo> GetAgentList() const;  // all but his own
    Ptr<PlayerAgentInfo> GetAgentInfo(EnumPlayerAgentType type) const;
    Ptr<PlayerAgentInfo> GetCurrentAgentInfo() const { return GetAgentInfo(CurAgentType); }
    bool HasSelectedAgent() const { return CurAgentType != EnumPlayerAgentType::None; }
    Ref<ItemInfo> GetChangeAgentNeedItem() const;  // what a change costs

    // ---- whether they are open to him ----
    int32_t UnlockPlayAgent_MainBuildingLv = 0;
    bool IsUnlockPlayAgent() const;
    bool CanShowPlayerAgentEntrance() const;
    void TellUnlockLevel() const;

    // ---- skills, of all professions ----
    void AddSkill(const Ref<AbsAgentSkill>& skill) { mSkills[skill->Id] = skill; }
    Ptr<AbsAgentSkill> GetSkill(int32_t skillId) const { return mSkills.Get(skillId); }
    bool IsUnlockSpecSkillSlot(int32_t slotIndex) const;
    int32_t GetUnlockLevelSpecSkillSlot(int32_t slotIndex) const;
    bool IsUnlcokSpecSkill() const;  // all of its slots are open

    // ---- from the server ----
    void ParseAgentData(const SFSObject& profession);
    void SetActiveSpecSkill(int32_t skillId);
    void SetCurrentUsingSpecSkill(int32_t skillId);
    void ParseCurrentSpecSkillData(const SFSArray& effects);

    std::string Name() const override { return "PlayerAgent"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

protected:
    void OnLoaded() override;

private:
    void ResetSkills();
    void UseDefaultSpecSkill();  // puts it in use if all slots are open

    RefList<PlayerAgentInfo> mAgents;
    OrderedMap<int32_t, Ref<AbsAgentSkill>> mSkills;
    int32_t mSlotUnlockLevels[SLOT_NUM_SPEC_SKILL] = {};
    int32_t mChangePriceItemId = 0, mChangePriceCount = 0;
};
