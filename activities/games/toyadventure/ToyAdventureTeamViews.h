#pragma once
// The event's page. It shows the team until the adventure begins.

#include "activities/games/toyadventure/ToyAdventureModels.h"
#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;

namespace ToyAdventure {

class ActivityToyAdventure;

// The team, or the map once he is on his way.
class ToyAdventureMainView : public UIItem {
public:
    ToyAdventureMainView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshViewByState(EnumToyAdventureState state);

    const Ref<ActivityToyAdventure> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mContent;
    std::optional<bool> mShowsMap;  // none: the page is still empty
};

class ToyAdventurePrepareView : public UIItem {
public:
    ToyAdventurePrepareView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshViewByState(EnumToyAdventureState state);
    void RefreshMembers();
    bool IsRefusedWithoutAlliance();
    void OnClickCreate();
    void OnClickJoin();
    void OnClickStart();

    const Ref<ActivityToyAdventure> mActivity;
    Ref<Node> mWithoutTeam, mWithTeam, mTeamMembers;
    Ref<StyledText> mTeamCount;
    Ref<StyledButton> mStartButton;
};

// The alliance's teams that have room.
class ToyAdventureTeamListDlg : public UIAlertBody {
public:
    ToyAdventureTeamListDlg();
    void SetData(const RefList<ToyAdventureTeam>& teams);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const Ref<ActivityToyAdventure> mActivity;
    Ref<TableView> mTeams;
};

}  // namespace ToyAdventure
