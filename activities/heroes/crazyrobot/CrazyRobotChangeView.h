/*
 * Pairs a card with the window that uses it for both slots and for the list of candidates. Open is
 * the way in: it takes what to do on confirming and on taking the robot out, and the window keeps
 * both until a button is pressed.
 */
#pragma once
// Chooses the robot that goes into a battle.

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"
#include "ui/items/ItemPresenter.h"
#include "ui/windows/CommonChangeView.h"

namespace CrazyRobot {

// A robot's card, or an empty place for one. Presenters show robots with it.
class CrazyRobotChangeCell : public UIItem, public IPresenterContextView {
public:
    void SetData(const Ref<CrazyRobotModel>& robot);
    void SetSelected(bool value) { mSelectedMark->SetActive(value); }
    void SetClickAction(Callback<> action) { mOnClick = std::move(action); }

    // Presenters know only the general item type, so the context is cast to a robot before it is
    // drawn.
    void SetContext(const Ref<ItemPresenterInfo>& ctx) override { SetData(Cast<CrazyRobotModel>(ctx)); }
    // Left empty because a press on this card runs mOnClick instead.
    void OnDefaultClickedHandler() override {}
    void SetGray(bool gray) override {}

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mIcon;
    Ref<Node> mSelectedMark;
    Callback<> mOnClick;
};

class CrazyRobotChangeView : public CommonChangeViewWrapper<CrazyRobotChangeCell, CrazyRobotModel> {
public:
    static void Open(const Ref<CrazyRobotModel>& current, Callback<Ref<CrazyRobotModel>> onConfirm,
                     Callback<> onDemount);

private:
    void UpdateTargetViewByContext(CrazyRobotChangeCell& cell, const Ref<CrazyRobotModel>& robot) override;
    std::vector<CommonChangeEffectInfoModel> GetPropertyList() override;
    void OnConfirmClicked() override;
    void OnDemountClicked() override;
    void ShowCandidates();
    void Pick(const Ref<CrazyRobotModel>& robot);

    // Set only if there is at least one candidate.
    Ref<TableView> mCandidates;
    Callback<Ref<CrazyRobotModel>> mOnConfirm;
    // Called only if a robot is in the left slot; the window closes either way.
    Callback<> mOnDemount;
};

}  // namespace CrazyRobot
