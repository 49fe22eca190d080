#pragma once
// A game server that is enough to log in, play the client and test it. The client can't tell it from a real one.
//
// It has as few rules as both sides need to agree. Its data and replies are in content/server/, a file for each
// feature, with any of these sections:
//
//   "init", "init.ext"      the feature's part of the data that a player gets at his login
//   "kept"                  the feature's part of the data about him that only the server has
//   "commands"              replies that depend on nothing: {"mail.delete": {"uid": "5"}}
//   "kingdom", "kingdoms"   what its players share; one kingdom's own: {"2": {...}}; "battlefields" (DevCrossings.h)
//   "neighbours"            other players: {"200002": {"kind": "veteran", "init": {...}}}, beside what that kind has
//   "activities"            the timed events, and when each runs (features/activities/ActivityHandlers.h)
//   "web"                   answers to web requests, by the last part of the path: {"notice.php": {...}}
//   "login", "gsl", "gss"   the login's reply, the server list, the server's status
//   "new", "settled", "veteran"
//                           sections again, for that kind of player only; a veteran has what a settled one has, too
//
// Files are merged at any depth: objects join their keys, and lists their items, so that each feature adds its own
// "items", "queue" and keys of "user". Within a file, a value or list for one kind of player replaces the one for all.
// Values have the types described at SFSObject::FromJson; "end:ms" and "end:s" mean a time N seconds from now, in
// milliseconds or seconds.
//
// Where data isn't enough, a feature handles its commands (DevHandlers.h), changes the player (DevPlayer.h, DevValue.h)
// and may read the config tables. A handler refuses before it changes anything. What it pushes arrives before its
// reply.
//
// The program's server remembers what was done (DevState.cpp); those of tests begin fresh.
//
//   server->Answer("mail.delete", {.delay = 3});    in a test: the next reply to this command takes 3 seconds

#include <deque>
#include <functional>
#include <map>
#include <set>
#include <unordered_map>

#include "devserver/DevData.h"
#include "devserver/DevPlayer.h"
#include "engine/net/ByteLine.h"
#include "engine/net/Web.h"
#include "net/data/SFSWire.h"

class ContentServer;

// How the next answer to a command, or to a web request ("gsl", "gss", "notice.php"), goes wrong.
struct DevAnswer {
    double delay = 0;       // seconds; later answers overtake it
    int32_t times = 1;      // 0: never, 2: twice
    std::string errorCode;  // sent in place of the reply; for a web request a number
    bool cut = false;       // half of it is sent, then the connection ends
    std::string drop;       // the connection ends, with this reason
};

enum class DevReach { Open, Silent, Refused };  // what new connections from this program meet

class DevServer : public Counted {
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

    static constexpr const char* OwnUid = "100001";  // the player that the server list gives to a client

    // The kind is that of all players but the neighbours.
    explicit DevServer(std::string playerKind = "settled", const DevData& data = DevData::In(DataFolder()));
    ~DevServer() override;
    const std::string PlayerKind;
    static std::string DataFolder();  // content/server/ of the folder that this program was built in

    void ServeThisProgram();                         // the client in this process finds it at every address
    void Listen(int32_t gamePort, int32_t webPort);  // on this machine; port 0 takes a free one
    // Serves the packer's downloads, always over real connections. On a free port (0) the client in this process finds
    // it; others look on port 8091.
    void ServeContent(int32_t port = 0);
    void Publish(const std::string& path, std::string bytes);  // one more file among them
    void WithholdContent();                                    // downloads of this program neither come nor fail
    int32_t GamePort() const { return mGameListener->Port(); }
    int32_t WebPort() const { return mWebListener->Port(); }
    void Update();  // reads what has come, and answers

    // ---- timed events, from the next login on. Tests meet the few that always run, and those that they name here ----
    std::set<int32_t> Activities;  // their panel ids
    bool FollowsRota = false;      // those of the day run, too; for a veteran all

    // Call it before anybody plays: goes on from earlier starts with this kind of player, and saves all changes.
    void Remember();
    void Save();  // also happens by itself, a moment after each change
    std::string MemoryFile() const;

    // ---- what features add ----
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

