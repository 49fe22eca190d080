#pragma once
// The two boats of the page, each over the same sea.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

class HeadSeats;

namespace BoatRace {

class ActivityBoatRaceActivity;

// A boat at sea, and how long it still sails.
class ActivityBoatRacestart : public UIItem {
public:
    Callback<> OnTick;
    void Begin(int32_t ship, int64_t end, const Callback<>& onEnd);  // 1 to 3: his own, 4: the alliance's

private:
    void OnBind(Binder& node) override;

    int32_t mShip = 0;
    Ref<UIHotImage> mSprShip;
    Ref<CountdownLabel> mLabelSailingTime;
};

class BoatRaceOwnTab : public UIItem {
public:
    BoatRaceOwnTab();
    void ShowBoat();

private:
    void OnBind(Binder& node) override;
    void SetBoatInfo();
    void SetHero();
    void SetBottomBtnStates();
    void SelectBoat(int32_t place);
    void OnTouchHero();
    void OnSelectHero(const ItemPresenterInfoList& heroes);
    void OnBtnDepartClicked();
    void SendDepartCmd();

    const Ref<ActivityBoatRaceActivity> mActivity;
    Ref<UIHotImage> mSprBg;
    Ref<ActivityBoatRacestart> mNodeSailing;
    Ref<Node> mShip, mStackPanelHero;
    Ref<StyledText> mLabelHeroDes, mLabelHelperDes;
    Ref<HeadSeats> mStackPanelHelper;
    Ref<StyledButton> mBtnDepart;
};

class BoatRaceAllianceTab : public UIItem {
public:
    BoatRaceAllianceTab();

    Callback<> GoCollect;  // to his own boat, which brings what he lacks
    void ShowBoat();

private:
    void OnBind(Binder& node) override;
    void SetAllianceInfo();

    const Ref<ActivityBoatRaceActivity> mActivity;
    Ref<UIHotImage> mSprBg;
    Ref<ActivityBoatRacestart> mNodeSailing;
    Ref<Node> mStackPanelAllianceInfo, mNodeLabel;
    Ref<TableView> mRes;
    Ref<UIRichText> mBoatInfo;
};

}  // namespace BoatRace
