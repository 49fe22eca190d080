#pragma once
// Special training uses items to turn soldiers into a variant of their kind.

#include "city/troops/ArmyController.h"
#include "city/troops/views/SoldierSkillItems.h"
#include "ui/bars/UIActionBarBaseView.h"

class SlideBarWithButton;
class SoldierInfoNode;

class SpecialTrainingPage : public UIActionBarBaseView {
public:
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
};

// The trainings with his items, and the troops that can take them.
class SoldierSpecialTrainingListView : public SpecialTrainingPage {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResume() override;
    void Refresh();

    Ref<Node> mSkills, mTroopColumn, mEmptyHint;
};

class SoldierSpecialTrainingView : public SpecialTrainingPage {
public:
    void ShowView(const Ref<ArmyModel>& model);

private:
    void OnBind(Binder& node) override;
    void OnResume() override;
    void Choose(Ptr<const Special_Train_SkillConfigLine> skill);
    void ShowFree(int32_t free);
    void ShowPrice(int32_t count);
    void OnTrain();
    int64_t ItemsHeld() const;

    Ref<UIHotImage> mSoldierIcon;
    Ref<SoldierInfoNode> mSoldierInfo;
    Ref<StyledText> mDescription, mFreeCount;
    Ref<Node> mSkills;
    Ref<SlideBarWithButton> mSlider;
    Ref<IconNumberButton> mTrainButton;
    Ref<ArmyModel> mKind;
    Ptr<const Special_Train_SkillConfigLine> mTraining;  // the chosen one
    ArmyController::Recipe mRecipe;
    int32_t mChosenCount = 0;
};
