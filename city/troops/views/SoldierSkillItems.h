#pragma once
// The icons of special trainings, and of the skills that troops have by birth.

#include "config/combat/ArmsTables.h"
#include "ui/core/UIObject.h"

struct SpecialTrainSkillItemModel {
    Ptr<const Special_Train_SkillConfigLine> Config;
    bool ShowNumber = false;  // of its items in the bag

    static std::vector<SpecialTrainSkillItemModel> All(bool showNumber);  // that an item teaches; the last row first
};

class SoldierSpecialTrainingSkillItem : public UIItem {
public:
    SoldierSpecialTrainingSkillItem() { SetAsset("viewtroopsview"); }

    Callback<> OnClickCell;
    void Binding(const SpecialTrainSkillItemModel& model, bool isSelected);
    // Troops of events have their own words for some skills.
    static void ShowTip(Ptr<const Special_Train_SkillConfigLine> skill, bool isOfEventTroops = false);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mSprSkill;
    Ref<Node> mSprSelected;
    Ref<StyledText> mLblToolNum;
};

class SoldierSkillItem : public UIItem {
public:
    SoldierSkillItem() { SetAsset("soldierinfoview"); }
    void SetData(int32_t skillId, bool isSpecial);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mSprSkill;
    Ptr<const Special_Train_SkillConfigLine> mConfigLine;
    bool mIsSpecial = false;
};
