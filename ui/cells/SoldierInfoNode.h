#pragma once
// Describes one kind of troops: a head with its name and number, and below it what it can do. Views of troops make it
// over a node of their own.

#include "ui/core/UIObject.h"

class AdvancedImage;
class ArmyModel;
class StyledText;

class SoldierInfoNode : public UIItem {
public:
    void RefreshModel(const Ref<ArmyModel>& armyModel);
    void RefreshSoldierInfoView(const Ref<ArmyModel>& armyModel);  // without the head

protected:
    void OnBind(Binder& node) override;

private:
    static constexpr size_t starCount = 6;
    struct Row {
        Ref<Node> node;
        Ref<StyledText> label, value;
    };
    struct Stars {
        Ref<Node> node;
        Ref<StyledText> label;
        std::vector<Ref<AdvancedImage>> images;
    };
    void BindRow(Binder& node, const std::string& path, const char* name, Row& row);
    void Refresh(const Ref<ArmyModel>& armyModel, bool withHead);
    void ShowLabels();
    void ShowHead();
    void ShowCount();
    void ShowKind(bool withHead);
    void ShowTargets();
    void ShowStars();
    void ShowSkills();
    void ToggleDetails();

    Ref<ArmyModel> mArmy;
    Ref<Node> mType, mDetails, mWeightPart, mSeparator, mSkillPart, mSkills;
    Ref<AdvancedImage> mTypeIcon, mArrow;
    Ref<StyledText> mName, mCountTitle, mCount, mSkillTitle;
    Row mFight, mKind, mPower, mTargets, mCounter, mWeight, mUpkeep;
    Stars mAttack, mDefence, mHealth, mSpeed;
};
