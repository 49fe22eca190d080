#pragma once
// The robots' windows: all of them in a grid, and a page for each. Until he has chosen one for his city there is only
// one page.

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"
#include "ui/bars/UIActionBarBaseView.h"

class CenterOnChildTableView;

namespace CrazyRobot {

class CrazyRobotOperation;

class CrazyRobotView : public UIActionBarBaseView {
public:
    CrazyRobotView();
    static void Open(const std::string& robotId, int32_t tab = 0);

private:
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    std::string FrontRobot() const;
    void ShowRobots();
    void ShowArrows(int index);

    const Ref<CrazyRobotOperation> mActivity;
    RefList<CrazyRobotModel> mRobots;
    std::string mOpenRobotId;  // the robot to bring to the front; empty once that is done
    int32_t mOpenTab = 0;      // the tab of its page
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
