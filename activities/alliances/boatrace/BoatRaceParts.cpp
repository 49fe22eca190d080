/*
 * Fills the two things that the boats' tabs share: the row of seats for helpers, and the boat at
 * sea with its countdown. The countdown starts anew at each Begin, while the picture is loaded
 * only for another ship.
 */
#include "activities/alliances/boatrace/BoatRaceParts.h"

#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"
#include "activities/common/HeadSeats.h"
#include "ui/ViewParts.h"

namespace BoatRace {

void ShowHelpers(HeadSeats& seats, const std::vector<ActivityBoatRaceHelperModel>& helpers) {
    std::vector<SeatedPlayer> players;
    for (const ActivityBoatRaceHelperModel& helper : helpers)
        players.push_back({helper.Uid, helper.Name, helper.PicVer});
    seats.ShowSeats(ActivityBoatRaceProvider::HelpersNeeded, players);
}

void ActivityBoatRacestart::OnBind(Binder& node) { node("mSprShip", mShipPicture)("mLabelSailingTime", mTimeLeft); }

void ActivityBoatRacestart::Begin(int32_t ship, int64_t end, const Callback<>& onEnd) {
    // mShip starts at 0 and ships at 1, so the first call finds a difference and sets the picture.
    const bool isOtherShip = ship != std::exchange(mShip, ship);
    if (isOtherShip)  // a festival has one picture for all boats
        mShipPicture->SetHotImageId(IsDressed() ? "ship_ship04_newyear" : Format("ship_ship0{0}", ship));
    mTimeLeft->OnTick = {this, [this](int32_t) { OnTick(); }};
    mTimeLeft->Until(end, onEnd);
    Show();
}

}  // namespace BoatRace
