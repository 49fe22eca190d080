#pragma once
// The manuals that raise a plane's level, and what the next one adds.

#include <deque>

#include "airforce/views/PlaneItems.h"
#include "engine/core/Disposable.h"

class AirplaneMaterialCard;

class AfUpgradeLevelPanel : public UIItem {
public:
    void SetData(const Ref<AirplaneInfo>& plane);

    // Why the plane can't rise now.
    static const char* RefusalOf(const AirplaneInfo& plane);
    int32_t SelectedAmount() const;
    void OnFed(const std::vector<int32_t>& hits);

private:
    void OnBind(Binder& node) override;
    void UpdateUI();
    void ShowHit();

    Ref<AirplaneInfo> mPlane;
    Ref<Slider> mExpBar;
    Ref<StyledText> mExp, mLuckyHit;
    Ref<TableView> mAttributes;
    Ref<AirplaneMaterialCard> mMaterial;
    std::deque<int32_t> mHits;  // multipliers of lucky hits; the first is shown
    SerialDisposable mNextHit;
};
