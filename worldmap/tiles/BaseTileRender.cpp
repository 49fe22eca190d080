/*
 * Takes a reusable tile view from one model to the next. SetModel tears down what the old model
 * began, lets the derived class build a body, then removes decorations and makes the plates, which
 * need that body's nodes. The body may be swapped again when a download ends, and the plates then
 * move to the new one. Timers share one group that ClearModel empties, and Init and Dispose frame
 * it all by making and destroying the root.
 */
#include "worldmap/tiles/BaseTileRender.h"

#include "engine/time/Timer.h"
#include "scene/properties/looks/GuildHandProperty.h"
#include "worldmap/scene/BigMapLayer.h"

BaseTileRender::BaseTileRender(WorldMapSystem& system) : System(system) {}

void BaseTileRender::Init(Ptr<HudView> hudRoot) {
    mHudRoot = hudRoot;
    Root->CreateTarget();
}

void BaseTileRender::Dispose() {
    // The body hangs on the root and goes back to the cache here, so this comes before the root is
    // destroyed.
    SetModel(nullptr);
    Root->DestroyTarget();
}

// ---- its model ----

void BaseTileRender::SetModel(const Ref<BaseTileModel>& model) {
    if (model == mTileModel) {
        if (mNameHud) mNameHud->SetModel(model);  // kinds with a status plate refresh that themselves
        if (model) OnModelPropertyChanged();
        return;
    }
    // The old model is still set during this call, so OnModelCleared can read it.
    if (mTileModel) ClearModel();
    mTileModel = model;
    if (!model) return;
    OnModelChanged();
    ClearGround();
    OnRefreshHudAfterLoad();
}

void BaseTileRender::ClearModel() {
    // Ticks end first, so that none runs on a render that has lost half of its state.
    mDisposables.Clear();
    StopAloneDownload();
    if (mGuideHand) mGuideHand->Hide();
    OnModelCleared();
    DestroyHud(mNameHud);
    DestroyHud(mStatusHud);
    SetBody(nullptr);
    // DelayShow or Arrive may have hidden the root, and what would have shown it again has been
    // cancelled.
    Root->SetActive(true);
}

void BaseTileRender::ClearGround() const {
    if (!System.TargetLayer) return;
    const int32_t length = WorldMapSpec::GetTileLength(mTileModel->TileType);
    for (RapidVector2Int offset : WorldMapSpec::GetTileOffsetBySize(length))
        System.TargetLayer->RemoveAdorningWhenTilePlaced(mTileModel->Location() + offset);
}

Vector3 BaseTileRender::TileCenter() const {
    constexpr float height = 0.01f;
    return System.TargetLayer->GetTileCenterInWorld(mTileModel->Location(),
                                                    WorldMapSpec::GetTileLength(mTileModel->TileType), height);
}

// ---- its body ----

void BaseTileRender::SetBody(const TileBody& body) {
    // Effects hang on the body, so they end before it goes back to the cache for others to use.
    mEffectApplier.ClearEffects();
    if (BodyRender) BodyRender->Return();
    BodyRender = body;
    if (!body) return;
    body->SetParent(*Root, /*keepWorldPlace=*/false);
    body->SetLocationPosition(Vector3::Zero);
}

Ptr<Node> BaseTileRender::NodeOf(Attachment attachment) const {
    if (!BodyRender) return nullptr;
    const Ptr<Node> node = BodyRender->GetAttachmentNode(attachment);
    return node ? node : BodyRender->BodyParent();
}

void BaseTileRender::UpdateEffects() {
    if (BodyRender) mEffectApplier.Update(System, *BodyRender);
}

void BaseTileRender::Tick(Callback<> call) {
    constexpr double secondsBetweenTicks = 0.1;
    // The timer joins the group before the first call, so a call that clears the group stops the
    // timer too.
    Timer::Every(secondsBetweenTicks, call).AddTo(mDisposables);
    call();
}

void BaseTileRender::StartAloneDownLoad(const TileAsset& asset) {
    StopAloneDownload();
    // An empty asset counts as not missing and goes straight to the cache, without a placeholder.
    const bool isMissing = asset && AssetDownloader::NeedDownload(asset->Loader, asset->Locator);
    OnCreateRender(asset, isMissing);
    if (!isMissing) return;
    const auto onDownloaded = [this, asset](EnumLoaderType, const AssetBundleLocator&) {
        OnCreateRender(asset, /*isCreateDefault=*/false);
        // The plates followed nodes of the placeholder; this points them at the new body.
        OnRefreshHudAfterLoad();
    };
    mDownload = AssetDownloader::Download(asset->Loader, asset->Locator, {this, onDownloaded});
}

void BaseTileRender::OnCreateRender(const TileAsset& asset, bool isCreateDefault) {
    WorldMapRenderCacheManager& cache = System.RenderCacheManager();
    SetBody(nullptr);  // first, so that the same one can come back
    SetBody(isCreateDefault ? cache.CreateDownloadingPlaceHolder() : cache.CreateBodyRender(asset));
}

// ---- its plates ----

void BaseTileRender::OnRefreshHudAfterLoad() {
    OnCreateNameHud(mNameHud);
    OnCreateStatusHud(mStatusHud);
    for (const Ref<ITileHud>& hud : {mNameHud, mStatusHud})
        if (hud) hud->SetModel(mTileModel);
}

// It is kept for the next tile, and meanwhile follows nothing.
void BaseTileRender::ReturnHud(const Ref<UIItem>& hud) {
    if (!hud) return;
    hud->EndBinding();
    if (mHudRoot) mHudRoot->DestroyHud(hud, /*needCache=*/true);
}

void BaseTileRender::SetHudsVisible(bool visible) {
    if (mNameHud) mNameHud->SetActive(visible);
}

void BaseTileRender::SetStatusHudsVisible(bool visible) {
    if (mStatusHud) mStatusHud->SetActive(visible);
}

void BaseTileRender::ShowGuideHand() {
    if (!mGuideHand) mGuideHand = Make<GuildHandProperty>();
    if (Root->Target() && mHudRoot) mGuideHand->ShowGuideHand(mHudRoot, Root->Target());
}

Routine BaseTileRender::Arrive(float effectSeconds, Vector3 startOffset) {
    constexpr float glideSeconds = 0.25f;
    Root->SetActive(false);
    // Plates belong to the HUD and not to the root, so they are hidden separately.
    SetHudsVisible(false);
    co_await Wait::Seconds{effectSeconds};
    Root->SetActive(true);
    SetHudsVisible(true);
    for (float secondsLeft = glideSeconds; secondsLeft > 0; secondsLeft -= static_cast<float>(Clock::FrameTime())) {
        // With a start offset of -1 in x and 0.15 of the 0.25 seconds left, the tile stands 0.6 to
        // the left of its place.
        Root->SetPosition(TileCenter() + startOffset * (secondsLeft / glideSeconds));
        co_await Wait::Frame{};
    }
    // The last frame of the loop still had some time left, so the exact place is set here.
    Root->SetPosition(TileCenter());
}

// ---- coming and going after a fight: only tests ask for it, as in the game tiles come and go at once ----

void BaseTileRender::DelayShow() {
    Root->SetActive(false);
    Timer::After(AttackedTimer, {this, [this] { Root->SetActive(true); }}).AddTo(mDisposables);
}

// If the model is cleared within these seconds, `done` is not called.
void BaseTileRender::DelayDestroy(Callback<> done) { Timer::After(AttackedTimer, std::move(done)).AddTo(mDisposables); }
