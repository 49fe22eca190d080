#pragma once
// A pilot as a presenter's card that takes no taps. Not used yet: presenters show pilots as CombinationPilotCell.

#include "airforce/views/PilotViews.h"
#include "ui/items/ItemPresenter.h"

class ItemPresenterPilotCell : public AirplanePilotCell, public IPresenterContextView {
public:
    enum class EnumCardStyle { NormalStyle, BorderIconOnlyStyle, NoBorderIconOnlyStyle };

    void SetCardStyle(EnumCardStyle style) {
        if (!mPilot || style == EnumCardStyle::NormalStyle) SetConfigCell(mPilot ? mPilot->Config : nullptr);
    }
    void SetContext(const Ref<ItemPresenterInfo>& ctx) override { mPilot = Cast<PilotInfo>(ctx); }
    void OnDefaultClickedHandler() override {}
    void SetGray(bool gray) override { AirplanePilotCell::SetGray(gray); }

private:
    Ref<PilotInfo> mPilot;
};
