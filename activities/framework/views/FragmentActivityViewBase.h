#pragma once
// The frame of events: a tab for each one of a group, as they were when it opened, and the page of the chosen one.
// ActivityUIControl opens it.

#include "activities/framework/ActivityInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class FragmentActivityViewBase : public UIActionBarBaseView {
public:
    FragmentActivityViewBase() { SetAsset("activity"); }

    void SetData(ActivityInfo& entry);
    void ShowDefault(EnumActivityDisplayGroup group);
    void SwitchToActivity(EnumActivityEventType type);  // if it has a tab
    void SetActionTitle(const std::string& title) { ActionProvider->SetTitle(title); }
    Ptr<UIItem> SubView() const { return mSubView; }

    void OnResume() override;

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ListGroup(EnumActivityDisplayGroup group);
    void OpenOn(const Ref<ActivityInfo>& entry);
    void OnShowSubActivityView(const Ref<ActivityInfo>& entry);
    void ShowTabs();
    void ShowEventSchedule();

    Ref<TableView> mTabs;
    Ref<Node> mCenter, mJapanLaw, mLblEmpty;
    EnumActivityDisplayGroup mViewType = EnumActivityDisplayGroup::Activity;
    RefList<ActivityInfo> mActivityInfoList;
    Ref<ActivityInfo> mCurEntry;
    Ref<UIItem> mSubView;
};

// For an event's ShowInActivityFrame.
void SetActivityTitle(UIContainer& frame, const std::string& title);

// The page of an event that has none.
class FragmentActivityNormalSubView : public UIItem {
public:
    FragmentActivityNormalSubView() { SetAsset("activity"); }
    void SetData(const std::string& titleName);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLblTitle;
};
