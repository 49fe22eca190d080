/*
 * Keeps UI items hanging over objects of a scene. Create puts an item into a holder, new or
 * reused, and files it under its layer; UpdateHudView then projects each target through the game
 * camera, places and scales the holder, and sorts each layer by distance. DestroyHud either
 * destroys the holder or stores it by type for the next Create. A holder in use stands both in its
 * layer's list and in the map by item, and the two must change together.
 */
#include "ui/main/HudView.h"

#include "engine/core/LiveObjects.h"
#include "engine/core/Sort.h"
#include "engine/object/Stage.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/Agent.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "scene/camera/CameraEntity.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "ui/main/HudSpec.h"

namespace {

using Behavior = EnumHudHolderBehavior;

constexpr Rect viewPointOutRange{-0.2f, -0.2f, 1.4f, 1.4f};  // of the screen: items there are still drawn
constexpr Vector2 offScreenPosition{1e8f, 1e8f};
constexpr float offScreenDistance = 1e8f;

float Lerp(HudSpec::Range range, float part) {
    // Clamped, so distances outside the thresholds get the scale of the nearer end.
    return range.Min + (range.Max - range.Min) * std::clamp(part, 0.0f, 1.0f);
}

bool CanSee(Ptr<CameraEntity> camera) {
    return camera && camera->GetCamera() != nullptr && camera->GetCamera()->Target();
}

}  // namespace

// ---- one item ----

// It is scaled away rather than switched off: that is cheaper.
void HudHolder::SetVisible(bool show) {
    if (std::exchange(mVisible, show) != show) ContentItem->SetScaleToControlVisible(show);
}

void HudHolder::UpdateHud(CameraEntity& gameCamera, Node& screen) {
    // Without a target the holder stays where it was last put.
    if (!ContentItem || !FollowTarget) return;
    Ptr<Camera> camera = gameCamera.GetCamera()->Target();
    const Vector3 place = FollowTarget->Position() + Offset, seen = camera->WorldToViewport(place);
    // A point behind the camera can also project into the screen's range, so the depth is checked
    // as well.
    SetVisible(seen.z > 0 && viewPointOutRange.Contains(seen.XY()));
    if (!mVisible) {
        mRoot->SetAnchoredPosition(offScreenPosition);
        CurrentDistanceToGameCamera = offScreenDistance;
        return;
    }
    Vector2 point;
    // If the point can't be converted, the old place is kept.
    if (Agent::WorldToRectTransformLocalPosition(&screen, camera, place, point)) mRoot->SetAnchoredPosition(point);
    // Must come before Scale, which reads it.
    CurrentDistanceToGameCamera = Distance(camera->GetNode()->Position(), place);
    Scale(gameCamera);
}

void HudHolder::Scale(CameraEntity& gameCamera) {
    const float scale = ScaleFor(gameCamera);
    mRoot->SetLocalScale({scale, scale, 1});
    if (mBehavior & Behavior::ScaleWithGameCameraScale) ScaleContentWithZoom();
}

float HudHolder::ScaleFor(CameraEntity& gameCamera) const {
    // The view scale further down needs this flag too; Fov alone changes nothing.
    if (!(mBehavior & Behavior::CameraDistance)) return 1;
    const HudSpec::Range& distances = HudSpec::DistanceThreshold;
    // Between 300 and 400, a distance of 325 gives 0.25. The range runs from far to near, so the
    // share is turned round: 0.75 of the way from 0.6 to 1 would be 0.9.
    const float farShare = (CurrentDistanceToGameCamera - distances.Min) / (distances.Max - distances.Min);
    const float scale = Lerp(HudSpec::CameraDistanceScaleRange, 1 - farShare);
    if (!(mBehavior & Behavior::Fov)) return scale;
    return scale * Lerp(HudSpec::FovScaleRange, 1 - gameCamera.GetCamera()->GetCurrentFovRatio());
}

void HudHolder::ScaleContentWithZoom() {
    Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer();
    if (cameras == nullptr || !cameras->CurrentCamera()) return;
    const CameraProperty& camera = *cameras->CurrentCamera()->GetCamera();
    const float range = camera.MaxFov() - camera.MinFov();
    // A camera with a fixed view has no range to divide by and counts as narrow.
    const float wideShare = range == 0 ? 0 : std::clamp((camera.FOV() - camera.MinFov()) / range, 0.0f, 1.0f);
    // From 1.2 in the narrowest view down to 1.05, which is reached at a share of 0.15 and kept
    // beyond it. It comes on top of the holder's own scale.
    const float scale = std::clamp(1 - wideShare, 0.85f, 1.0f) + 0.2f;
    ContentItem->Root()->SetLocalScale({scale, scale, 1});
}

void HudHolder::Dispose() {
    // The item may have been destroyed on its own already; the root still has to go.
    if (ContentItem) ContentItem->Destroy();
    Destroy(mRoot);
}

// ---- all of them ----

void HudView::OnBind(Binder& node) {
    // MakeHolder picks the container by the number of the layer order, so the names must stand in
    // that order.
    const char* names[] = {"TopMost", "Top", "Normal", "Bottom", "BottomMost"};
    for (size_t order = 0; order < orders; ++order) node(names[order], mContainers[order]);
}

