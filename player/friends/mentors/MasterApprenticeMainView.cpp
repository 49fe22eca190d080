#include "player/friends/mentors/MasterApprenticeMainView.h"

#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "player/friends/mentors/MasterApprenticeRelationshipView.h"
#include "player/friends/mentors/MasterApprenticeTaskView.h"
#include "ui/ViewParts.h"

void MasterApprenticeMainView::OnBind(Binder& node) {
    node("TabBtn", mTabs);
    node("Content/Relationships", mRelationships)("Content/Tasks", mTasks);
}

void MasterApprenticeMainView::OnInitializeComponent() {
    // Needs no callback: the red dots follow by themselves, and a tab of tasks is drawn when he chooses it.
    const auto reloadTasks = [] { Mentors().GetTaskList(); };
    mTabs->InitTabs({Lang::GetString("master_2"),    // "Relations"
                     Lang::GetString("master_3"),    // "My tasks"
                     Lang::GetString("master_4")});  // "As a master"
    mTabs->PreToggleOnCheck = {this, &MasterApprenticeMainView::CheckTab};
    mTabs->onTabChanged.AddListener({this, &MasterApprenticeMainView::ShowSelectedTab});
    ShowSelectedTab();
    Mentors().RedPoint.Subscribe({this, &MasterApprenticeMainView::ShowRedPoints}).AddTo(Disposables());
    Mentors().RefreshRelationShipViewSubject.Subscribe({this, reloadTasks}).AddTo(Disposables());
    Mentors().GetRequestList(nullptr);  // the push of a new one only lights the red dot
    Mentors().GetTaskList({this, &MasterApprenticeMainView::ShowSelectedTab});
}

bool MasterApprenticeMainView::CheckTab(int32_t tab) {
    const MasterApprenticeModel& model = Mentors().MasterApprenticeModel;
    const char* refusal = nullptr;
    if (tab == ApprenticeTasks && !model.HasMaster()) refusal = "master_50";  // "Find a master first. Then there..."
    if (tab == MasterTasks && !model.HasApprentice()) refusal = "master_51";  // "Find an apprentice first. Then..."
    if (refusal) UIManager::CreateConfirmAlert(Lang::GetString(refusal));
    return !refusal;
}

void MasterApprenticeMainView::ShowSelectedTab() {
    const int32_t tab = mTabs->SelectedIndex();
    mRelationships->SetActive(tab == Relationships);
    mTasks->SetActive(tab != Relationships);
    if (tab != Relationships) mTasks->ShowTasksOf(tab == MasterTasks);
    ShowRedPoints();
}

void MasterApprenticeMainView::ShowRedPoints() {
    const MasterApprenticeModel& model = Mentors().MasterApprenticeModel;
    const bool asks[] = {model.HasRequests(), model.GetApprenticeTaskRedPoint(), model.GetMasterTaskRedPoint()};
    for (int32_t tab = Relationships; tab <= MasterTasks; ++tab)
        mTabs->SetRedPoint(tab, asks[tab] && tab != mTabs->SelectedIndex());
}
