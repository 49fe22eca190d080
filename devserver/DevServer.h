#pragma once
// A game server that is enough to log in, play the client and test it. The client can't tell it from a real one.
//
// What it knows and says stands in content/server/, one file for each feature:
//
//   "init", "init.ext"      the feature's part of the state that a new player gets
//   "commands"              replies by command: {"mail.del": {"uid": "5"}}
//   "login", "gsl", "gss"   the login's reply, the server list, the server's status
//
// Values have the types that SFSObject::FromJson says; "end:ms" and "end:s" stand for a time so many seconds from now, in
// milliseconds or seconds. Where data isn't enough, a feature handles its commands: a file of its own, listed in
// DevHandlers.h.
//
//   server->Answer("mail.del", {.delay = 3});       in a test: the next reply to this command takes 3 seconds

#include <deque>
#include <functional>
#include <map>
#include <unordered_map>

#include "devserver/ContentServer.h"
#include "engine/data/JsonValue.h"
#include "engine/net/ByteLine.h"
#include "engine/net/Web.h"
#include "net/SFSWire.h"

// How the next answer to a command, or to the web request "gsl" or "gss", goes wrong.
struct DevAnswer {
    double delay = 0;       // seconds; later ones overtake it
    int32_t times = 1;      // 0: never, 2: twice
    std::string errorCode;  // in place of the reply; of a web request a number
    bool cut = false;       // half of it comes, then the line ends
    std::string drop;       // the line ends, for this reason
};

enum class DevReach { Open, Silent, Refused };  // what new lines from this program meet

struct DevPlayer {
    std::string GameUid;
    SFSObject Data, ExtData;  // as "init" and "init.ext" tell them; handlers change them
};

// Thrown by a handler: the command is answered with this error code.
struct DevError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class DevServer : public Counted {
public:
    using Handler = std::function<SFSObject(DevPlayer& player, const SFSObject& body)>;

    explicit DevServer(const std::string& dataFolder = DataFolder());
    static std::string DataFolder();  // content/server/ of the folder that this program was built in

    void ServeThisProgram();                         // the client in this process finds it at every address
    void Listen(int32_t gamePort, int32_t webPort);  // on this machine; port 0 takes a free one
    // What the packer laid out for download, over real lines in any case. On a free port (0) the client in this process
    // finds it; others look on port 8091.
    void ServeContent(int32_t port = 0);
    int32_t GamePort() const { return mGameListener->Port(); }
    int32_t WebPort() const { return mWebListener->Port(); }
    void Update();  // reads what has come, and answers

    void Handle(const std::string& command, Handler handler) { mHandlers[command] = std::move(handler); }
    void Push(const std::string& name, const SFSObject& data);  // to everybody who is logged in
    void Drop(const std::string& reason);                       // ends all lines
    DevPlayer& Player(const std::string& gameUid);              // made when there is none
    int64_t Now() const;                                        // milliseconds

    // ---- for tests ----
    void Answer(const std::string& name, DevAnswer answer) { mAnswers[name].push_back(std::move(answer)); }
    void AnswerWell() { mAnswers.clear(); }  // what was planned to go wrong doesn't
    std::deque<SFSFrame> Received;           // the last commands, with their bodies
    DevReach Reach = DevReach::Open;
    bool ChecksTexts = false;  // texts count in the digests of commands

private:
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

    void ReadData(const std::string& folder);
    SFSObject Build(const JsonValue& section) const;  // with the times of now
    void Connect(std::unique_ptr<ByteLine> line);
    void Read(const Ref<Connection>& connection);
    void OnFrame(const Ref<Connection>& connection, const SFSFrame& frame);
    void OnLogin(const Ref<Connection>& connection, const SFSFrame& frame);
    void OnCommand(const Ref<Connection>& connection, const SFSFrame& frame);
    SFSObject Reply(DevPlayer& player, const SFSFrame& frame);
    SFSObject Do(DevPlayer& player, const SFSFrame& frame);
    bool IsGenuine(const std::string& command, SFSObject body) const;
    void Send(const Ref<Connection>& connection, const DevAnswer& how, const std::string& bytes);
    DevAnswer NextAnswer(const std::string& name);
    void After(double seconds, std::function<void()> act);
    static std::string WebName(const std::string& url);  // "gsl", "gss"; empty for reports
    WebReply AnswerWeb(const std::string& url, const DevAnswer& how);
    void ServeWeb();

    std::map<std::string, JsonValue> mSections;  // of all files together
    std::map<std::string, Handler> mHandlers;
    std::map<std::string, DevPlayer> mPlayers;
    RefList<Connection> mConnections;
    std::vector<WebConnection> mWebConnections;
    std::unique_ptr<LineListener> mGameListener, mWebListener;
    std::unique_ptr<ContentServer> mContentServer;
    std::multimap<double, std::function<void()>> mLater;  // by due time
    std::map<std::string, std::deque<DevAnswer>> mAnswers;
    std::unordered_map<std::string, Done> mDone;  // by player, command and "_sib"
};
