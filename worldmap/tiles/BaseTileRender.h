#pragma once
// Draws one tile in view: a root on the tile, a rented body, effects on that, and plates that follow it on the screen.
// It is used again for the next tile of its type, so all that it begins for a model ends with that model.
//
// A new kind derives from it, or from DownloadedTileRender, and stands in its type's row of TileKinds.cpp.

#include "engine/time/Routine.h"
#include "ui/main/HudView.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/tiles/TileEffectApplierMgr.h"
#include "worldmap/tiles/huds/TileHuds.h"

class GuildHandProperty;

class BaseTileRender : public Counted {
public:
    using Attachment = EnumWorldMapRenderNodeAttachment;
    static constexpr double AttackedTimer = 5;  // seconds that a fight lasts; tiles appear and disappear after it

    explicit BaseTileRender(WorldMapSystem& system);
    void Init(Ptr<HudView> hudRoot);
    void Dispose();

    WorldMapSystem& System;
    const Ref<GameObjectProperty> Root = Make<GameObjectProperty>("Tile");
    TileBody BodyRender;

    Ptr<BaseTileModel> Model() const { return mTileModel; }
    // Called again with the same model when its data have changed. Without a model the render is idle.
    void SetModel(const Ref<BaseTileModel>& model);
    Vector3 TileCenter() const;                     // in the world
    Ptr<Node> NodeOf(Attachment attachment) const;  // a node of its body; without that node, the "Body"

    void ShowGuideHand();
    void DelayShow();                            // hides the tile until a fight there has ended
    virtual void DelayDestroy(Callback<> done);  // lets the tile disappear after a fight
    virtual void PlayAttack() {}
    virtual void SetHudsVisible(bool visible);  // its name; a city's other plates, too
    void SetStatusHudsVisible(bool visible);    // nothing calls it

protected:
    // The last model's body, effects, two plates and Disposables() have been removed before this call.
    virtual void OnModelChanged() {}
    virtual void OnModelPropertyChanged() {}
    virtual void OnModelCleared() {}  // releases what else a render holds

    // Each kind creates its plate here with ShowHud; called whenever the body changes.
    virtual void OnCreateNameHud(Ref<ITileHud>& hud) {}
    virtual void OnCreateStatusHud(Ref<ITileHud>& hud) {}

    void SetBody(const TileBody& body);  // replaces the last one, and ends its effects
    void UpdateEffects();
    void Tick(Callback<> call);  // now, and then ten times a second
    // The tile is hidden while the effect of its arrival plays. Then it glides from `startOffset` onto its place.
    Routine Arrive(float effectSeconds, Vector3 startOffset);
    DisposableGroup& Disposables() { return mDisposables; }

    // OnCreateRender makes the body: at once, or first a placeholder and then again after the download.
    void StartAloneDownLoad(const TileAsset& asset);
    void StopAloneDownload() { mDownload.Dispose(); }
    virtual void OnCreateRender(const TileAsset& asset, bool isCreateDefault);

    // Makes the plate unless there is one, and lets it follow that node of the body.
    template <class Hud, class Held>
    void ShowHud(Ref<Held>& hud, Attachment attachment, EnumHudLayerOrder order = EnumHudLayerOrder::Normal) {
        const Ptr<Node> node = NodeOf(attachment);
        if (!node || !mHudRoot) return;
        if (!hud) hud = mHudRoot->CreateHud<Hud>(node, {}, order);
        mHudRoot->SetHudTarget(hud, node);
        hud->Show();
    }
    template <class Held>
    void DestroyHud(Ref<Held>& hud) {
        ReturnHud(std::exchange(hud, nullptr));
    }
    void OnRefreshHudAfterLoad();  // both plates, for another body or state

    TileEffectApplierMgr mEffectApplier;
    Ref<HudView> mHudRoot;

private:
    void ReturnHud(const Ref<UIItem>& hud);
    void ClearModel();
    void ClearGround() const;  // removes the decorations where it stands

    Ref<BaseTileModel> mTileModel;
    Ref<ITileHud> mNameHud, mStatusHud;
    Ref<GuildHandProperty> mGuideHand;
    DisposableGroup mDisposables;
    SerialDisposable mDownload;
};

// A body that may have to be downloaded, with one plate at its foot, or none (void).
template <class TileModel, class Hud>
class DownloadedTileRender : public BaseTileRender {
public:
    using BaseTileRender::BaseTileRender;

protected:
    virtual TileAsset AssetOf(const TileModel& model) const = 0;

    void OnModelChanged() override {
        if (const Ptr<TileModel> model = Cast<TileModel>(Model())) StartAloneDownLoad(AssetOf(*model));
    }
    void OnCreateNameHud(Ref<ITileHud>& hud) override {
        if constexpr (!std::is_void_v<Hud>) ShowHud<Hud>(hud, Attachment::Foot);
    }
};
