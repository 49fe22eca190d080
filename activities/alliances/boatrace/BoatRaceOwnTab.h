/*
 * Declares the tab on which he picks boat and crew, gathers helpers, sets out and claims the
 * reward, all drawn from the state that the activity holds.
 */
#pragma once
// The tab of his own boat.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class HeadSeats;

namespace BoatRace {

class ActivityBoatRaceActivity;
class ActivityBoatRacestart;

class BoatRaceOwnTab : public UIItem {
public:
    BoatRaceOwnTab();
    // Draws everything anew from the activity's Provider, so it can be called again whenever that
    // has changed.
    void ShowBoat();

private:
    void OnBind(Binder& node) override;
    void ShowVoyage();  // while his boat is at sea
    void ShowShips();   // to choose from
    void ShowCrew();
    void ShowButton();
    const char* ButtonText() const;
    void SelectBoat(int32_t place);
    void ChooseCrew();
    void OnCrewChosen(const ItemPresenterInfoList& heroes);
    void OnClickButton();
    void Depart();

    const Ref<ActivityBoatRaceActivity> mActivity;
    Ref<UIHotImage> mBackground;
    Ref<ActivityBoatRacestart> mSailing;
    Ref<Node> mShip, mHeroes;
    Ref<StyledText> mHeroHint, mHelperHint;
    Ref<HeadSeats> mHelpers;
    Ref<StyledButton> mButton;
};

}  // namespace BoatRace
