/*
 * Keeps one place of the map in step with its data: the model on it, the colliders that take taps,
 * and the HUDs above it. Launch runs a subclass's Refresh, which asks again for what should be
 * there; what it asks for once more is reused and the rest is dropped. HUDs wait in mKept during a
 * launch and move back to mHuds when they are taken. Refresh must therefore call ShowModel before
 * it asks for HUDs, because a change of model throws the waiting ones away.
 */
#include "battle/campaign/map/RTSZoneNodeEntity.h"

#include <algorithm>

#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

namespace {

const HangPointStruct& Layout() {
    static const HangPointStruct layout{"Attachment",
                                        "",
                                        {{"Level", EnumZoneNodeAttachment::Level},
                                         {"Head", EnumZoneNodeAttachment::Head},
                                         {"Center", EnumZoneNodeAttachment::Center}},
                                        {}};
    return layout;
}

// The match is exact: a HUD of a class derived from the wanted one doesn't count.
bool IsOfType(const Ref<UIItem>& hud, const std::type_info& type) {
    if (!hud) return false;
    const UIItem& item = *hud;
    return typeid(item) == type;
}

}  // namespace

AssetBundleLocator RTSZoneNodeEntity::BundleOf(const std::string& asset) {
    return AssetBundleLocator::CreateWithFix(NODE_RES_PATH + asset);
}

// Must come before the first Launch. The zone is kept by address and has to outlive the entity.
void RTSZoneNodeEntity::InitZoneNodeEntity(RTSZoneLayer& zone, Ptr<Node> place, int32_t index) {
    mZone = &zone;
    mPlace = place;
    Index = index;
}

void RTSZoneNodeEntity::Launch() {
    mIsRequested = false;
    // Say a plate and a reward sign hang here, and Refresh asks only for the plate: TakeKept moves
    // the plate back to mHuds, and the sign, left in mKept, is destroyed at the end.
    mKept = std::exchange(mHuds, {});
    Refresh();
    if (!mIsRequested) DropModel();
    DropHuds(mKept);
}

// ---- its model ----

void RTSZoneNodeEntity::ShowModel(const std::string& asset) {
    mIsRequested = true;
    if (asset == mAsset) return;
    DropModel();
    // Set even if the load fails, because DropModel does nothing while mAsset is empty.
    mAsset = asset;
    mRender = Make<RenderNodesProperty>(Name, EnumZoneNodeAttachment::Max, 0);
    mRender->SetParent(mPlace, /*keepWorldPlace=*/false);
    if (mRender->LoadResource(BundleOf(asset), asset, Layout()))
        RegisterColliders();
    else
        Log::Error("A place can't be loaded: bundle {0}, asset {1}", NODE_RES_PATH, asset);
}

// Nothing is shown above the place until the model has been loaded.
void RTSZoneNodeEntity::ShowRemoteModel(const AssetBundleLocator& bundle, const std::string& asset) {
    mIsRequested = true;
    if (asset == mAsset) return;
    DropModel();
    mAsset = asset;
    const Ref<RenderNodesRemoteProperty> remote = Make<RenderNodesRemoteProperty>(Name, EnumZoneNodeAttachment::Max, 0);
    remote->SetParent(mPlace, /*keepWorldPlace=*/false);
    const auto onLoaded = [this, asset](bool isThere) {
        if (!isThere) Log::Error("A downloaded place can't be loaded: asset {0}", asset);
        RegisterColliders();
        if (mRemote) Launch();  // otherwise it was here already, and the running launch goes on
    };
    remote->LoadResource(bundle, asset, Layout(), {this, onLoaded});
    // Set only after LoadResource, so that onLoaded can tell whether it runs inside that call.
    // When it comes later, it launches again; Refresh then asks for the same asset, returns early
    // above and goes on to the HUDs.
    mRemote = remote;
}

void RTSZoneNodeEntity::DropModel() {
    if (mAsset.empty()) return;
    // The bubble and the waiting HUDs may follow nodes of the model, so they go before it is
    // destroyed.
    CloseOwnBubble();
    DropHuds(mKept);
    UnRegisterCollierIds();
    if (mRender) mRender->DestroyTarget();
    if (mRemote) mRemote->DestroyTarget();
    mRender = nullptr;
    mRemote = nullptr;
    mAsset.clear();
}

