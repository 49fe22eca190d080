#pragma once
// An alliance may be friends with one other, on any server. On the map their members leave each other alone.

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"

class AllianceSystem;

struct AllianceFriendApplyRecordModel : ISFSModel {
    enum class ShowType { None = 0, Apply, Applied };  // sent by his alliance, or received
    struct Side {
        std::string ServerId, Name, Uuid, Abbr, Icon;
    };

    Side Asking, Asked;
    int64_t Time = 0;     // milliseconds
    bool Handle = false;  // it was answered
    ShowType Type{};
    std::string RichText;

    void ParseFrom(const SFSObject& data) override;
    const Side& Other() const { return Type == ShowType::Apply ? Asked : Asking; }
};

class AllianceFriendController : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    bool Switch = false;                       // alliances can make friends here
    int32_t NeedRankType = 0, NeedMember = 0;  // conditions for making friends
    int64_t NeedPower = 0;
    std::string FriendServerId;
    ReactiveProperty<std::string> FriendUuid, FriendApplyingUuid;  // empty: none
    RefList<AllianceFriendApplyRecordModel> ApplyRecords;
    Subject<int32_t> RecordsObservable;
    int32_t FriendAuthorityLevel = 0;  // the lowest rank that answers applications

    bool IsFriend(const std::string& allianceUuid) const {
        return Switch && !allianceUuid.empty() && allianceUuid == FriendUuid.Value();
    }
    bool CanOperationFriend() const;
    bool HasRedPoint() const;

    void ParseConfig(const SFSObject& dict);
    void SyncFriendData(const SFSObject& data);  // the "friend" of the map's replies
    void Clear();                                // the player has left his alliance
    void UpdateAllianceFriendInfo();             // asks the server for it
    void SendFriendApplyList();                  // asks for ApplyRecords

    // Each opens the details of what it finds.
    void SendSearchFriendByName(const std::string& serverId, const std::string& name, Callback<> callback = nullptr);
    void SendSearchFriendByUuid(const std::string& serverId, const std::string& uuid, Callback<> callback = nullptr);
    void OpenFriendAllianceView(bool canEndFriendship);

    void SendApplyFriendAlliance(const std::string& uuid, Callback<> callback);
    void SendFriendCancel(const std::string& uuid, Callback<> callback);  // withdraws an application
    void SendFriendAgree(const std::string& uuid, Callback<> callback);
    void SendFriendRefuse(const std::string& uuid, Callback<> callback);
    void SendRemoveFriend(const std::string& uuid, Callback<> callback);

private:
    void OnLoaded() override;
    void UpdateFriendData(const SFSObject& data);
    void HandleRecordData(const SFSObject& reply);
    void Search(const std::string& serverId, const char* key, const std::string& value, Callback<> callback);
    // Tells him once it is done. `apply` gets the reply, before the callback.
    void ChangeFriendship(const char* command, const std::string& uuid, Callback<SFSObject> apply, Callback<> callback);
};
