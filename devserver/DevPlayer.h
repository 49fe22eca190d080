#pragma once
// A player as the game server knows him, with his one purse, bag and list of queues.
//
//   player.Take({{EnumRewardType::R_WOOD, 500}, DevReward::Goods(200001, 1)});     all of it, or the command is refused
//   return {{"reward", player.Give({{EnumRewardType::R_GOLD, 50}})}, {"resource", player.Resources()}};
//
// Giving and taking send nothing to the client: put the result into the reply, or use one of the pushes below.

#include "app/specs/RewardType.h"
#include "config/types/ResourceType.h"
#include "devserver/DevValue.h"

class DevServer;

// An amount of something that is given, taken or promised.
struct DevReward {
    EnumRewardType Type;
    int64_t Count;
    int32_t Id = 0;  // of an item, a hero ...

    DevReward(EnumRewardType type, int64_t count, int32_t id = 0) : Type(type), Count(count), Id(id) {}
    DevReward(EnumWorldResourceType resource, int64_t count);
    static DevReward Goods(int32_t id, int64_t count) { return {EnumRewardType::R_GOODS, count, id}; }
    static DevReward ById(int32_t id, int64_t count);  // as tables name them: 0 is wood, 200001 an item
};
using DevRewards = std::vector<DevReward>;
void Append(DevRewards& rewards, const DevRewards& more);

// Reward records for display. Which form a reply needs depends on its reader in the client: AsRecords is for
// Parse2RewardList, AsShortRecords for CreateRewardItems. The short form has an object even for a resource.
DevValue AsRecords(const DevRewards& rewards);
DevValue AsShortRecords(const DevRewards& rewards);
DevRewards FromRecords(const DevValue& records);  // either form: so a data file can say what a handler gives
DevRewards Multiplied(DevRewards rewards, int64_t times);

class DevPlayer {
public:
    DevPlayer(DevServer& server, std::string gameUid, std::string kind, bool isNeighbour);
    DevPlayer(const DevPlayer&) = delete;

    DevServer& Server;
    const std::string GameUid, Kind;
    DevValue Data, ExtData;  // "init" and "init.ext": the data sent at each login
    DevValue Kept;           // "kept": what only the server knows

    DevValue& operator[](std::string_view key) { return Data[key]; }
    int32_t KingdomId() const { return Data["user"]["serverId"].Int(); }
    DevValue& Kingdom();
    int32_t MainLevel() const;
    int64_t Now() const;                                             // milliseconds
    int64_t NowForCountdown() const { return Now() / 1000 * 1000; }  // the client counts whole seconds
    // The one that the client counts down to. In tests the first is a day after the login.
    int64_t NextMidnight() const;
    std::string NewUuid();
    DevValue Stored(std::string_view command) const;  // the reply that the files have for him

    // Nobody plays him: his deeds are made up. The games of this device aren't neighbours, whichever is played.
    bool IsNeighbour() const { return mIsNeighbour; }
    bool IsOnline() const;
    void Push(const std::string& name, const DevValue& data);  // lost if he is offline
    // Calls the event's listeners (DevServer::On): now, after some seconds, or at a time in milliseconds. The last two
    // return an id, and happen even if the server restarts meanwhile.
    void Raise(const std::string& event, const DevValue& data = {});
    std::string Later(double seconds, const std::string& event, const DevValue& data = {});
    std::string LaterAt(int64_t time, const std::string& event, const DevValue& data = {});
    void CancelLater(const std::string& id);

    // ---- purse and bag: "resource", "gold" of "user", "items" ----
    int64_t Count(EnumRewardType type, int32_t id = 0);
    bool Has(const DevRewards& costs);
    void Take(const DevRewards& costs);
    DevValue Give(const DevRewards& rewards);  // returns the reward records, with his new totals
    int64_t Gold() { return Count(EnumRewardType::R_GOLD); }
    const DevValue& Resources() { return Data["resource"]; }  // complete, as a reply's "resource" must be
    DevValue& Item(int32_t id);                               // its stack: "itemId", "uuid", "count"
    // The records that tell him what a price has left.
    DevValue StockLeft(EnumRewardType type, int32_t id = 0);
    DevValue ItemLeft(int32_t id) { return StockLeft(EnumRewardType::R_GOODS, id); }
    DevValue& ItemByUuid(const std::string& uuid) { return Data["items"].Get("uuid", uuid); }
    void PushPurse();                               // resources and gold
    void PushItem(int32_t id, bool flash = false);  // its count; with `flash` the item flies to the bag

    // ---- queues: "queue". A type is its number or an enumeration ----
    DevValue& Queue(const DevValue& type, int32_t index = 1);  // its record; created if there is none
    DevValue& QueueByUuid(const std::string& uuid) { return Data["queue"].Get("uuid", uuid); }
    DevValue& FreeQueue(const DevValue& type);  // the first open one without a job, or the command is refused
    static bool IsBusy(const DevValue& queue) { return queue["updateTime"].Long() != 0; }  // until it is cleared
    bool IsDue(const DevValue& queue) const { return IsBusy(queue) && queue["updateTime"].Long() <= Now(); }
    static constexpr int32_t ClocksDifferBy = 2;  // seconds by which a client may ask for a result too early
    // `job`: further fields of the record, as in {{"itemId", "107000"}, {"num", 20}}.
    DevValue& StartQueue(DevValue& queue, double seconds, const DevValue& job = {});
    // Both apply the rules of the queue's type (DevServer::OnQueue), and return what these add to the reply.
    DevValue FinishQueue(DevValue& queue);  // its time has passed. Troops and traps stay in it until it is cleared
    DevValue CancelQueue(DevValue& queue);
    void ClearQueue(DevValue& queue);
    void PushQueue(const DevValue& queue);

    // ---- for the server itself ----
    void Tidy();     // after Data was read from the files
    void CatchUp();  // with what came due while he was away
    void RaiseWhatIsDue();
    void RaiseAllDoneSoon();                // at the end of this frame
    DevValue State() const;                 // all that is remembered of him
    void Restore(const DevValue& changes);  // of his state

private:
    DevValue& Amount(EnumRewardType type, int32_t id);
    DevValue GiveOne(const DevReward& reward);

    const bool mIsNeighbour;
    DevValue mLater;  // "id", "at", "event", "data"
    bool mWillRaiseAllDone = false;
};
