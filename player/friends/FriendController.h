#pragma once
// Friends, mentors and apprentices.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class PlayerSystem;
enum class QuestJumperPlayerEvent : int32_t;

class FriendController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    struct {
        bool mEnabled = false;
        ReactiveProperty<int32_t> RequestCount;
        int32_t mBlackListCount = 0, mBlackListMax = 0;
    } mProvider;

    void ParseInitData(const SFSObject& data) { Unbuilt(); }  // and tells that the list of requests changed
    void AddPushCommandHandler() { Unbuilt(); }
    void OpenFirendMainView() { Unbuilt(); }
    void AddGuideHand(QuestJumperPlayerEvent evt) { Unbuilt(); }  // in that view
    void OpenFriendMarketView() { Unbuilt(); }                    // after asking for its data
    void SendAddFriendRequest(const std::string& uid, Callback<> callback) { Unbuilt(); }
    void AddFriendToBlackList(const std::string& uid, Callback<> callback) { Unbuilt(); }
};

class MasterApprenticeCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddPushCommandHandler() { Unbuilt(); }
    void GetRequestList(Callback<> callback) { Unbuilt(); }
    ReactiveProperty<bool> RedPoint;
};
