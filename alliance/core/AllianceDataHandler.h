#pragma once
// Receives what the server sends about the alliance unasked, at the login and by pushes, and passes it to the
// controllers.

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

class AllianceSystem;

// A player or an alliance that may not write on the alliance's comment board.
struct AllianceShieldInfo : ISFSModel {
    enum Kind : int32_t { None = 0, OfPlayer, OfAlliance };
    std::string Uuid;  // of this entry
    Kind Type = None;
    std::string Allianceid, Uid, Icon, Name, Pic, Abbr;
    int32_t PicVer = 0;

    void ParseFrom(const SFSObject& data) override;
};

class AllianceDataHandler : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    bool ParsePushInit(const SFSObject& param);  // true if he has an alliance
    void ReceiveAllianceRewardRecord(const SFSObject& data);
    void AddPushCommandHandler();

    void ParseAllianceScience(const SFSObject& param);
    void SendResearchNewAllianceScience(int32_t scienceId);

    Subject<std::string> AllianceCommentShieldRemoveObserver;        // the entry's uuid
    void SendAllianceCommentShieldList(Callback<SFSObject> onDone);  // asks for it
    void SendAllianceCommentShieldRemove(const std::string& uuid);

private:
    void OnResearched(const SFSObject& reply);
};
