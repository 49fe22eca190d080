#pragma once
// What the player is asked to do next.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class QuestSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        bool IsChapterTaskActive() const { return Unbuilt(); }
    } ChapterQuestController;
};
