#pragma once
// What the moderators among the players do on the server. It outlives their windows.

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "net/data/SFSObject.h"

class ModController : public Counted {
public:
    static ModController& Instance();

    int32_t rewardGold = 0;
    double nextRewardTime = 0;        // milliseconds of the world's time; 0 until the server has told
    int32_t currentSelectServer = 0;  // whose moderators the window lists; 0: none yet
    bool CanClaim() const;

    void SendGetRewardInfo(const Callback<>& onTold);
    void SendGetReward(const Callback<>& onGot);
    void SendSet(int32_t serverid, const std::string& uid);  // names that player a moderator
    void SendSearchPlayer(int32_t serverid, const std::string& name, const Callback<SFSObject>& onFound);
    void SendGetServerModInfo(int32_t serverid, const Callback<SFSObject>& onTold);
};
