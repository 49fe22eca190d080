#pragma once
// The tab of the alliance's boat.

#include "ui/core/UIObject.h"

namespace BoatRace {

class ActivityBoatRaceActivity;
class ActivityBoatRacestart;

class BoatRaceAllianceTab : public UIItem {
public:
    BoatRaceAllianceTab();

    Callback<> GoCollect;  // opens the tab of his own boat, which brings what he could give
    void ShowBoat();

private:
    void OnBind(Binder& node) override;
    void ShowValues();

    const Ref<ActivityBoatRaceActivity> mActivity;
    Ref<UIHotImage> mBackground;
    Ref<ActivityBoatRacestart> mSailing;
    Ref<Node> mBoatValues, mBoatInfoPart;
    Ref<TableView> mResources;
    Ref<UIRichText> mBoatInfo;
};

}  // namespace BoatRace
