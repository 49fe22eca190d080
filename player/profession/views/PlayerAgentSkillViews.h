#pragma once
// The windows of a profession's skills. They only show and choose; the page that opens them sends.

#include "player/profession/views/LordUpgradeView.h"
#include "player/profession/views/PlayerAgentSkillParts.h"
#include "ui/bars/UIActionBarBaseView.h"

// Learns a skill, or raises it.
class PlayerAgentSkillUpgradeView : public LordUpgradeView {
public:
    static void Open(const PlayerAgentSkillModel& model, Callback<PlayerAgentSkillModel> onConfirm);

private:
    void OnBind(Binder& node) override;
    void RefreshView();

    Ref<PlayerAgentSkillCell> mUpgradedSkill;
    Ref<StyledButton> mConfirmButton;
    PlayerAgentSkillModel mModel;
    Callback<PlayerAgentSkillModel> mOnConfirmClicked;
};

// Picks the three skills of a special one.
class PlayerAgentSpecialSkillActivationView : public UIActionBarBaseView {
public:
    static void Open(const PlayerAgentSkillModels& skills, Callback<PlayerAgentSkillModels> onConfirm);

    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnClickConfirm();
    void Choose(const PlayerAgentSkillModels& skills);

    Ref<PlayerAgentSkillListPage> mSkillListPage;
    Callback<PlayerAgentSkillModels> mOnChosen;
};

// What skills do.
class PlayerAgentSkillDesView : public UIActionBarBaseView {
public:
    static void Open(const PlayerAgentSkillModels& skills);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

    Ref<TableView> mSkillRows;
};

// His special skills; one is in use.
class PlayerAgentSpecialSkillDesView : public UIAlertBody {
public:
    static void Open(const RefList<AgentSpecSkill>& skills, Callback<Ref<AgentSpecSkill>> onActive);

private:
    void OnBind(Binder& node) override;

    Ref<TableView> mSkillRows;
};
