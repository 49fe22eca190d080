#pragma once
// Plays a full-screen film from the application's own "Video/" + its name: a node with a camera and a FilmPlayer. It is
// prepared as soon as this object exists. If the template is missing, nothing plays and no callback is called.
//
// The tutorial plays one in the short campaign's room once GuideSystem::InitVideoController names a film; at present it
// names none.

#include "engine/sound/FilmPlayer.h"
#include "engine/world/Camera.h"

class VideoPlayerController : public Counted {
public:
    explicit VideoPlayerController(std::string videoName) : VideoName(std::move(videoName)) {}
    ~VideoPlayerController() override { StopVideo(); }

    const std::string VideoName;
    bool PrepareCompleted = false;

    void OnMade() override { EnsureVideoPlayer(VideoName); }
    void EnsureVideoPlayer(const std::string& videoName);
    void PlayVideo(const Callback<>& completeAction);
    void StopVideo();                                            // also removes it
    void SetSkipAction(Callback<> showAct, Callback<> skipAct);  // for controls that show the film and skip it

    Callback<> ShowAction, SkipAction;  // nothing calls them yet

private:
    void OnFinished();

    Ref<Node> mClone;
    Ref<Camera> mCamera;
    Ref<FilmPlayer> mPlayer;
    Callback<> mOnComplete;
};
