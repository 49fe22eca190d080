#include "ui/loading/CloudAnimView.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"

CloudAnimView::CloudAnimView() {
    SetName("CloudAnimView");
    SetAsset("scenetransactionview/prefab/cloudanimview.assetbundle");
}

void CloudAnimView::OnBind(Binder& node) { node("", mAnimation); }

float CloudAnimView::PlayEnterAnim(Callback<> onComplete) {
    if (half == Half::Covered) {
        onComplete();
        return 0;
    }
    return Play(Half::Entering, std::move(onComplete));
}

float CloudAnimView::PlayExitAnimAndAutoClose(Callback<> onComplete) {
    return Play(Half::Exiting, std::move(onComplete));
}

float CloudAnimView::Play(Half newHalf, Callback<> onComplete) {
    if (half == newHalf) {  // whoever asks while it plays waits for its end, too
        if (onComplete) waiting.AddListener(onComplete);
        return static_cast<float>(end - Clock::GameTime());
    }
    half = newHalf;
    end = Clock::After(DEFAULT_ANIM_DURATION);
    TellWaiting();
    if (half != newHalf || !IsInitialized()) return 0;  // a callback has gone on to the next half, or closed it
    if (onComplete) waiting.AddListener(onComplete);

    // The clip spreads the clouds: the curtain closes when it runs backwards.
    mAnimation->Speed = newHalf == Half::Entering ? -1 : 1;
    mAnimation->Play("CloudAnimView");
    mAnimation->Speed *= mAnimation->Length() / DEFAULT_ANIM_DURATION;
    Disposables().Clear();
    Timer::After(DEFAULT_ANIM_DURATION, {this, &CloudAnimView::OnPlayed}).AddTo(Disposables());
    return DEFAULT_ANIM_DURATION;
}

void CloudAnimView::OnPlayed() {
    bool exits = half == Half::Exiting;
    half = exits ? Half::None : Half::Covered;
    TellWaiting();
    if (exits && half == Half::None) Close();
}

void CloudAnimView::TellWaiting() {
    SafeAction<> callbacks = std::exchange(waiting, {});
    callbacks.InvokeGuarded("a scene transition");
}
