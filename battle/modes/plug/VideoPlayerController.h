#pragma once
// A film over the whole screen, from the application's own "Video/" + its name: a node with a camera and a FilmPlayer. It is
// prepared from the beginning on. Without such a template nothing plays, and nothing is ever reported.

#include "engine/sound/FilmPlayer.h"
#include "engine/world/Camera.h"

class VideoPlayerController : public Counted {
public:
    explicit VideoPlayerController(std::string videoName);
    ~VideoPlayerController() override { StopVideo(); }

    const std::string VideoName;
    bool PrepareCompleted = false;
    Callback<> ShowAction, SkipAction;  // for controls that show the film and skip it

    void EnsureVideoPlayer(const std::string& videoName);
    void PlayVideo(const Callback<>& completeAction);
    void StopVideo();  // and away with it

private:
    Ref<Node> clone;
    Ref<Camera> camera;
    Ref<FilmPlayer> player;
    Callback<> complete;
};
