#pragma once
// The window of a plane that the shop sells.

#include "airforce/views/AirplaneInfoViews.h"

class GoldExchangeItem;
class RewardCardRow;

// Closes once he owns the plane.
class ShopAirplaneInfoView : public AirplaneInfoViewV2 {
public:
    static void Open(const Ref<AirplaneInfo>& plane);

private:
    void SetData(const Ref<AirplaneInfo>& plane);
};

// The parts needed to assemble a plane, as listed in its pack, and the button that leads to them.
class AirplaneUnlockCell : public UIItem {
public:
    void SetData(int32_t planeId);
    void ShowParts(const RefList<ItemPresenterInfo>& contents);

private:
    void OnBind(Binder& node) override;
    void AssembleOrBuy();

    Ref<RewardCardRow> mParts;
    Ref<StyledButton> mBuyButton;
    Ref<GoldExchangeItem> mPack;
    int32_t mPlaneId = -1;
    bool mHasAllParts = false;
};
