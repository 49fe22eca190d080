#pragma once
// The robots' windows: all of them in a grid, and a page for each. Until he has chosen one for his city there is only
// one page.

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"
#include "ui/bars/UIActionBarBaseView.h"

class CenterOnChildTableView;

namespace CrazyRobot {

class CrazyRobotOperation;
enum RobotTab : int32_t;

class CrazyRobotView : public UIActionBarBaseView {
public:
    CrazyRobotView();
    static void Open(const std::string& robotId, RobotTab tab = {});

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    std::string FrontRobot() const;
    void ShowRobots();
    void OnFirstShown(int index);
    void ShowArrows(int index);

    const Ref<CrazyRobotOperation> mActivity;
    RefList<CrazyRobotModel> mRobots;
    std::string mFirstRobotId;  // the robot to bring to the front; empty once that is done
    RobotTab mFirstTab{};       // of its page
    Ref<CenterOnChildTableView> mPages;
    Ref<Node> mLeftButton, mRightButton;
};

class CrazyRobotListView : public UIActionBarBaseView {
public:
    CrazyRobotListView();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshTableView();
    void PointAtChapterTask();

    const Ref<CrazyRobotOperation> mActivity;
    Ref<TableView> mRobotGrid;
};

}  // namespace CrazyRobot
