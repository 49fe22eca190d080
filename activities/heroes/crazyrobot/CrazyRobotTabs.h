#pragma once
// The tabs of a robot's page: what it gives, the skills that it can learn, and its weapon. Each has a next step: the
// page shows what that costs, with the button that takes it.

#include "activities/heroes/crazyrobot/CrazyRobotModels.h"
#include "ui/core/UIObject.h"

namespace CrazyRobot {

class CrazyRobotOperation;

class CrazyRobotTab : public UIItem {
public:
    struct Cost {
        bool HasCondition() const;

        int32_t ItemId;
        int64_t Count;
        const CrazyRobotNiModel* Need = nullptr;  // only for a part; with a condition it is grey until that is met
    };
    struct ButtonLook {
        std::string Text;
        bool IsGreen = false, IsEnabled = true;
    };

    CrazyRobotTab();
    void Binding(const Ref<CrazyRobotModel>& robot);
    virtual std::vector<Cost> Costs() const = 0;
    virtual ButtonLook Button() const = 0;
    virtual void Confirm() = 0;  // the button was pressed

protected:
    virtual void RefreshView() = 0;

    const Ref<CrazyRobotOperation> mActivity;
    Ref<CrazyRobotModel> mModel;
};

class CrazyRobotAttributes : public CrazyRobotTab {
public:
    Callback<> WhenUpgraded;

    std::vector<Cost> Costs() const override;
    ButtonLook Button() const override;
    void Confirm() override;

private:
    void RefreshView() override;
    void ConfirmUpgrade();
};

class CrazyRobotSkills : public CrazyRobotTab {
public:
    std::vector<Cost> Costs() const override;
    ButtonLook Button() const override;
    void Confirm() override;

private:
    void RefreshView() override;
    Ref<CrazyRobotRsiModel> NextSkill() const;
};

class CrazyRobotWeapon : public CrazyRobotTab {
public:
    std::vector<Cost> Costs() const override;
    ButtonLook Button() const override;
    void Confirm() override;

private:
    void OnBind(Binder& node) override;
    void RefreshView() override;
    void ShowPicture();
    void ShowEffects();
    void OnClickEffect(const CrazyRobotWeaponEffectModel& effect);

    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName;
    Ref<Node> mEffectPlace, mEffectCards, mEffectRows;
    DisposableGroup mEffect;
};

}  // namespace CrazyRobot
