#pragma once
// A task, and how far the player has come with it.

#include <string>

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

enum class QuestState { ACCEPT = 0, COMPLETE = 1, REWARD = 2 };

class QuestModel : public Counted {
public:
    QuestState State{};
    std::string GetName() const { return Unbuilt(); }
};
