#pragma once
// "Boat Race": the boat race of alliances. First everybody gives batteries, engines and luck to the alliance's boat and
// sends off a boat of their own, once three members have helped with it. Then the alliance's boat sails as long as its
// battery lasts.

#include "activities/alliances/boatrace/BoatRaceModels.h"
#include "activities/framework/GameActivity.h"

namespace BoatRace {

class ActivityBoatRaceActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    ActivityBoatRaceProvider Provider;
    Subject<> ProviderChanged;

    void SendGetUserBoatRaceCmd();  // requests the whole race
    void SendAllianceBoatListCmd() { SendAndParse(Request("alliance.boat.list").Loading()); }  // the alliance's boat
    void SendBoatRaceRankCmd() { SendAndParse(Request("boat.race.rank").Loading()); }
    void SendUserBoatRaceHelpListCmd() { SendAndParse(Request("user.boat.race.help.list").Loading()); }
    void SendHelpUserBoatRaceCmd(const std::string& uid);  // helps with that player's own boat
    void SendUserBoatRaceDonateCmd(BoatRaceResType type);  // gives one of them to the alliance's boat
    void SendGoUserBoatRaceCmd();                          // sends off his own boat
    void SendGetRewardBoatRaceCmd();                       // claims what his own boat has brought

    // In the alliance's chat, for his own boat or for what the alliance's boat lacks; each has a pause of its own.
    static constexpr int32_t SecondsBetweenCalls = 1800;
    void CallForHelp();
    static void CallForResource(const ActivityBoatRaceAllianceResModel& resource);

private:
    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    void SendAndParse(Command request, Callback<> then = nullptr);
    void OnReply(const SFSObject& reply);
};

}  // namespace BoatRace
