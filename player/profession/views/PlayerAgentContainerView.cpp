#include "player/profession/views/PlayerAgentContainerView.h"

#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/views/PlayerAgentInfoView.h"
#include "player/profession/views/PlayerAgentSkillListView.h"

void PlayerAgentContainerView::OnInitializeComponent() {
    ShowViewContent(PlayerAgents().HasSelectedAgent() ? ViewContent::AgentSkillListView : ViewContent::SelectAgentView);
}

// The view for the choice is created each time, as it lists only the professions that he doesn't have.
void PlayerAgentContainerView::ShowViewContent(ViewContent content) {
    const bool chooses = content == ViewContent::SelectAgentView;
    if (mAgentInfoView) mAgentInfoView->Destroy();
    if (chooses) {
        if (mSkillListView) mSkillListView->Hide();
        mAgentInfoView = AddSubitemToNode<PlayerAgentInfoView>();
        mAgentInfoView->OnDone = {this, [this] { ShowViewContent(ViewContent::AgentSkillListView); }};
    } else if (mSkillListView) {
        mSkillListView->Show();
    } else {
        mSkillListView = AddSubitemToNode<PlayerAgentSkillListView>();
        mSkillListView->OnChange = {this, [this] { ShowViewContent(ViewContent::SelectAgentView); }};
    }
    SetSafeBound();
}

// The choice has buttons at its lower edge, so it also needs the bar over a phone's lower cut-out.
void PlayerAgentContainerView::SetSafeBound() {
    SetParentSafeBound(mAgentInfoView ? EShowSafeBound::enDoubleSafeBound : EShowSafeBound::enUpSafeBound);
}

void PlayerAgentContainerView::SelectTabByIndex(int32_t index) {
    if (mSkillListView) mSkillListView->SelectTabByIndex(index);
}
