#pragma once
// How a skill of a profession is shown: its icon with its state, and a page of ten.

#include "player/profession/PlayerAgentInfo.h"
#include "ui/core/UIObject.h"

// A skill, or a place for one.
struct PlayerAgentSkillModel {
    enum class AgentSkillState {
        None = 0,
        Normal = 1,     // learned
        Unlearned = 2,  // he can learn it
        Locked = 3,
        Add = 4,        // a place
        LockedAdd = 5,  // one that isn't open yet
    };

    Ref<::AgentNormalSkill> AgentNormalSkill;  // none in a place
    AgentSkillState OverrideState{};

    AgentSkillState State() const;
    bool IsMaxLevel() const { return AgentNormalSkill->Level.Value() >= AgentNormalSkill->MaxLevel; }
    static std::vector<PlayerAgentSkillModel> ConvertAgentNormalSkillModelList(
        const RefList<::AgentNormalSkill>& skills, AgentSkillState overrideState = AgentSkillState::None);
};
using PlayerAgentSkillModels = std::vector<PlayerAgentSkillModel>;

class PlayerAgentSkillCell : public UIItem {
public:
    Callback<Ptr<PlayerAgentSkillCell>> OnCellClicked;
    const PlayerAgentSkillModel& Model() const { return mModel; }
    void SetData(const PlayerAgentSkillModel& model);  // it follows the skill's level
    void SetAsSelect(bool isSelected) { mSelectedMark->SetActive(isSelected); }

private:
    void OnBind(Binder& node) override;
    void RefreshSkillData();
    void SetState(PlayerAgentSkillModel::AgentSkillState state);

    Ref<AdvancedImage> mBackground, mIcon, mLevelBackground;
    Ref<StyledText> mLevel;
    Ref<Node> mLock, mSelectedMark, mAddMark;
    PlayerAgentSkillModel mModel;
    SerialDisposable mLevelListener;
};

class PlayerAgentSkillListPage : public UIItem {
public:
    enum class OperationMode { Click, Select };

    Callback<Ptr<PlayerAgentSkillCell>> OnCellClicked;  // in both modes
    // Select picks up to selectableCount learned skills; a further one replaces the first.
    void SetOperationMode(OperationMode mode, size_t selectableCount = 1);
    const RefList<PlayerAgentSkillCell>& SelectedSkills() const { return mSelectedSkills; }
    void SetSkillList(const PlayerAgentSkillModels& skills);

private:
    void OnBind(Binder& node) override;
    void OnSkillCellClicked(Ptr<PlayerAgentSkillCell> cell);

    static constexpr size_t slots = 10;
    RefList<PlayerAgentSkillCell> mSkills, mSelectedSkills;
    RefList<StyledText> mNames;
    OperationMode mMode{};
    size_t mSelectableCount = 1;
};
