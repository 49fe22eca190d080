#pragma once
// The two boats of the page, each over the same sea.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class HeadSeats;

namespace BoatRace {

class ActivityBoatRaceActivity;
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

class BoatRaceOwnTab : public UIItem {
public:
    BoatRaceOwnTab();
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
