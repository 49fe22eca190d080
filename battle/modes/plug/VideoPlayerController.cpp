/*
 * Runs one film from a cloned template: it is prepared at once but stays hidden, is shown by
 * PlayVideo, and is removed when it ends or is stopped.
 */
#include "battle/modes/plug/VideoPlayerController.h"

#include "assets/bundles/InternalAssets.h"
#include "engine/assets/Template.h"
#include "foundation/basic/Agent.h"

void VideoPlayerController::EnsureVideoPlayer(const std::string& videoName) {
    if (mClone) return;
    const Ref<Template> film = InternalAssets::Load<Template>("Video/" + videoName);
    if (!film) return;
    mClone = film->Clone(Agent::windows()->Find("Cover"));
    mCamera = mClone->GetBelow<Camera>();
    // Preparing starts long before playing may be wanted, so the camera stays off until PlayVideo
    // turns it on.
    if (mCamera) mCamera->SetEnabled(false);
    mPlayer = mClone->GetBelow<FilmPlayer>();
    if (!mPlayer) return;
    mPlayer->Stop();
    mPlayer->OnPrepared.AddListener({this, [this] { PrepareCompleted = true; }});
    mPlayer->OnFinished.AddListener({this, &VideoPlayerController::OnFinished});
    mPlayer->Prepare();
}

void VideoPlayerController::PlayVideo(const Callback<>& completeAction) {
    mOnComplete = completeAction;
    if (mCamera) mCamera->SetEnabled(true);
    if (mPlayer) mPlayer->Play();
}

void VideoPlayerController::SetSkipAction(Callback<> showAct, Callback<> skipAct) {
    ShowAction = std::move(showAct);
    SkipAction = std::move(skipAct);
}

void VideoPlayerController::OnFinished() {
    // The local copy keeps the callback alive even if calling it releases this object or sets
    // another one. The clone is already gone by then.
    const Callback<> whenOver = mOnComplete;
    StopVideo();
    whenOver();
}

void VideoPlayerController::StopVideo() {
    if (mCamera) mCamera->SetEnabled(false);
    if (mPlayer) mPlayer->Stop();
    if (mClone) Destroy(std::exchange(mClone, nullptr));
}
