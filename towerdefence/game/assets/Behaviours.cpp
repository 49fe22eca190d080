/*
 * The bodies of small components that the engine drives through its calls at wake, start, enable,
 * update or a change of size. Most work alone. DelayDestroy builds on the delay of DelayCall, and
 * SetLayer needs the copy that a TemplateHolder makes at its start.
 */
#include "towerdefence/game/assets/Behaviours.h"

#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/world/WorldRenderer.h"
#include "towerdefence/game/ui/Tool.h"

namespace TD {

Routine DelayCall::Delay() {
    co_await Wait::Seconds(m_DelayTime);
    m_Handle.Invoke();
}

// Only adds a listener; the base class runs the delay from OnStart and then invokes the handle.
void DelayDestroy::OnWake() {
    m_Handle.AddListener({this, [this] { Destroy(GetNode()); }});
}

Routine CoroutineCom::OnIEnumeratorFunc(std::vector<Routine> func) {
    for (size_t i = 0; i < func.size(); ++i) {
        co_await func[i];
        Log::Info("Test Ienumerator{0}", i);
    }
}

// ---- holders ----

void TemplateHolder::OnStart() {
    if (!Asset) return;
    // The copy is set before anyone is told, so a listener of InnerCall can already fetch it, and
    // an AddLoadedCall made from there runs at once.
    mCopy = Asset->Clone(Parent);
    InnerCall.Invoke();
    std::exchange(mOnLoaded, nullptr)();
}

void TemplateHolder::AddLoadedCall(Callback<> call) {
    if (mCopy) return call();
    mOnLoaded = std::move(call);
}

// Ends the copy, not the holder. With Asset cleared, a start that is still to come makes no copy
// either.
void TemplateHolder::Destroy() {
    ::Destroy(std::exchange(mCopy, nullptr));
    Asset = nullptr;
}

// Does nothing until the holder has made its copy, so it has to be called after that.
void SetLayer::OnSetLayer() {
    if (Ptr<Node> made = m_TemplateHolder ? m_TemplateHolder->GetTemplateInstance() : nullptr)
        made->SetLayerDeep(m_Layer);
}

// ---- what is shown ----

void TextureFitScreen::OnLateUpdate() {
    const int axis = m_FitWidth ? 0 : 1;
    // With a reference height of 1000 and a screen of 1500, the size is multiplied by 1.5. The
    // flag is dropped at the first late update even if nothing could be fitted; setting it again
    // repeats the fit.
    if (std::exchange(m_FitSize, false) && m_TextureTransform && m_RefScreenSize[axis] > 0)
        m_TextureTransform->SetLocalScale(m_RefTransformSize * (Screen::Size()[axis] / m_RefScreenSize[axis]));
}

void MaskEx::OnRectChanged() {
    Mask::OnRectChanged();
    Change();
}

// The corners are taken relative to the pivot: with a pivot of 0.5, 0.5 and a size of 200 by 100
// they are -100, -50 and 100, 50. Renderers that are added below later get their limits only at
// the next Change.
void MaskEx::Change() {
    Ptr<Node> node = GetNode();
    const Vector2 low = Tool::UGUIToScreenPoint(node, -node->Pivot() * node->Size());
    const Vector2 high = Tool::UGUIToScreenPoint(node, (Vector2{1, 1} - node->Pivot()) * node->Size());
    for (const Ref<WorldRenderer>& renderer : node->GetAllBelow<WorldRenderer>())
        for (const Ref<Material>& material : renderer->OwnMaterials()) {
            if (!material) continue;
            material->SetFloat("_MinX", low.x);
            material->SetFloat("_MinY", low.y);
            material->SetFloat("_MaxX", high.x);
            material->SetFloat("_MaxY", high.y);
        }
}

void StartAnimation::Play() {
    Foward = true;
    Resume();
}

void StartAnimation::PlayReverse() {
    Foward = false;
    Resume();
}

void StartAnimation::Stop() {
    SetSprite(0);
    Pause();
}

void StartAnimation::Rewind() {
    SetSprite(0);
    Play();
}

void StartAnimation::SetSprite(int32_t index) {
    if (index >= 0 && index < std::ssize(SpriteFrames) && ImageSource) ImageSource->SetSprite(SpriteFrames[index]);
    mFrame = index;
}

void StartAnimation::OnEnable() {
    if (AutoPlay) Rewind();
}

void StartAnimation::OnUpdate() {
    if (!IsPlaying || SpriteFrames.empty()) return;
    mSecondsSinceFrame += Clock::FrameTime();
    // At 15 FPS a sprite stays for a little over 1/15 of a second. The rest of the time is
    // dropped, so one update moves by one sprite at most.
    if (mSecondsSinceFrame * FPS <= 1) return;
    mSecondsSinceFrame = 0;
    const auto count = static_cast<int32_t>(SpriteFrames.size());
    const int32_t next = mFrame + (Foward ? 1 : -1);
    // Adding count keeps the remainder from being negative: of 4 sprites, 3 is followed by 0, and
    // backwards 0 by 3.
    if (Loop || (next >= 0 && next < count)) return SetSprite((next + count) % count);
    // Paused before OnFinish, so that a callback which starts the animation again isn't undone.
    Pause();
    OnFinish();
    if (AutoHide) SetActive(false);
}

void Billboard::OnUpdate() {
    Ptr<Camera> camera = m_LookAtCamera ? Ptr<Camera>(m_LookAtCamera) : Camera::Main();
    if (!camera) return;
    const Vector3 inView = camera->WorldToViewport(GetNode()->Position());
    const bool isVisible = inView.x >= 0 && inView.x <= 1 && inView.y >= 0 && inView.y <= 1;
    // Told only on a change. As the flag starts as true, an object that is off the screen at first
    // reports false, while one in view reports nothing.
    if (std::exchange(mWasVisible, isVisible) != isVisible) m_VisiableChangedCall(isVisible);

    const Vector3 fromCamera = GetNode()->Position() - camera->GetNode()->Position();
    if (!isVisible || fromCamera.Length() > m_FarDist) return;
    GetNode()->SetRotation(m_UsePosition ? Quaternion::LookRotation(fromCamera) : camera->GetNode()->Rotation());
}

void HudBinder::UpdateOnce() {
    if (m_FollowObj && m_ParentRect && m_Rect)
        m_Rect->SetAnchoredPosition(Tool::WorldToUGUIPoint(m_ParentRect, m_FollowObj->Position(), m_WorldCameraCamera));
}

}  // namespace TD
