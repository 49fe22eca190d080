#pragma once
// Members shorten each other's queues, and send each other troops and resources.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/SFSObject.h"

class AllianceSystem;

class AllianceHelpCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> AssistHelpObservableCount;
    void RequestHelpsListData(bool needWaitInterface) { Unbuilt(); }
    void RequestAssistsListData(bool showWaitInterface) { Unbuilt(); }
    void OnReceiveNewHelpRequest(const SFSObject& data) { Unbuilt(); }
    void OnReceiveHelpUpdate(const SFSObject& data) { Unbuilt(); }
    void OnReceiveAssistsHelpRequest(const SFSObject& data) { Unbuilt(); }
    void HellAll() { Unbuilt(); }
    void ShowYuanJunDetailView() { Unbuilt(); }
    void ShowAllianceResourceHelpView(const std::string& uid, int32_t mainLevel, int64_t pointId) { Unbuilt(); }
};
