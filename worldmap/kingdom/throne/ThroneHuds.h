#pragma once
// The plates over the thrones of the map.

#include "worldmap/tiles/huds/TileHuds.h"

class BigThroneTileModel;
class HaveOwnerTileModel;

// The big throne's state, and how long that lasts.
class BigMapBigThroneTopHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

private:
    void OnBind(Binder& node) override;
    void ShowStage(const BigThroneTileModel& throne);

    Ref<Node> mStatePart, mTimeNotSetPart;
    Ref<StyledText> mTitleText, mStageTitle, mWaitingText;
    Ref<CountdownLabel> mTimeText;
};

// Shows who holds a throne, or that it hasn't opened yet.
class BigMapBigThroneBottomHud : public ITileHud {
public:
    void SetModel(const Ref<BaseTileModel>& model) override;

protected:
    void OnBind(Binder& node) override;

private:
    void ShowHolder(const HaveOwnerTileModel& throne);
    void ShowAlliance(const HaveOwnerTileModel& throne);

    Ref<Node> mNotOpenPart, mHolderPart;
    Ref<AdvancedImage> mAllianceIcon;
    Ref<StyledText> mKingNameText, mKingAllianceText;
};

class BigMapTrebuchetHud : public BigMapBigThroneBottomHud {};

// The same for sides that have a sign of their own, for the plates of other kinds of tiles to derive from.
class BigMapBigThroneBottomHudStyle : public ITileHud {
protected:
    BigMapBigThroneBottomHudStyle() { SetAsset("bigmapview/prefab/hud/bigmapbigthronebottomhudstyle.assetbundle"); }
    void OnBind(Binder& node) override;
    void ShowOwner(const HaveOwnerTileModel& building);

    Ref<UIHotImage> mCampIcon;
    Ref<StyledText> mKingNameText, mKingAllianceText, mCampText;
};
