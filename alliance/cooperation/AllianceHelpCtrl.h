#pragma once
// Members shorten each other's queues, lend each other heroes, and send each other troops and resources.

#include "alliance/war/RtsAssistHelpModel.h"
#include "alliance/war/territory/YuanJunModel.h"
#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveCollection.h"
#include "engine/reactive/ReactiveProperty.h"

class AllianceSystem;
enum class EnumQueueType : int32_t;

// A member's request for help with a queue.
class HelpsModel : public ISFSModel {
public:
    // Two ids of the request: pushes name the first; who helps sends the second, if there is one. Live
    // servers may give it.
    std::string HelpId, Uid;
    std::string SenderId, Name, Pic;
    int32_t PicVer = 0;
    EnumQueueType QType{};
    std::string ItemId;  // what the queue makes
    int32_t Level = 0, Maxcount = 0;
    ReactiveProperty<int32_t> Nowcount;
    ReactiveProperty<bool> IsHelping;  // his help is on its way
    int64_t UpdateTime = 0;            // the queue's end, in milliseconds; nothing reads this and the fields below
    std::string RecvId, Content, AllianceId;
    int32_t Isvalid = 0, Stats = 0;
    int64_t StartTime = 0;

    void ParseFrom(const SFSObject& data) override;
    void OnPushUpdate(const SFSObject& data);
    bool IsSelf() const;
};

class AllianceHelpCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    // ---- helping with queues. AllianceModel::Helpcount is how many others ask ----
    ReactiveCollection<Ref<HelpsModel>> HelpsModelList;
    void RequestHelpsListData();
    void OnReceiveHelpsData(const SFSObject& reply);
    void HelpOther(const Ref<HelpsModel>& help);
    void HellAll();  // helps all
    void OnReceiveNewHelpRequest(const SFSObject& data);
    void OnReceiveHelpUpdate(const SFSObject& data);

    // ---- lending heroes for real-time battles, after which the player must wait before he lends more ----
    ReactiveCollection<Ref<RtsAssistHelpModel>> AssistHelpModels;
    ReactiveProperty<int32_t> AssistHelpObservableCount;  // requests that he can answer now
    ReactiveProperty<int64_t> LeftHelpAssistsLimitTime;   // seconds until he may lend again
    int64_t RtsHelpCD = 120, RtsNextHelp = 0;             // the wait in minutes, and its end in world seconds
    void RequestAssistsListData(bool isPageWaiting = true);
    void OnReceiveAssistsHelpRequest(const SFSObject& data);
    void HelpAssist(const Ref<RtsAssistHelpModel>& request, const std::vector<std::string>& heroUuids);
    void TryDeleteAssist(const Ref<RtsAssistHelpModel>& request);  // asks him first

    // ---- troops of allies in his city ("YuanJun"), and resources for others ----
    Subject<Ref<YuanJunModel>> RefreshYuanJunModel;
    int32_t GetMaxYuanJunNum() const;
    void SendAllianceRallyListCommand();                   // asks for the troops in his city
    void SendAlRefReturnCommand(const std::string& uuid);  // sends these home
    void ShowYuanJunDetailView();
    void ShowAllianceResourceHelpView(const std::string& uid, int32_t mainLevel, int64_t pointId);

private:
    void OnLoaded() override;
    void OnAssists(const SFSObject& reply);
    void DeleteAssist(const Ref<RtsAssistHelpModel>& request);
    void RefreshAssistObservableCount();
    void Tick();
    void PurgeData();
};
