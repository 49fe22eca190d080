#pragma once
// The lord's profession on the heroes' screen: the page of the one he has, or the choice of one.

#include "ui/bars/UIActionProvider.h"
#include "ui/core/UIObject.h"

class PlayerAgentInfoView;
class PlayerAgentSkillListView;

class PlayerAgentContainerView : public UIItem {
public:
    enum class ViewContent { AgentSkillListView = 0, SelectAgentView = 1 };

    Callback<EShowSafeBound> SetParentSafeBound;
    void SetSafeBound();  // tells its parent
    void ShowViewContent(ViewContent content);
    void SelectTabByIndex(int32_t index);  // of his profession's page

private:
    void OnInitializeComponent() override;
    void OnShow() override { SetSafeBound(); }
    void OnHide() override { SetParentSafeBound(EShowSafeBound::enUpSafeBound); }

    Ref<PlayerAgentSkillListView> mSkillListView;
    Ref<PlayerAgentInfoView> mAgentInfoView;
};
