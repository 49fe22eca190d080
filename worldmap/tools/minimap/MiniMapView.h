#pragma once
// The whole battle field that the map shows, with what concerns the player. A tap leads there.
//
// The picture lies as the map does on the screen: its frame is turned by an eighth and mirrored, because the map's y
// runs down the screen. A place in the frame runs from its lower left corner, as a cell does from (0, 0).

#include "ui/bars/UIActionBarBaseView.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"
#include "worldmap/tools/minimap/MiniMapModel.h"

class MiniMapServerItem;
class RawImage;
class ScrollArea;
struct ThroneInfoModel;
enum class EnumToySoldierHqTransferType;

class MiniMapView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::NORMAL_BACK); }
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    // ---- what is shown, by the kind of battle field ----
    void ShowBattleField();
    void ShowKingdomMap();
    void ShowBattleLeague();
    void ShowNationWar();
    void ShowClouds();  // over the battlefield of single players
    void ShowNeighbours();
    void ShowTitle();
    void FollowThrone();  // that of the shown kingdom; battlefields of events have none
    Ptr<ThroneInfoModel> ShownThrone() const;
    void ShowThroneState();
    void ShowBunkerCounts();  // how many bunkers each side of the battle league holds

    // ---- markers (MiniMapMarkers.cpp) ----
    void ShowMarkers(const SFSObject& reply);
    void Mark(EnumMiniMapType type, int64_t locationId);
    void Mark(EnumMiniMapType type, const MiniMapModel::Points& places);
    void MarkModel(EnumMiniMapType type, const TileAsset& model, int64_t locationId);
    void MarkModels(EnumMiniMapType type, const TileAsset& model, const MiniMapModel::Points& places);
    void MarkToySoldierBuildings(EnumToySoldierHqTransferType type, const MiniMapModel::Points& places);
    void MarkBunker(int64_t locationId);  // of the battle league
    Ptr<Node> LayerOf(EnumMiniMapType type) const;
    void PutMarker(Ptr<UIItem> item, Ptr<Node> layer, Vector2 mapPos);
    Callback<> GoingTo(Vector2 mapPos);

    // ---- places ----
    Vector2 PosOfCell(RapidVector2Int cell) const;
    RapidVector2Int CellOfPos(Vector2 mapPos) const;

    // ---- going somewhere ----
    void OnClickMap();
    void SetPivot(Vector2 mapPos);
    void ZoomOutFrom(Vector2 mapPos);  // it opens, zooming out from there
    void ZoomInAndGo(Vector2 mapPos);  // zooms in on that place, leads there and closes
    void OnClickNeighbour(MiniMapServerItem* item);
    void GlideToNeighbour(Ref<MiniMapServerItem> item);

    void OnClickToggleButton();
    void OnClickAllianceButton();
    void OnClickResourceButton();
    void ShowAllianceLegend();

    int32_t mShownServerId = 0;
    bool mIsThroneKnown = false;
    bool mAreButtonsOpen = false, mIsResourceOn = false, mIsAllianceOn = true;

    Ref<ScrollArea> mScroll;
    Ref<Node> mContent, mFrame, mArrow, mNormalLayer, mAllianceLayer, mTopLayer;
    Ref<Node> mResourceAreas, mBattleLeagueArea, mHalves, mBattleLeagueInfo;
    RefList<Node> mNeighbourPlaces;
    Ref<AdvancedImage> mGround, mToggleImage;
    Ref<Node> mLegendPanel, mNoAllianceHint, mButtons, mResourceButton, mResourceOff, mAllianceOff;
    Ref<RawImage> mClouds;
    RefList<Node> mAllianceLegend;
    Ref<Node> mFriendsLegend;
    Ref<Node> mToggleButton, mAllianceBuffsButton, mTitle, mStateRow;
    Ref<StyledText> mKingdomNameText, mKingNameText, mStateText, mTimeText, mAllianceText, mEnemyText;
};
