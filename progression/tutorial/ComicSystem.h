#pragma once
// The story that a new player is shown.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class ComicSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    void LoadComicCanvas() { Unbuilt(); }
    void ClearComic() { Unbuilt(); }
};
