#include "ui/loading/CloudAnimView.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "engine/text/Utf.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "scene/core/SceneSystem.h"
#include "ui/loading/PageWaiting.h"
#include "ui/style/StyledText.h"

// The look of a curtain and the duration of its halves. It has either a clip that spreads the clouds, or an item for
// each half.
struct CloudKind {
    EnumCloudView type;
    const char* name;
    float enter, exit;  // seconds
    const char* clip;   // none: it has the two items
    float tipFade;      // seconds in which its tip fades; 0: it has none
    const char *enterPart, *exitPart;
};

namespace {

constexpr const char* plainClip = "CloudAnimView_MetalWarHead";
constexpr double ringDelay = 1;  // seconds behind closed clouds without a sign of waiting
constexpr CloudKind kinds[] = {
    {EnumCloudView::Default, "CloudAnimView", 0.3f, 0.3f, "CloudAnimView"},
    {EnumCloudView::MetalWarHead, "CloudAnimView_MetalWarHead", 0.01f, 0.01f, plainClip},
    {EnumCloudView::BuildCity, "CloudAnimView_BuildCity", 0.3f, 0.3f, plainClip, 0.15f},
    {EnumCloudView::CollectRes, "CloudAnimView_CollectRes", 0.3f, 0.3f, plainClip, 1},
    {EnumCloudView::RTSBattle, "CloudAnimView_RTSBattle", 0.3f, 0.3f, plainClip, 0.3f},
    {EnumCloudView::EnterRTS, "CloudAnimView_RTS", 0.8f, 0.5f, nullptr, 0, "_Part1", "_Part2"},
    {EnumCloudView::ExitRTS, "CloudAnimView_RTS", 0.5f, 0.8f, nullptr, 0, "_Part3", "_Part4"},
};

std::string CloudAsset(const std::string& name) {
    return "scenetransactionview/prefab/" + LowerAscii(name) + ".assetbundle";
}

struct CloudPart : UIItem {
    explicit CloudPart(const std::string& name) {
        SetName(name);
        SetAsset(CloudAsset(name));
    }
};

}  // namespace

CloudAnimView::CloudAnimView(EnumCloudView type) : mKind(*std::ranges::find(kinds, type, &CloudKind::type)) {
    SetName(mKind.name);
    SetAsset(CloudAsset(mKind.name));
}

void CloudAnimView::OnBind(Binder& node) {
    if (!mKind.clip) {
        node("CCNode", mPartPlace);
        return;
    }
    node("", mAnimation);
    if (mKind.tipFade == 0) return;
    Ref<StyledText> text;
    node("Cloud/Image", mTip);
    node("Cloud/Image/Tips", text);
    if (HasSystems() && Systems().Scene()) text->SetText(Systems().Scene()->GetRandomCloudTips());
}

// The clip spreads the clouds: the curtain closes when it runs backwards.
void CloudAnimView::PlayClip(bool enters, float seconds) {
    mAnimation->Speed = enters ? -1 : 1;  // Play needs the direction, and only then is the length known
    mAnimation->Play(mKind.clip);
    mAnimation->Speed *= mAnimation->Length() / seconds;
    if (!enters && mTip) Tween::Value<float>(mTip, 1, 0, mKind.tipFade, {mTip, &AlphaGroup::SetAlpha});
}

void CloudAnimView::ShowPart(bool enters) {
    if (mPart) mPart->Close();
    mPart = Make<CloudPart>(std::string(mKind.name) + (enters ? mKind.enterPart : mKind.exitPart));
    AddSubItemInstanceToNode(mPart, mPartPlace);
    if (Ptr<ClipPlayer> clip = mPart->Root() ? mPart->Root()->Get<ClipPlayer>() : nullptr) clip->Play();
}

float CloudAnimView::PlayEnterAnim(Callback<> onComplete) {
    if (mHalf == Half::Covered) {
        onComplete();
        return 0;
    }
    return Play(Half::Entering, std::move(onComplete));
}

float CloudAnimView::PlayExitAnimAndAutoClose(Callback<> onComplete) {
    return Play(Half::Exiting, std::move(onComplete));
}

float CloudAnimView::Play(Half newHalf, Callback<> onComplete) {
    if (!IsInitialized()) {  // without its template nothing covers the screen: continue at once
        onComplete();
        return 0;
    }
    if (mHalf == newHalf) {  // this half is already playing: wait for its end, too
        if (onComplete) mCallbacks.AddListener(onComplete);
        return static_cast<float>(mEnd - Clock::GameTime());
    }
    const bool enters = newHalf == Half::Entering;
    const float seconds = enters ? mKind.enter : mKind.exit;
    mHalf = newHalf;
    mEnd = Clock::After(seconds);
    TellWaiting();
    if (!IsInitialized()) return 0;  // a callback has closed it
    if (mHalf != newHalf) {          // or gone on to the next half
        onComplete();
        return 0;
    }
    if (onComplete) mCallbacks.AddListener(onComplete);

    if (mBusyRing) std::exchange(mBusyRing, nullptr)->Close();
    if (mKind.clip)
        PlayClip(enters, seconds);
    else
        ShowPart(enters);
    Disposables().Clear();
    Timer::After(seconds, {this, &CloudAnimView::OnPlayed}).AddTo(Disposables());
    return seconds;
}

void CloudAnimView::OnPlayed() {
    const bool exits = mHalf == Half::Exiting;
    mHalf = exits ? Half::None : Half::Covered;
    if (!exits) Timer::After(ringDelay, {this, &CloudAnimView::ShowRing}).AddTo(Disposables());
    TellWaiting();
    if (exits && mHalf == Half::None) Close();
}

// The reply that opens the curtain may take seconds.
void CloudAnimView::ShowRing() {
    mBusyRing = Make<PageWaiting>();
    AddSubItemInstanceToNode(mBusyRing, Root());
}

void CloudAnimView::TellWaiting() {
    SafeAction<> callbacks = std::exchange(mCallbacks, {});
    callbacks.InvokeGuarded("a scene transition");
}
