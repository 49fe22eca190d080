#pragma once
// The player's power on the main screen, which counts to each new value, and the window that breaks it down.

#include "ui/alerts/UIAlertBody.h"
#include "ui/main/IMainUIProperty.h"

class FightingInfoNewCell;
class Tween;

class PowerNode : public MainEntryItem {
public:
    PowerNode();

    Vector3 PowerSprPosition() const { return mPowerIcon->Position(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnPress() override;
    void UpdatePowerNumber(int64_t power);
    void ShowNumber(int64_t power);

    Ref<Node> mPowerIcon, mChangeGlow;
    Ref<StyledText> mPower;
    Ref<Tween> mChangePowerAnimation;
    std::optional<int64_t> mShownPower;  // what is shown; none: nothing yet
};

class FightingInfoNewView : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowView(int64_t totalPower);
    void Toggle(const FightingInfoNewCell& pressed);

    Ref<Node> mRowsPlace;
    RefList<FightingInfoNewCell> mRows;
};