Ref<UIItem> HudView::Create(Ptr<Node> followTarget, const Vector3& offset, EnumHudLayerOrder order, int32_t behavior,
                            const std::type_info& type, MakeItem make) {
    if (!followTarget) {
        Log::Error("{0} has nothing to hang on", TypeName(type));
        CriticalEvent::Trace(CriticalEventType::Debug, "HudView CreateHud Error : followTarget is null");
        return nullptr;
    }
    Ref<HudHolder> holder = TakeUnused(type);
    // Order and behavior count only for a new holder; a reused one keeps those it was made with,
    // hence the holder's own order in the next line.
    if (!holder) holder = MakeHolder(order, behavior | HudSpec::DefaultHolderBehavior, make);
    mLayers[static_cast<size_t>(holder->mOrder)].push_back(holder);
    mHolderByItem[holder->ContentItem] = holder;
    holder->mRoot->SetAnchoredPosition({});
    holder->mRoot->SetLocalScale(Vector3::One);
    // Target and offset have to be set before UpdateHud, which reads both.
    holder->FollowTarget = followTarget;
    holder->Offset = offset;
    // At once: in the middle of the screen it would take a tap that comes before the next UpdateHudView.
    if (CanSee(GameCamera)) holder->UpdateHud(*GameCamera, *Root());
    // Undoes the hiding of a stored holder even without a usable camera; the next UpdateHudView
    // decides again.
    holder->SetVisible(true);
    return holder->ContentItem;
}

Ref<HudHolder> HudView::TakeUnused(std::type_index type) {
    RefList<HudHolder>& holders = mUnusedHolders[type];
    if (holders.empty()) return nullptr;
    Ref<HudHolder> holder = holders.back();
    holders.pop_back();
    holder->ContentItem->Show();  // whoever had it before may have hidden it
    return holder;
}

Ref<HudHolder> HudView::MakeHolder(EnumHudLayerOrder order, int32_t behavior, MakeItem make) {
    Ref<HudHolder> holder = Make<HudHolder>();
    holder->mOrder = order;
    holder->mBehavior = behavior;
    holder->mRoot = Node::CreateRect("", mContainers[static_cast<size_t>(order)]);
    if (behavior & Behavior::StandaloneCanvas) holder->mRoot->Add<Canvas>();
    holder->ContentItem = make();
    holder->ContentItem->SetParent(holder->mRoot);
    holder->ContentItem->Initialize();
    holder->ContentItem->Show();
    holder->mRoot->SetLayerDeep(Layers::Index("UI"));
    if (holder->ContentItem) holder->ContentItem->SetPosition({});  // one without a template is gone by now
    holder->mVisible = true;
    return holder;
}

Ptr<HudHolder> HudView::TryGetHud(Ptr<UIItem> item) const {
    auto found = mHolderByItem.find(item);
    return found == mHolderByItem.end() ? nullptr : Ptr<HudHolder>(found->second);
}

void HudView::SetHudTarget(Ptr<UIItem> item, Ptr<Node> followTarget) {
    if (Ptr<HudHolder> holder = TryGetHud(item)) holder->FollowTarget = followTarget;
}

void HudView::DestroyHud(Ptr<UIItem> item, bool needCache) {
    Ref<HudHolder> holder = TryGetHud(item);
    // Unknown items, or those removed before, are ignored.
    if (!holder) return;
    std::erase(mLayers[static_cast<size_t>(holder->mOrder)], holder);
    mHolderByItem.erase(item);
    if (!needCache || !holder->ContentItem) return holder->Dispose();
    holder->SetVisible(false);
    const UIItem& content = *holder->ContentItem;
    // Stored under the item's real type, which must equal the type given to Create for it to be
    // found again.
    mUnusedHolders[typeid(content)].push_back(holder);
}

void HudView::UpdateHudView() {
    if (!CanSee(GameCamera)) return;
    for (RefList<HudHolder>& holders : mLayers) UpdateLayer(holders);
}

// The farthest are drawn first. Items whose distances differ by less than 1 keep their order, as each change of it
// sorts the whole screen again.
void HudView::UpdateLayer(RefList<HudHolder>& holders) {
    // Goes over a copy, as updating or disposing may change the list itself.
    for (const Ref<HudHolder>& holder : RefList<HudHolder>(holders)) {
        if (holder->ContentItem) {
            holder->UpdateHud(*GameCamera, *Root());
        } else {  // somebody has destroyed the item itself
            std::erase(holders, holder);
            mHolderByItem.erase(holder->ContentItem);
            holder->Dispose();
        }
    }
    RefList<HudHolder> visible, hidden;  // only now, as showing or hiding items may have created or removed others
    for (const Ref<HudHolder>& holder : holders) (holder->Visible() ? visible : hidden).push_back(holder);
    SortBy(visible, [](const Ref<HudHolder>& a, const Ref<HudHolder>& b) {
        // Cutting off the fraction makes close items equal: 120.4 and 121.2 differ by 0.8, which
        // becomes 0.
        return static_cast<int>(b->CurrentDistanceToGameCamera - a->CurrentDistanceToGameCamera);
    });
    // Visible items take the first places among the siblings; those already in place aren't
    // touched.
    for (size_t i = 0; i < visible.size(); ++i)
        if (visible[i]->mRoot->SiblingIndex() != i) visible[i]->mRoot->SetSiblingIndex(i);
    // The sorted order is kept, so the next frame starts from it and near-equal items don't swap.
    holders = std::move(visible);
    holders.insert(holders.end(), hidden.begin(), hidden.end());
}

void HudView::OnUnloaded() {
    UIView::OnUnloaded();
    // Each list is emptied before its holders are disposed, so nothing reached from there finds a
    // half-removed one.
    for (RefList<HudHolder>& holders : mLayers)
        for (const Ref<HudHolder>& holder : std::exchange(holders, {})) holder->Dispose();
    mHolderByItem.clear();
    for (auto& [type, holders] : std::exchange(mUnusedHolders, {}))
        for (const Ref<HudHolder>& holder : holders) holder->Dispose();
    // UpdateHudView does nothing from here on until a new camera is set.
    GameCamera = nullptr;
}
