#pragma once
// The steps of a barracks that are raised one by one, each in its own window.

#include "city/buildings/conditions/UpgradeCondition.h"
#include "city/troops/strength/SoldierStrengthController.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

void ShowArmyCrystalItems();  // call it if he lacks crystals

// Requires a level of another step. It keeps the state from when it was created.
class UpgradeConditionSoldierStrength : public IUpgradeCondition {
public:
    UpgradeConditionSoldierStrength(const Ref<SoldierStrengthModel>& model, int32_t level);
    const Ref<SoldierStrengthModel> Model;
    const int32_t ConditionLevel;
    std::string Text() const;
};

class SoldierStrengthenTechCard : public UIItem {
public:
    void ShowView(const SoldierStrengthModel& model);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mFrame, mIcon;
};

class SoldierStrengthSkillListView : public UIActionBarBaseView {
public:
    static void Open(EnumBuildingType barracks);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowView(EnumBuildingType barracks);

    Ref<TableView> mRows;
};

// Raises one step.
class SoldierStrengthenSkillView : public UIAlertBody {
public:
    void ShowView(Ref<SoldierStrengthModel> model);

private:
    void OnBind(Binder& node) override;
    void ShowLevel();
    void ShowConditions();
    void OnStrengthClick();

    Ref<StyledText> mTitle, mProgressText, mDescriptionText, mCurrentText, mNextText, mConditionsTitle;
    Ref<Slider> mProgressBar;
    Ref<SoldierStrengthenTechCard> mCard;
    Ref<TableView> mRows;
    Ref<IconNumberButton> mStrengthenButton;
    Ref<SoldierStrengthModel> mModel;
    RefList<UpgradeConditionSoldierStrength> mConditions;
};

// The effects of each level of a step.
class SoldierStrengthenSkillMoreInfoView : public UIAlertBody {
public:
    static void Open(const SoldierStrengthModel& model) {
        OpenAlert<SoldierStrengthenSkillMoreInfoView>()->ShowView(model);
    }

private:
    void OnBind(Binder& node) override;
    void ShowView(const SoldierStrengthModel& model);

    Ref<StyledText> mTitle, mDetailModelName;
    Ref<TableView> mLevels;
};
