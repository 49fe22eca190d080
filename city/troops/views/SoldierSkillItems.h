#pragma once
// The icons of special trainings, and of the skills that troops have from the start.

#include "config/combat/ArmsTables.h"
#include "ui/core/UIObject.h"

struct SpecialTrainSkillItemModel {
    Ptr<const Special_Train_SkillConfigLine> Config;
    bool ShowNumber = false;  // shows how many of its items he has

    static std::vector<SpecialTrainSkillItemModel> All(bool showNumber);  // all that items can teach, last row first
};

class SoldierSpecialTrainingSkillItem : public UIItem {
public:
    Callback<> OnClickCell;
    void Binding(const SpecialTrainSkillItemModel& model, bool isSelected);
    // Some skills have other texts for event troops.
    static void ShowTip(Ptr<const Special_Train_SkillConfigLine> skill, bool isOfEventTroops = false);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mIcon;
    Ref<Node> mSelectedMark;
    Ref<StyledText> mItemCount;
};

class SoldierSkillItem : public UIItem {
public:
    void SetData(int32_t skillId, bool isOfEventTroops);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mIcon;
    Ptr<const Special_Train_SkillConfigLine> mSkill;
    bool mIsOfEventTroops = false;
};
