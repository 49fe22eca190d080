#pragma once
// The requests of the lord's profession. Callbacks are told whether it went well, after the profession has changed.

#include "app/KelBaseSystem.h"
#include "player/profession/PlayerAgentInfo.h"
#include "ui/items/ItemPresenterInfo.h"

class PlayerSystem;

// Takes a profession, or another one.
class PlayerAgentChooseHandler : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    // What a change gives back. The server is asked once, until he changes or opens the choice anew.
    void OnReady2ChangeAgent(Callback<ItemPresenterInfoList> onReturn);
    void ForgetReturnList() { mIsReturnListOld = true; }
    void DoChooseAgent(EnumPlayerAgentType type, Callback<bool> onChosen);

private:
    void OnAgentChosen(const SFSObject& reply, bool isChange);
    void ForgetSavedChoice();

    ItemPresenterInfoList mReturnList;
    bool mIsReturnListOld = true;
};

// Learns skills, and makes special ones of three of them.
class PlayerAgentHandler : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    using SkillIds = std::vector<int32_t>;

    void DoUpgradeAgenNormalSkill(int32_t skillId, Callback<bool> onUpgrade);
    void DoChooseSpecSkill(int32_t specSkillId, Callback<bool> onChoose);
    // Without a learned skill in each place he goes back to the default one.
    void DoTryActiveSpecSkill(const SkillIds& skillIds, Callback<bool> onActive);

    // His last choice of three, kept on this device. What isn't a skill any more is none.
    static std::string GetSaveKey();
    RefList<AgentNormalSkill> GetSkillListInSlot() const;
    Ptr<AgentSpecSkill> GetAgentSpecSkill(const SkillIds& formula) const;  // which exactly these make, in this order

    Ptr<AgentSpecSkill> IsValidActiveFormula(const SkillIds& chosen) const;  // the one of his profession that they make
    static bool IsValidFormula(const SkillIds& chosen, const SkillIds& formula);  // in any order

private:
    bool AreAllLearned(const SkillIds& skillIds) const;
    void SaveChoice(const SkillIds& skillIds) const;
    void OnSpecSkillChosen(const SFSObject& reply);
    void OnUpgraded(const SFSObject& reply, int32_t skillId);
};
