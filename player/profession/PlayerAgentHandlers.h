#pragma once
// The requests of the lord's profession. A Callback<bool> is told whether it went well, after any change.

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

    void DoUpgradeAgenNormalSkill(int32_t skillId, Callback<bool> onUpgrade);  // learns or raises it
    void DoChooseSpecSkill(int32_t specSkillId, Callback<bool> onChoose);
    // Unless all are learned, he goes back to the default skill; if he has it already, `onActive` isn't called.
    void DoTryActiveSpecSkill(const SkillIds& skillIds, Callback<bool> onActive);

    // His last choice of three is kept on this device.
    static std::string GetSaveKey();
    RefList<AgentNormalSkill> GetSkillListInSlot() const;  // an id that is no skill any more gives an empty entry
    Ptr<AgentSpecSkill> GetAgentSpecSkill(const SkillIds& formula) const;  // which exactly these make, in this order

    Ptr<AgentSpecSkill> IsValidActiveFormula(const SkillIds& chosen) const;  // the one of his profession that they make
    static bool IsValidFormula(const SkillIds& chosen, const SkillIds& formula);  // in any order

private:
    bool AreAllLearned(const SkillIds& skillIds) const;
    void SaveChoice(const SkillIds& skillIds) const;
    void OnSpecSkillChosen(const SFSObject& reply);
    void OnUpgraded(const SFSObject& reply, int32_t skillId);
};
