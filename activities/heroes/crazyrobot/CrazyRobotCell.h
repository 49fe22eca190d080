/*
 * Keeps the bound robot, the tabs and the state of a running celebration together, since presses
 * and timed callbacks need them long after Binding has returned. Binding has to come before
 * SelectTab, whose redraw uses the bound robot.
 */
#pragma once
// A robot's page: the robot, its tabs, and what the next step of the shown one costs.

#include "activities/heroes/crazyrobot/CrazyRobotTabs.h"
#include "engine/anim/Tween.h"
#include "ui/core/UIObject.h"

class CrazyRobot3DView;
class ItemCardWithNumber;

namespace CrazyRobot {

class CrazyRobotOperation;
// Declared with its underlying type, so it can be passed by value here without its list of tabs.
enum RobotTab : int32_t;

class CrazyRobotCell : public UIItem {
public:
    CrazyRobotCell();
    void Binding(const Ref<CrazyRobotModel>& robot);
    void SelectTab(RobotTab tab);  // does nothing if the robot has no such tab

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    bool HasTab(RobotTab tab) const;
    void RefreshView();
    void RefreshTabView();
    CrazyRobotTab& SelectedTab() const;
    void ShowCosts(std::vector<CrazyRobotTab::Cost> costs);
    void ShowCost(ItemCardWithNumber& card, const CrazyRobotTab::Cost& cost);
    void ShowButton(const CrazyRobotTab::ButtonLook& look);

    void OnClickConfirm();
    void OnClickCondition(const CrazyRobotNiModel& need);
    void OnUpgraded();
    Ptr<Node> Play(const std::string& effect, Ptr<Node> target);
    void EndEffects();

    const Ref<CrazyRobotOperation> mActivity;
    Ref<CrazyRobotModel> mModel;
    // Compared by id and not by object, because fresh data can bring a new model for the same
    // robot, and its tab should then stay.
    std::string mShownRobotId;
    Ref<UIHotImage> mRobotPicture;
    Ref<CrazyRobot3DView> mRobot;
    Ref<Node> mHint, mLevelBadge, mInfoButton, mCostPart, mCostRow, mEffectPlace;
    Ref<StyledText> mHintText, mLevel, mBonusTitle, mSkillTip;
    Ref<StyledTabView> mTabs;
    Ref<CrazyRobotAttributes> mAttributes;
    Ref<CrazyRobotSkills> mSkills;
    Ref<CrazyRobotWeapon> mWeapon;
    Ref<StyledButton> mConfirmButton;
    // The cards of the costs shown now, from which the upgrade effects start.
    RefList<ItemCardWithNumber> mCostCards;
    // The effects of the current stage only; the next stage removes them.
    RefList<UIEffectProperty> mEffects;
    // Null until the first upgrade. While it is active, the confirm button does nothing.
    Ref<TweenSequence> mCelebration;
};

}  // namespace CrazyRobot
