#pragma once
// The plates of a city.

#include "worldmap/tiles/huds/TileHuds.h"

class BigMapPlayerHudCampEffect;
class BigMapPlayerHudOfficerEffect;
class CityTileModel;

// Its level and its lord's name, between that lord's side among the four kingdoms and office.
class BigMapPlayerHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

protected:
    void OnBind(Binder& node) override;

private:
    void SetAllianceNameAndPlayerName(const CityTileModel& city);
    void SetLevelAndStyle(const CityTileModel& city);
    void SetCustomTitle(const CityTileModel& city);
    void SetOfficerTitle(const std::string& title);
    void SetCampIcon(int32_t campId);

    Ref<AdvancedImage> mNameplate, mNameOrnament, mAllianceFlag, mLevelBackground, mLevelHammer;
    Ref<StyledText> mPlayerNameText, mLevelNumberText;
    Ref<Node> mCampPlace, mOfficePlace;
    Ref<BigMapPlayerHudOfficerEffect> mOfficerEffect;  // both are made when a city first needs them
    Ref<BigMapPlayerHudCampEffect> mCampEffect;
};

// The flag over an enemy from another kingdom.
class BigMapPalyerHeadStateHud : public UIItem {};
