#pragma once
// What features add to the game server: how it answers commands and web requests, and what else happens when something
// is done, given or bought.

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "devserver/DevPlayer.h"
#include "engine/net/Web.h"

class DevRules {
public:
    using Handler = std::function<DevValue(DevPlayer& player, const SFSObject& body)>;
    using WebHandler = std::function<std::string(const WebRequest& request)>;  // returns the reply's body
    using Listener = std::function<void(DevPlayer& player, const DevValue& data)>;
    using Giver = std::function<DevValue(DevPlayer& player, const DevReward& reward)>;  // returns {"value": ...}
    using QueueRule = std::function<DevValue(DevPlayer& player, DevValue& queue)>;      // returns more for the reply
    struct QueueRules {
        QueueRule Finish, Cancel;  // before the queue is cleared
    };
    using PackRule = std::function<DevValue(DevPlayer& player, const DevValue& pack)>;
    struct PackRules {     // the last two return more data for the delivery's message
        PackRule Offer;    // returns what its pack is sold as now: {{"product_id", "gold_1"}}; or refuses
        PackRule Deliver;  // its pack was bought
        PackRule Hear;     // any pack was bought with money
    };

    void Handle(const std::string& command, Handler handler) { mHandlers[command] = std::move(handler); }
    void HandleWeb(const std::string& page, WebHandler handler) { mWebHandlers[page] = std::move(handler); }
    // Events are what features raise (DevPlayer::Raise, Later), "made" when a player has come from the files, "login"
    // before he is told his data, and "done" after each command that wasn't refused, with its "command" and "body".
    // What any command may have changed is looked at in "all.done", once after all that came in the same frame.
    void On(const std::string& event, Listener listener) { mListeners[event].push_back(std::move(listener)); }
    void OnGive(EnumRewardType type, Giver giver) { mGivers[type] = std::move(giver); }  // where a count is not enough
    void OnQueue(const DevValue& type, QueueRules rules) { mQueueRules[type.Int()] = std::move(rules); }
    // For a timed event, while it runs. Its packs refer to it: {"id": "deal_1", "event": 57093, "always": true}.
    void OnPack(int32_t activityId, PackRules rules) { mPackRules[activityId] = std::move(rules); }

    // ---- for those who apply them. A rule that no feature has added is empty ----
    const Handler& HandlerOf(const std::string& command) { return mHandlers[command]; }
    const WebHandler& WebHandlerOf(const std::string& page) { return mWebHandlers[page]; }
    const std::vector<Listener>& ListenersTo(const std::string& event) { return mListeners[event]; }
    const Giver& GiverOf(EnumRewardType type) { return mGivers[type]; }
    const QueueRules& RulesOfQueue(const DevValue& type) { return mQueueRules[type.Int()]; }
    const std::map<int32_t, PackRules>& RulesOfPacks() const { return mPackRules; }

private:
    std::map<std::string, Handler> mHandlers;
    std::map<std::string, WebHandler> mWebHandlers;
    std::map<std::string, std::vector<Listener>> mListeners;
    std::map<EnumRewardType, Giver> mGivers;
    std::map<int32_t, QueueRules> mQueueRules;
    std::map<int32_t, PackRules> mPackRules;
};