void RTSZoneNodeEntity::RegisterColliders() { AddAndCommitColliders(mPlace->GetAllBelow<Collider>()); }

// Does nothing for a downloaded model or an empty place.
void RTSZoneNodeEntity::PlayAnim(const std::string& name) {
    if (mRender) mRender->PlayAnim(name);
}

Ptr<Node> RTSZoneNodeEntity::GetAttachmentNode(Point point) const {
    if (mRender) return mRender->GetAttachmentNode(point);
    return mRemote ? mRemote->GetAttachmentNode(point) : Ptr<Node>(mPlace);
}

// ---- what hangs over it ----

Ptr<HudView> RTSZoneNodeEntity::HudOfScene() const {
    Ptr<UIViewLayer> views = SceneContext().Layer<UIViewLayer>();
    return views != nullptr ? views->HudView() : nullptr;
}

// Returns null if none is waiting, and the caller has to make a new one. A HUD that is taken
// belongs to mHuds again, which saves it from the end of Launch.
Ref<UIItem> RTSZoneNodeEntity::TakeKept(const std::type_info& type) {
    const auto found = std::ranges::find_if(mKept, [&type](const Ref<UIItem>& hud) { return IsOfType(hud, type); });
    if (found == mKept.end()) return nullptr;
    const Ref<UIItem> hud = *found;
    mKept.erase(found);
    mHuds.push_back(hud);
    return hud;
}

void RTSZoneNodeEntity::DropHudsOfType(const std::type_info& type) {
    const auto isMeant = [&type](const Ref<UIItem>& hud) { return IsOfType(hud, type); };
    RefList<UIItem> dropped;
    std::ranges::copy_if(mHuds, std::back_inserter(dropped), isMeant);
    std::erase_if(mHuds, isMeant);
    DropHuds(dropped);
}

// The list is emptied before the first HUD is destroyed, and also when the scene has no HUD view.
void RTSZoneNodeEntity::DropHuds(RefList<UIItem>& huds) {
    Ptr<HudView> view = HudOfScene();
    for (const Ref<UIItem>& hud : std::exchange(huds, {}))
        if (hud && view) view->DestroyHud(hud, /*needCache=*/true);
}

void RTSZoneNodeEntity::CloseOwnBubble() {
    Ptr<HudView> view = HudOfScene();
    Ptr<HudHolder> holder = view && mZone->SingleBubble ? view->TryGetHud(mZone->SingleBubble) : nullptr;
    // The bubble is shared by the whole zone, so it is closed only if it follows something under
    // this place.
    if (holder && holder->FollowTarget && holder->FollowTarget->IsUnder(mPlace)) mZone->CloseBubble();
}

// ---- the camera ----

void RTSZoneNodeEntity::LocateByCamera() {
    Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
    if (mPlace && cameras != nullptr && cameras->CurrentCamera())
        cameras->CurrentCamera()->FocusCameraNear(mPlace->Position(), RTSZoneLayer::MAXCAMERAFOV);
}

void RTSZoneNodeEntity::LocateByCameraGradiently() {
    constexpr float moveScale = 2;
    Ptr<CameraLayer> cameras = SceneContext().Layer<CameraLayer>();
    if (mPlace && cameras != nullptr && cameras->CurrentCamera())
        cameras->CurrentCamera()->FocusCameraGradiently(mPlace->Position(), {0.5f, 0.5f}, RTSZoneLayer::MAXCAMERAFOV,
                                                        nullptr, moveScale);
}

void RTSZoneNodeEntity::Clear() {
    SceneEntity::Clear();
    // DropModel clears only mKept, so the HUDs in use are dropped here. mPlace is reset last,
    // because closing the bubble still compares with it.
    DropHuds(mHuds);
    DropModel();
    UnRegisterCollierIds();  // closed areas have colliders without a model
    mPlace = nullptr;
}
