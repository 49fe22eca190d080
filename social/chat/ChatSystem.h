#pragma once
// What players write to each other.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class PlayerModel;

namespace Chat {
class IMUserInfo : public Counted {
public:
    static Ref<IMUserInfo> FromSearchResult(const SFSObject& player) {
        Unbuilt();
        return nullptr;
    }
};
}  // namespace Chat

class ChatSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void NotifyAllChannelContext() { Unbuilt(); }
    } Channel;
    struct {
        void TryUpdatePlayer(const PlayerModel& player) { Unbuilt(); }
    } UserManager;
};
