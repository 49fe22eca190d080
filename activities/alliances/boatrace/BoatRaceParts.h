#pragma once
// What the tabs of both boats share.

#include "ui/core/UIObject.h"

class HeadSeats;

namespace BoatRace {

struct ActivityBoatRaceHelperModel;

void ShowHelpers(HeadSeats& seats, const std::vector<ActivityBoatRaceHelperModel>& helpers);

// A boat at sea, and how long it still sails.
class ActivityBoatRacestart : public UIItem {
public:
    Callback<> OnTick;
    void Begin(int32_t ship, int64_t end, const Callback<>& onEnd);  // ship 1 to 3: his own, 4: the alliance's

private:
    void OnBind(Binder& node) override;

    int32_t mShip = 0;
    Ref<UIHotImage> mShipPicture;
    Ref<CountdownLabel> mTimeLeft;
};

}  // namespace BoatRace
