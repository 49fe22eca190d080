#pragma once
// The frame of events: a tab for each one of a group, as they were when it opened, and the page of the chosen one.
// ActivityUIControl opens it.

#include "activities/framework/ActivityInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class UIYesNoAlert;

class FragmentActivityViewBase : public UIActionBarBaseView {
public:
    void SetData(ActivityInfo& entry);
    void ShowDefault(EnumActivityDisplayGroup group);
    void SwitchToActivity(EnumActivityEventType type);  // if it has a tab
    void SetActionTitle(const std::string& title) { ActionProvider->SetTitle(title); }
    Ptr<UIItem> SubView() const { return mSubView; }
    void AskBeforeLeaving(const std::string& question);  // empty: no longer, even if he is being asked now

    void OnResume() override;
    bool OnKeyBack() override;
    Ptr<Node> PageRoot() const override { return mCenter; }
    Callback<> OnPageFailed() override;

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ListGroup(EnumActivityDisplayGroup group);
    void OpenOn(const Ref<ActivityInfo>& entry);
    void ShowPageOf(const Ref<ActivityInfo>& entry);
    void ShowTabs();
    void ScrollToTab(const Ref<ActivityInfo>& entry, bool isGliding);
    void ShowEdges();
    void OnClickTab(const Ref<ActivityInfo>& entry);
    void LeavePage(Callback<> leave);
    void OpenAnew();
    void ShowEventSchedule();

    Ref<TableView> mTabs;
    Ref<Node> mEarlierTabs, mLaterTabs, mCenter, mJapanLaw, mEmptyHint, mFailed;
    EnumActivityDisplayGroup mGroup = EnumActivityDisplayGroup::Activity;
    RefList<ActivityInfo> mEntries;
    Ref<ActivityInfo> mShownEntry, mChosenEntry;  // whose page is shown, and which tab was pressed last
    Ref<UIItem> mSubView;
    std::string mQuestion;  // asked before he leaves the page
    Weak<UIYesNoAlert> mAskingNow;
    SerialDisposable mOpening;
};

// For an event's ShowInActivityFrame.
void SetActivityTitle(UIContainer& frame, const std::string& title);

// For an event on whose page a game runs against the clock: he is asked before he leaves it, until that has ended.
void GuardRunningGame(const IGameActivity& activity, bool isRunning);

// The page of events without one of their own.
class FragmentActivityNormalSubView : public UIItem {
public:
    void SetData(const std::string& titleName);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle;
};
