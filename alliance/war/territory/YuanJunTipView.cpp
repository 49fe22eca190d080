/*
 * Shows the forces in a city against its maximum and, on a click, opens the map's view for sending
 * troops with the city's point and its free places, then closes. Open stores both in the view, as
 * the click comes later.
 */
#include "alliance/war/territory/YuanJunTipView.h"

#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModels.h"

void YuanJunTipView::Open(int64_t pointId, int32_t forces, int32_t max) {
    const auto view = OpenAlert<YuanJunTipView>();
    view->mTargetLocationID = pointId;
    view->mFreePlaces = max - forces;
    view->mTroopCount->SetText(Format("{0:N0}/{1:N0}", forces, max));
    // A full city, such as 500 of 500, turns the button off.
    view->mSendButton->SetInteractable(forces < max);
}

void YuanJunTipView::OnBind(Binder& node) {
    node("m_numTxt", mTroopCount)("Bottom/m_cancelBtn", &YuanJunTipView::CloseAlert);
    node("Bottom/m_sendBtn", mSendButton, &YuanJunTipView::OnClickSendBtn);
}

void YuanJunTipView::OnClickSendBtn() {
    // Made anew, as the map may not have loaded the place where his city stands.
    const auto city = Make<CityTileModel>(*Systems().WorldMap());
    city->LocationId = mTargetLocationID;
    Systems().WorldMap()->ShowHeroYuanView(city, mFreePlaces);
    CloseAlert();
}
