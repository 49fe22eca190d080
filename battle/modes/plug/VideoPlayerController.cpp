#include "battle/modes/plug/VideoPlayerController.h"

#include "assets/bundles/InternalAssets.h"
#include "engine/assets/Template.h"
#include "foundation/basic/Agent.h"

void VideoPlayerController::EnsureVideoPlayer(const std::string& videoName) {
    if (clone) return;
    const Ref<Template> film = InternalAssets::Load<Template>("Video/" + videoName);
    if (!film) return;
    clone = film->Clone(Agent::windows()->Find("Cover"));
    camera = clone->GetBelow<Camera>();
    if (camera) camera->SetEnabled(false);
    player = clone->GetBelow<FilmPlayer>();
    if (!player) return;
    player->Stop();
    player->OnPrepared.AddListener({this, [this] { PrepareCompleted = true; }});
    player->OnFinished.AddListener({this, &VideoPlayerController::OnFinished});
    player->Prepare();
}

void VideoPlayerController::PlayVideo(const Callback<>& completeAction) {
    complete = completeAction;
    if (camera) camera->SetEnabled(true);
    if (player) player->Play();
}

void VideoPlayerController::SetSkipAction(Callback<> showAct, Callback<> skipAct) {
    ShowAction = std::move(showAct);
    SkipAction = std::move(skipAct);
}

void VideoPlayerController::OnFinished() {
    const Callback<> whenOver = complete;
    StopVideo();
    whenOver();
}

void VideoPlayerController::StopVideo() {
    if (camera) camera->SetEnabled(false);
    if (player) player->Stop();
    if (clone) Destroy(std::exchange(clone, nullptr));
}
