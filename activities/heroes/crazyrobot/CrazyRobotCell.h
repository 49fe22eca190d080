#pragma once
// A robot's page: what it gives, the skills that it can learn, and its weapon, each with what the next step costs.

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"
#include "engine/anim/Tween.h"
#include "ui/core/UIObject.h"

class CrazyRobot3DView;
class ItemCardWithNumber;

namespace CrazyRobot {

class CrazyRobotOperation;
enum RobotTab : int32_t;

class CrazyRobotCell : public UIItem {
public:
    CrazyRobotCell();
    void Binding(const Ref<CrazyRobotModel>& robot);
    void SelectTab(RobotTab tab);  // does nothing if the robot has no such tab

private:
    struct Cost {
        bool HasCondition() const;

        int32_t ItemId;
        int64_t Count;
        const CrazyRobotNiModel* Need = nullptr;  // only for a part; with a condition it is grey until that is met
    };
    static std::vector<Cost> CostsOf(const ItemPresenterInfoList& items);

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    bool HasTab(RobotTab tab) const;
    void RefreshView();
    void RefreshTabView();
    void ShowAttributes();
    void ShowAttributesButton();
    void ShowSkills();
    void ShowWeapon();
    void ShowWeaponPicture();
    void ShowWeaponEffects();
    void ShowCosts(std::vector<Cost> costs);
    void ShowCost(ItemCardWithNumber& card, const Cost& cost);
    void SetConfirm(const std::string& text, bool isGreen, bool isEnabled);
    Ref<CrazyRobotRsiModel> NextSkill() const;

    void OnClickConfirm();
    void ConfirmAttributes();
    void ConfirmUpgrade();
    void ConfirmSkill();
    void ConfirmWeapon();
    void OnClickCondition(const CrazyRobotNiModel& need);
    void OnClickEffect(const CrazyRobotWeaponEffectModel& effect);
    void OnUpgraded();
    Ptr<Node> Play(const std::string& effect, Ptr<Node> target);
    void EndEffects();

    const Ref<CrazyRobotOperation> mActivity;
    Ref<CrazyRobotModel> mModel;
    std::string mShownRobotId;
    Ref<UIHotImage> mRobotPicture, mWeaponPicture;
    Ref<CrazyRobot3DView> mRobot;
    Ref<Node> mHint, mLevelBadge, mInfoButton, mAttributes, mSkills, mWeaponPart, mWeaponEffectPlace,
        mWeaponEffectCards, mWeaponEffectRows, mCostPart, mCostRow, mEffectPlace;
    Ref<StyledText> mHintText, mLevel, mBonusTitle, mWeaponName, mSkillTip;
    Ref<StyledTabView> mTabs;
    Ref<StyledButton> mConfirmButton;
    RefList<ItemCardWithNumber> mCostCards;
    DisposableGroup mWeaponEffect;
    RefList<UIEffectProperty> mEffects;
    Ref<TweenSequence> mCelebration;
};

}  // namespace CrazyRobot
