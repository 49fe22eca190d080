#pragma once
// The page of the lord's profession: its skills, the special one that three of them make, qualifications and gems.

#include "player/profession/views/PlayerAgentSkillParts.h"

class AgentGemView;
class QualificationView;

enum class EnumPlayerAgentView { Skill = 0, Special = 1, Gem = 2 };  // Special: the qualifications

class PlayerAgentSkillListView : public UIItem {
public:
    Callback<> OnChange;  // he wants another profession
    void SelectTabByIndex(int32_t index);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void ShowTab(int32_t index);
    void SetData();
    void ShowSpecialSkill();

    void OnClickSkill(Ptr<PlayerAgentSkillCell> cell);
    void UpgradeSkill(const PlayerAgentSkillModel& model);
    void OnClickChooseSkill(int slot);
    void MakeSpecialSkill(const PlayerAgentSkillModels& skills);
    void OnClickSpecialSkill();
    void OnClickSkillDetails();
    Callback<bool> RefreshWhenDone();

    Ref<StyledTabView> mTabs;
    Ref<Node> mRedDot, mSpecialSkillPart;
    RefList<Node> mPages;  // of the tabs
    Ref<UIHotImage> mPoster;
    Ref<AdvancedImage> mAgentIcon, mSpecialSkillIcon;
    Ref<StyledText> mAgentName;
    RefList<PlayerAgentSkillCell> mChosenSkills;
    Ref<PlayerAgentSkillListPage> mSkillPage;
    Ref<AgentGemView> mAgentGemView;
    Ref<QualificationView> mQualificationView;
    PlayerAgentSkillModels mAgentNormalSkills;
    Ref<PlayerAgentInfo> mAgent;
};
