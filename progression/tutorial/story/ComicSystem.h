#pragma once
// The story that a new player is shown: a canvas for its pages, and for the tower defence's own, and a view above it.

#include "app/KelBaseSystem.h"
#include "engine/time/Routine.h"

class ComicCanvas;
class ComicMainView;
class Node;

class ComicSystem : public KelBaseSystem {
public:
    explicit ComicSystem(KelSystemManager& manager);

    void LoadComicCanvas();
    Ptr<Node> Root() const;  // of the pages; none without the canvas
    void PlayComic();        // in place of the loading window
    void ComicOver();        // through the clouds, home
    void ClearComic();
    void OnUnloaded() override;

private:
    Routine PlayStory();

    Ref<ComicCanvas> mCanvas;
    Ref<ComicMainView> mSkipView;
    Routine mStory;
    SerialDisposable mCloudTimer;
};
