/*
 * Builds a place beside a battle map from a model and three decorations: an arrow, a dotted
 * outline and a full-line frame. SetEventRelative comes before LoadObject, which names the model
 * by the two ids; SetPosition comes before SetArrowForward, which works from the cell. A tap fires
 * the model's event and then the click listeners. A drag moves just the model: PosX and PosZ keep
 * the old cell until the touch capture is released, whoever ended the drag.
 */
#include "battle/units/GroundInputEntity.h"

#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "foundation/basic/Agent.h"
#include "scene/camera/CameraProperty.h"

namespace {

// BodyNodes is the number of nodes and goes to the base constructor, so a new node belongs before
// it.
enum BodyNode { ColliderNode, BaseNode, HeadNode, BodyNodes };

constexpr float heightWhenDragged = 1;
constexpr const char* decorationFolder = "Effect_RTS/Prefab/E_RTS_zhanchangquyu/";

}  // namespace

// ---- the model ----

GroundInputProperty::GroundInputProperty() : RenderNodesProperty("GroundInput", 0, BodyNodes) {}

// The ids also make up the name that ShowInScene gives: index 0 and config 305 become
// "GroundInput_0_305". Calling this after LoadObject doesn't rename the model.
void GroundInputProperty::SetEventRelative(Ref<EventRelativeProperty> eventRelative, int32_t indexConfigId,
                                           int32_t indexId) {
    mEventRelative = std::move(eventRelative);
    IndexConfigID = indexConfigId;
    IndexID = indexId;
}

void GroundInputProperty::Invoke() {
    // The model passes itself, so that a listener can read IndexID from it.
    if (mEventRelative) mEventRelative->Invoke(this);
}

void GroundInputProperty::ShowInScene() {
    target->SetName(Format("{0}_{1}_{2}", Name(), IndexID, IndexConfigID));
    SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/true);
}

void GroundInputProperty::Clear() {
    DestroyTarget();
    mEventRelative = nullptr;
}

// ---- the place ----

void GroundInputEntity::LoadObject(const AssetBundleLocator& bundleName, const std::string& assetName) {
    // If loading fails, the target made here is destroyed again. Target() is then null, by which
    // the other methods know that there is no model, and no decoration is loaded.
    mRender->CreateTarget();
    if (!mRender->LoadResource(bundleName, assetName,
                               {"", "Body", {}, {{"Collider", ColliderNode}, {"Base", BaseNode}, {"Head", HeadNode}}}))
        return mRender->DestroyTarget();
    mRender->SetForwardOperationBase(BaseNode);
    mRender->SetColliderNode(ColliderNode);
    mRender->ShowInScene();

    LoadDecoration(mArrowLoader, "E_RTS_zhanchangquyu_Arrow");
    LoadDecoration(mDottedLineLoader, "E_RTS_zhanchangquyu_DottedLine");
    LoadDecoration(mFullLineLoader, "E_RTS_zhanchangquyu_FullLine_11x11");
    // The outline's own colliders are registered for touches, so the place can be tapped while its
    // frame is hidden.
    if (Ptr<Node> outline = mDottedLineLoader->Target()) AddAndCommitColliders(outline->GetAllBelow<Collider>());
    SetFullLineVisible(false);
}

void GroundInputEntity::LoadDecoration(const Ref<AssetBundleRenderProperty>& loader, const char* assetName) {
    const AssetBundleLocator bundle = AssetBundleLocator::CreateWithFix(std::string(decorationFolder) + assetName);
    // Without keeping its world place, the decoration sits relative to the base node and follows
    // the model when that is moved.
    if (loader->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, assetName))
        loader->SetParent(mRender->GetBodyNode(BaseNode), /*keepWorldPlace=*/false);
}

void GroundInputEntity::SetPosition(int32_t posX, float altitude, int32_t posZ) {
    PosX = posX;
    PosZ = posZ;
    mRender->Altitude = altitude;
    mRender->SetPosition({static_cast<float>(posX), altitude, static_cast<float>(posZ)});
}

// Places lie along the map's far x and far z sides; the one in its corner is on both, and its arrow points between
// them. Troops form their lines across the arrow.
void GroundInputEntity::SetArrowForward() {
    // At (50, 45) x is the greater, which gives (1, 0, 0); at (45, 50) it is (0, 0, 1). Equal
    // values such as (45, 45) satisfy both comparisons and give the diagonal (1, 0, 1).
    const float x = PosX >= PosZ ? 1 : 0, z = PosX <= PosZ ? 1 : 0;
    mArrowLoader->SetForward({x, 0, z});
}

Vector3 GroundInputEntity::ArrowForward() const {
    Ptr<Node> arrow = mArrowLoader->Target();
    return arrow ? arrow->Forward() : Vector3::Zero;
}

