#pragma once
// A player has one master at most, and may have apprentices himself; both roles have tasks. Nothing is asked for while
// the feature is off. A callback comes only after a good reply.

#include <set>

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "player/friends/mentors/MasterApprenticeModels.h"

class PlayerSystem;

class MasterApprenticeCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    using Role = EnumMasterApprenticeRelationshipType;  // of the other player
    enum class Reward : int32_t { ApprenticeTask = 1, ApprenticeBox = 2, MasterTask = 3, MasterLevel = 4 };

    // The red dot. "master.apprentice.push.bulb" switches it on; replies set it by what there is to answer or to claim
    // (RefreshRedPoint). It shows on
    // - the friends' button of the main screen, whose number it raises by 1 (ui/main/entries/ChatNodeMini.cpp),
    // - the tab "Masters" of the friends' page, set at a change of tabs (player/friends/FriendView.cpp),
    // - the tabs inside, and the button to the requests (MasterApprenticeMainView, MasterApprenticeRelationshipView).
    ReactiveProperty<bool> RedPoint;

    ::MasterApprenticeModel MasterApprenticeModel;
    Subject<> RefreshRelationShipViewSubject;  // a request was answered, or a relationship ended
    std::set<std::string> RequestedPlayers;    // since their list was opened

    void AddPushCommandHandler();

    void GetRelationShipData(Callback<> callback);
    void GetRequestList(Callback<> callback);
    void GetTaskList(Callback<> callback = nullptr);
    void SearchPlayer(Role role, const std::string& name, Callback<::MasterApprenticeModel::Players> callback);
    void SendRequest(Role role, const std::string& uid, Callback<> callback);
    void ResponseRequest(Role role, bool accepts, const std::string& uid, Callback<> callback);
    void RemoveRelationship(Role role, const std::string& uid);
    // taskId: 0 for the box and the level. onEnd: also after an error.
    void GetTaskRwd(Reward reward, int32_t taskId, Callback<> onEnd);

    void RefreshRedPoint();
    bool CanFreeRemoveRelationship(const MasterApprenticePlayerModel& player, Role role) const;

private:
    bool IsOn() const;
};

MasterApprenticeCtrl& Mentors();
