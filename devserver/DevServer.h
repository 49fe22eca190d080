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
// Where data isn't enough, a feature handles its commands (DevHandlers.h, DevRules.h), changes the player (DevPlayer.h,
// DevValue.h) and may read the config tables. A handler refuses before it changes anything. What it pushes arrives
// before its reply.
//
// The program's server remembers what was done (DevMemory.h); those of tests begin fresh.

#include <deque>
#include <functional>
#include <map>
#include <set>

#include "devserver/DevConnections.h"
#include "devserver/DevData.h"
#include "devserver/DevDownloads.h"
#include "devserver/DevFaults.h"
#include "devserver/DevMemory.h"
#include "devserver/DevRules.h"
#include "devserver/DevWeb.h"
#include "engine/core/Callback.h"

// Features add rules to it, and tests faults and downloads: see these three bases.
class DevServer : public Counted, public DevRules, public DevFaults, public DevDownloads {
public:
    static constexpr const char* OwnUid = "100001";  // of the first game on a device

    // The kind is that of all players but the neighbours.
    explicit DevServer(std::string playerKind = "settled", const DevData& data = DevData::In(DataFolder()));
    const std::string PlayerKind;
    static std::string DataFolder();  // content/server/ of the folder that this program was built in

    void ServeThisProgram();                         // the client in this process finds it at every address
    void Listen(int32_t gamePort, int32_t webPort);  // on this machine; port 0 takes a free one
    bool IsListening() const { return mConnections.IsListening(); }
    int32_t GamePort() const { return mConnections.Port(); }
    int32_t WebPort() const { return mWeb.Port(); }
    void Update();  // reads what has come, and answers

    // ---- timed events, from the next login on. Tests meet the few that always run, and those that they name here ----
    std::set<int32_t> Activities;  // their panel ids
    bool FollowsRota = false;      // those of the day run, too; for a veteran all

    // Call it before anybody plays: goes on from earlier starts with this kind of player, and saves all changes.
    void Remember();
    void SaveSoon();  // after each change: in a moment
    void Save();
    Callback<> OnNotSaved;  // the first time that the disk is full, or refuses it otherwise
    std::string MemoryFile() const;

    // ---- players, kingdoms and the data files ----
    // One device may have several games. This is the one whose command or event is being handled, otherwise the one
    // that was played last. Neighbours have no timed events of their own: their scores follow those of this player.
    DevPlayer& Player();
    DevPlayer& Player(const std::string& gameUid);     // created if there is none
    DevPlayer& FirstGame() { return Player(OwnUid); }  // keeps what all games of the device share
    // As long as it exists, Player() is this one. A neighbour has no turn: he acts in that of the player.
    class Turn {
    public:
        explicit Turn(DevPlayer& player);
        ~Turn() { mServer.mWhoseTurn = mBefore; }
        Turn(const Turn&) = delete;

    private:
        DevServer& mServer;
        DevPlayer* const mBefore;
    };
    DevPlayer* FindPlayer(const std::string& gameUid);
    std::vector<DevPlayer*> Players(int32_t kingdom = 0);  // with the neighbours; 0: of all kingdoms
    DevValue& Kingdom(int32_t id);
    std::vector<int32_t> KingdomIds() const;
    // An object of the files: {"shop", "offers"}. Its times count from the given moment, or from now (0).
    DevValue Read(DevData::Path path, std::string_view kind = "", int64_t from = 0) const;

    bool IsOnline(const DevPlayer& player) const { return mConnections.Has(player); }
    // Goes to all players who are logged in, or to the chosen ones among them.
    void Push(const std::string& name, const DevValue& data, const std::function<bool(DevPlayer&)>& isChosen = {}) {
        mConnections.Push(name, data, isChosen);
    }
    void Drop(const std::string& reason) { mConnections.Drop(reason); }  // ends all connections

    int64_t Now() const;                                    // milliseconds
    void After(double seconds, std::function<void()> act);  // forgotten at the program's end, unlike DevPlayer::Later
    // Acts once a client's message has arrived, which may be late (DevLine).
    void WhenArrived(const std::string& message, std::function<void()> act);

    // ---- what tests look at, or choose ----
    std::deque<SFSFrame> Received;     // the last commands, with their bodies
    std::vector<std::string> Unknown;  // commands that it has no answer to, also because of a list's form
    bool ChecksTexts = false;          // texts count in the digests of commands

private:
    DevPlayer& MakePlayer(const std::string& gameUid);

    const DevData& mData;
    const std::vector<std::string> mNeighbours, mKingdomIds;
    std::map<std::string, DevPlayer> mPlayers;
    DevPlayer* mWhoseTurn = nullptr;
    DevValue mKingdoms;
    DevMemory mMemory;
    bool mWillSave = false;

    DevConnections mConnections{*this};
    DevWeb mWeb{*this};
    std::multimap<double, std::function<void()>> mLater;  // by due time
};
