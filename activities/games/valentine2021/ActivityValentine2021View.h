#pragma once
// The factory's page: on one tab the team is formed or the game is played, on the other are the quests.

#include <optional>

#include "activities/games/valentine2021/ActivityValentine2021.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class HeadSeats;

namespace Valentine2021 {

class ActivityValentine2021View : public UIItem {
public:
    ActivityValentine2021View();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);  // and asks for what it shows
    void RefreshView();

    const Ref<ActivityValentine2021> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mFactory;
    Ref<ActivityTaskList> mTasks;
    bool mMustShowTeams = false;  // he came for the open teams, and sees them once no game is under way
};

// Before a game: his team, and what he has earned so far.
class Valentine2021PreView : public UIItem {
public:
    Valentine2021PreView();

    void ClickTeam();  // shows the open teams

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshTitleView();
    void RefreshTeam();

    void OnClickStartGame();
    void OnClickDropOut();
    void OnClickHead();

    const Ref<ActivityValentine2021> mActivity;
    Ref<HeadSeats> mSeats;
    Ref<StyledText> mLeftText, mScore, mHint;
    std::vector<Ref<StyledText>> mChocolates;
    Ref<StyledButton> mStartButton, mLeaveButton;
};

class Valentine2021Material;

// The game: orders that run out, and the bench on which they are filled.
class Valentine2021StartView : public UIItem {
public:
    Valentine2021StartView();

private:
    using Order = Valentie2021Model::Valentine2021TaskModel;

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshTitleView();
    void ShowOrders();
    void ShowOrderTimes();
    void RefreshMaterialsView();
    void ShowGame();  // as it stands now, or its result
    void OnTaskCompleted(int32_t id);
    void AddMaterial(EnumValentineMaterialType kind, int32_t change);
    void OnClickCreate();

    const Ref<ActivityValentine2021> mActivity;
    Ref<HeadSeats> mSeats;
    Ref<StyledText> mLeftText, mScore;
    std::vector<Ref<StyledText>> mChocolates;
    Ref<TableView> mOrders;
    Ref<Node> mNoOrder;
    RefList<Valentine2021Material> mBench;
    Valentie2021Model::Materials mSelectedMaterials;
    std::optional<std::set<int32_t>> mShownOrders;  // their ids; none before the first look
    SerialDisposable mTicks;
};

}  // namespace Valentine2021
