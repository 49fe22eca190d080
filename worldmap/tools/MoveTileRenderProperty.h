#pragma once
// Lets the player choose a place on the map. A ghost of what is to stand there follows his finger from cell to cell,
// with a mark on each cell that it would cover and two buttons beside it. A kind of thing gives its body, footprint and
// rule:
//
//   class PlaceMineRender : public MoveTileRenderProperty {
//   public:
//       using MoveTileRenderProperty::MoveTileRenderProperty;
//       bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override;   of each cell that it would cover
//   };
//
//   auto mine = Make<PlaceMineRender>(world);
//   mine->OnConfirm = {this, &...::ConfirmToMoveCity};    gets the chosen cell; the preview closes by itself
//   mine->Initialize(body, 2);                            already calls the rule, so set what that needs before
//
// A WorldMapPlacingController does all this but the first lines: it only names its preview.

#include "scene/core/SceneEntity.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"
#include "worldmap/tools/MoveTileHud.h"

class ClipPlayer;

class MoveTileRenderProperty : public SceneEntity {
public:
    explicit MoveTileRenderProperty(WorldMapSystem& system);

    WorldMapSystem& System;
    Callback<RapidVector2Int> OnConfirm;
    SafeAction<> OnClosed;    // once, however it ends
    bool CanNotMove = false;  // it can't be moved: if he tries, he is told so

    // Without a body, only the marks show where it stands. Nothing happens while the map isn't shown.
    void Initialize(const TileAsset& body, int32_t tileLength);
    void SetWorldPosition(Vector2 worldPos);  // onto the cell under a place of the map
    void Dispose();                           // the finger is given back at the end of the frame
    void Close() { Dispose(); }

    RapidVector2Int CurrentLogicLocation;
    Vector2 CurWorldPos() const { return mWorldPlace; }
    const TileBody& TileBodyRender() const { return mBody; }
    Ptr<Node> Root() const { return mRoot->Target(); }  // under which a kind may hang more
    Ptr<MoveTileHud> Hud() const { return mHud; }
    int32_t TileLength() const { return mTileLength; }
    bool CanPutDown() const { return mCanPutDown; }
    bool IsDisposed() const { return mIsDisposed; }

    // Counted from the anchor cell: for two tiles that with the highest x and y, for three the middle one.
    virtual std::vector<RapidVector2Int> GetTileOffsets() const;
    // Unless overridden: ground that isn't barred, with nothing on it.
    virtual bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const;
    virtual void OnLogicPositionChanged();  // also called to test the cells again. An override begins with it

    void OnTouchDown() override;
    void OnTouchMove(CameraProperty& camera) override;
    void OnTouchCaptureReleased() override;

protected:
    virtual Ref<MoveTileHud> CreateHud() { return Make<MoveTileHud>(); }
    virtual void OnDisposed() {}  // before OnClosed
    virtual void OnCantMoveToast() {}
    void Confirm(Callback<RapidVector2Int> action);  // closes it, whether there is an action or not

    // The height of the lower area where taps work but drags don't, in units of the UI; set before Initialize.
    float mBottomMargin = 0;

private:
    struct Mark {
        RapidVector2Int offset;
        Ref<AssetBundleRenderProperty> render;
        Ref<ClipPlayer> clips;
    };

    void ShowBody(const TileAsset& body);
    void SetBody(const TileBody& body);
    void CreateMarks();
    void OpenHud();
    void PlaceHud();
    void TestCells();
    void TakeFinger();
    void TellItCantMove();
    bool IsInTouchArea(Vector2 finger) const;
    Vector3 ScrollTowards(const Vector3& ground, CameraProperty& camera);
    std::optional<Vector3> GroundUnder(CameraProperty& camera, Vector2 screen) const;

    const Ref<AssetBundleRenderProperty> mRoot = Make<AssetBundleRenderProperty>("MoveTile");
    TileBody mBody;
    Ref<MoveTileHud> mHud;
    std::vector<Mark> mMarks;
    SerialDisposable mDownload;
    DisposableGroup mDisposables;
    Vector2 mWorldPlace;
    int32_t mTileLength = 1;
    double mNextCantMoveToast = 0;  // game time from which he is told again
    bool mCanPutDown = false, mIsDisposed = false, mIsOnButtons = false;
};
