#pragma once
// Gains that fly to where they are counted.

#include "config/types/ResourceType.h"
#include "ui/core/UIObject.h"

class StyledText;

// Over the resource bar: icons that fly along a path in the world, and numbers that rise.
class FlyResourceEffect : public UIItem {
public:
    // The callback runs when it has arrived; never for a kind without an icon, or for a flight that was stopped.
    void PlayFlyEffect(EnumWorldResourceType resourceType, const std::vector<Vector3>& pathPoints, double seconds,
                       Callback<> call = nullptr);
    void PlayOutputNumberUp(Vector3 point, int64_t number, int64_t extraNumber = 0);  // an extra of 0 isn't shown
    void StopFlyEffect();
    void HideFlights();  // they arrive unseen

protected:
    void OnDestroy() override;

private:
    Ref<Node> Copy(const char* part, Vector3 point);
    void HideNumbersAt(Vector3 point);

    std::vector<Ref<Node>> mFlying;
};

// A gain of power or experience, behind a star.
class FlyCBuildView : public UIItem {
public:
    void ShowPower(int64_t power);
    void ShowExp(int64_t exp);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<Node> mTrail, mPower, mExp;
    Ref<StyledText> mPowerText, mExpText;
};

// A glow with a trail. Nobody shows it yet.
class FlyIcon : public UIItem {};