void GroundInputEntity::OnClick() {
    // The deployment comes before the click listeners, which are told even if deployment is off.
    if (mDeploysOnTap) mRender->Invoke();
    OnEntityClicked.Invoke(this);
}

void GroundInputEntity::Clear() {
    SceneEntity::Clear();
    // Done while the model still exists, because releasing a capture leads to
    // OnTouchCaptureReleased, which reads the model's position.
    DragProperty::TouchInputOf(*this).ReleaseCapture(this);
    for (const auto& loader : {mArrowLoader, mDottedLineLoader, mFullLineLoader}) loader->DestroyTarget();
    UnRegisterCollierIds();
    mRender->Clear();
    OnEntityClicked.Clear();
}

// ---- its frame ----
// Names of parts are those for somebody who looks outwards from its middle: "left_coner_right" is the right end of the
// left side.

void GroundInputEntity::SetFullLineVisible(bool visible) { mFullLineLoader->SetActive(visible); }

// Does nothing without a frame and skips names that it can't find. Hiding adds up over several
// calls; of the parts, just "coner_ortho" is shown again, by OrthoFrame.
void GroundInputEntity::HideFrameParts(std::initializer_list<const char*> names) {
    Ptr<Node> frame = mFullLineLoader->Target();
    if (!frame) return;
    for (const char* name : names)
        if (Ptr<Node> part = frame->FindDeep(name); part != nullptr) part->SetActive(false);
}

void GroundInputEntity::CloseSideOfFrame(SideEnum side, bool isNextInCorner) {
    // This piece belongs to the corner place. Calling CloseSideOfFrame after OrthoFrame on the
    // same place would hide it again.
    HideFrameParts({"coner_ortho"});
    switch (side) {
        // Besides the side itself, the ends of its two neighbours that meet it go. Looking out to
        // the left, up is on the right hand, hence "left_coner_right".
        case SideEnum::Up: return HideFrameParts({"up", "left_coner_right", "right_coner_left"});
        case SideEnum::Down:
            HideFrameParts({"down", "left_coner_left", "right_coner_right"});
            if (isNextInCorner) HideFrameParts({"right_line_right"});
            return;
        case SideEnum::Left:
            HideFrameParts({"left", "up_coner_left", "down_coner_right"});
            if (isNextInCorner) HideFrameParts({"up_line_left"});
            return;
        case SideEnum::Right: return HideFrameParts({"right", "up_coner_right", "down_coner_left"});
    }
}

// Opens the up and right sides together and shows the piece for the corner between them. The left
// and down sides stay, without their ends at the open sides.
void GroundInputEntity::OrthoFrame() {
    Ptr<Node> frame = mFullLineLoader->Target();
    Ptr<Node> corner = frame ? frame->FindDeep("coner_ortho") : nullptr;
    if (corner != nullptr) corner->SetActive(true);
    HideFrameParts({"up", "down_coner_left", "left_coner_right", "right"});
}

// ---- dragging ----

void GroundInputEntity::SetDrag() {
    Drag.OnDragStart.AddListener({this, &GroundInputEntity::OnDragStart});
    Drag.OnDraging.AddListener({this, &GroundInputEntity::OnDraging});
    Drag.OnDragEnd.AddListener({this, &GroundInputEntity::OnDragEnd});
}

void GroundInputEntity::OnDragStart() {
    DragProperty::TouchInputOf(*this).RegisterRTSManageTouchable(this);
    DragProperty::CaptureTouch(*this);
}

void GroundInputEntity::OnDraging(CameraProperty* camera) {
    const Vector3 pointer = camera->GetScreenPosition();
    // Snaps to whole cells: (-30.3, -39.6) shows the model at (-30, -40). PosX and PosZ are left
    // alone here.
    mRender->SetPosition({std::nearbyint(pointer.x), heightWhenDragged, std::nearbyint(pointer.z)});
}

// The new cell isn't stored here but in OnTouchCaptureReleased, so that an interrupted drag ends
// in the same way.
void GroundInputEntity::OnDragEnd() { DragProperty::TouchInputOf(*this).ReleaseCapture(this); }

// Also called if a second finger or another scene ends the drag: the camera must be released.
void GroundInputEntity::OnTouchCaptureReleased() {
    // Comes before the check for a model, so that the camera is freed even if there is none.
    DragProperty::ReleaseCamera(*this);
    if (!mRender->Target()) return;
    // The model's place is the result of the drag. The arrow is turned afterwards, as the new cell
    // may lie on the other side of the map.
    const Vector3 place = mRender->Target()->Position();
    SetPosition(Round32(place.x), heightWhenDragged, Round32(place.z));
    SetArrowForward();
}