    // ---- for the features' use ----
    DevPlayer& Player(const std::string& gameUid = OwnUid);  // created if there is none
    DevPlayer* FindPlayer(const std::string& gameUid);
    std::vector<DevPlayer*> Players(int32_t kingdom = 0);  // with the neighbours; 0: of all kingdoms
    DevValue& Kingdom(int32_t id);
    std::vector<int32_t> KingdomIds() const;
    // An object of the files: {"shop", "offers"}. Its times count from the given moment, or from now (0).
    DevValue Read(DevData::Path path, std::string_view kind = "", int64_t from = 0) const;
    // Goes to all players who are logged in, or to the chosen ones among them.
    void Push(const std::string& name, const DevValue& data, const std::function<bool(DevPlayer&)>& isChosen = {});
    void After(double seconds, std::function<void()> act);  // forgotten at the program's end, unlike DevPlayer::Later
    void Drop(const std::string& reason);                   // ends all connections
    const std::map<int32_t, PackRules>& RulesOfPacks() const { return mPackRules; }
    int64_t Now() const;  // milliseconds

    // ---- for tests ----
    void Answer(const std::string& name, DevAnswer answer) { mAnswers[name].push_back(std::move(answer)); }
    void AnswerWell() { mAnswers.clear(); }  // cancels the planned answers
    std::deque<SFSFrame> Received;           // the last commands, with their bodies
    std::deque<WebRequest> ReceivedWeb;
    std::vector<std::string> Unknown;  // commands that it has no answer to, also because of a list's form
    DevReach Reach = DevReach::Open;
    bool ChecksTexts = false;  // texts count in the digests of commands

private:
    friend class DevPlayer;
    struct Connection : Counted {
        std::unique_ptr<ByteLine> line;  // none once it has ended
        SFSWire::Reader reader;
        DevPlayer* player = nullptr;  // who is logged in
    };
    struct WebConnection {
        std::unique_ptr<ByteLine> line;
        std::string received;
    };
    struct Done {  // a command that was answered a short time ago
        double at;
        SFSObject reply;
    };

    static DevValue StateOf(const DevPlayer& player);
    void SaveSoon();
    static void DownloadFrom(const std::string& url);
    void Connect(std::unique_ptr<ByteLine> line);
    void ReadLine(const Ref<Connection>& connection);
    void OnFrame(const Ref<Connection>& connection, const SFSFrame& frame);
    void OnLogin(const Ref<Connection>& connection, const SFSFrame& frame);
    void OnCommand(const Ref<Connection>& connection, const SFSFrame& frame);
    SFSObject Reply(DevPlayer& player, const SFSFrame& frame);
    SFSObject Do(DevPlayer& player, const SFSFrame& frame);
    [[noreturn]] void RefuseUnknown(const std::string& what);
    bool IsGenuine(const std::string& command, SFSObject body) const;
    void Send(const Ref<Connection>& connection, const DevAnswer& how, const std::string& bytes);
    DevAnswer NextAnswer(const std::string& name);
    static std::string WebName(const std::string& url);               // "gsl", "gss", or the last part of its path
    void TakeTransfer(const std::shared_ptr<WebTransfer>& transfer);  // a web request of this program
    WebReply AnswerWeb(const WebRequest& request, const DevAnswer& how);
    void ServeWeb();

    const DevData& mData;
    const std::vector<std::string> mNeighbours, mKingdomIds;
    std::map<std::string, Handler> mHandlers;
    std::map<std::string, WebHandler> mWebHandlers;
    std::map<std::string, std::vector<Listener>> mListeners;
    std::map<EnumRewardType, Giver> mGivers;
    std::map<int32_t, QueueRules> mQueueRules;
    std::map<int32_t, PackRules> mPackRules;

    std::map<std::string, DevPlayer> mPlayers;
    DevValue mKingdoms;
    std::string mMemoryFile;  // none: nothing is remembered
    DevValue mAsMade;         // "players" and "kingdoms", as the files gave them
    DevValue mMemory;         // how they differed at the last save
    int64_t mDayBegan = 0;    // when the game was first started today; their files' times count from there
    bool mWillSave = false;

    RefList<Connection> mConnections;
    std::vector<WebConnection> mWebConnections;
    std::unique_ptr<LineListener> mGameListener, mWebListener, mSilentListener;
    std::unique_ptr<ContentServer> mContentServer;
    std::multimap<double, std::function<void()>> mLater;  // by due time
    std::map<std::string, std::deque<DevAnswer>> mAnswers;
    std::unordered_map<std::string, Done> mDone;  // by player, command and its content
};
