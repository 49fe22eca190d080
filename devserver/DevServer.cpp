#include "devserver/DevServer.h"

#include <algorithm>

#include "assets/resources/SpecialDirectories.h"
#include "devserver/ContentServer.h"
#include "devserver/DevHandlers.h"
#include "devserver/DevLists.h"
#include "devserver/DevMood.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"
#include "net/data/SFSDataDigest.h"

namespace {

constexpr size_t maxReceived = 1000, maxReceivedWeb = 20;
constexpr const char* timedOut = "no answer came in time";
constexpr double resendWindow = 60;  // seconds in which an identical command counts as a repeated one

Slot<DevMood> mood;
Slot<DevLine> lateLine;

// Acts once a message has arrived, which may be late. Heartbeats aren't counted as on their way: nobody waits for them.
void WhenArrived(DevServer& server, const std::string& name, std::function<void()> act) {
    const bool counts = name != "client.heartbeat";
    lateLine->OnTheWay += counts;
    server.After(lateLine->Lateness, [counts, act = std::move(act)] {
        lateLine->OnTheWay -= counts;
        act();
    });
}

SFSObject AsSent(const SFSObject& data) {
    return lateLine->SendsOtherLists ? DevValue(data).WithOtherLists().ToObject() : data;
}

double DelayLeft(const DevAnswer& how) { return std::max(0.0, how.delay - lateLine->Lateness); }

// A connection to an address where nobody listens.
class DeadLine final : public ByteLine {
    std::string Receive() override { return ""; }
    void Send(std::string_view) override {}
    State GetState() const override { return State::Opening; }
};

}  // namespace

DevMood& DevMood::Now() { return *mood; }
DevLine& DevLine::Now() { return *lateLine; }

DevServer::DevServer(std::string playerKind, const DevData& data)
    : PlayerKind(std::move(playerKind)),
      mData(data),
      mNeighbours(Read({"neighbours"}).Keys()),
      mKingdomIds(Read({"kingdoms"}).Keys()) {
    AddDevHandlers(*this);
}

DevServer::~DevServer() = default;

std::string DevServer::DataFolder() { return Files::ProgramFolder() + "/../../content/server"; }

int64_t DevServer::Now() const { return Clock::UtcMs(); }

// ---- connections ----

void DevServer::ServeThisProgram() {
    Engine::Events().OnFrame.AddListener({this, &DevServer::Update});
    const Weak<DevServer> weak(this);
    ByteLines::SetOpener([weak](const std::string&, int) -> std::unique_ptr<ByteLine> {
        const Ref<DevServer> server = weak.Lock();
        if (!server || server->Reach == DevReach::Silent) return std::make_unique<DeadLine>();
        auto [theirs, ours] = ByteLines::Pipe();
        if (server->Reach == DevReach::Open) server->Connect(std::move(ours));
        return std::move(theirs);
    });
    SetWebServer([weak](const std::shared_ptr<WebTransfer>& transfer) {
        if (const Ref<DevServer> server = weak.Lock()) server->TakeTransfer(transfer);
    });
}

void DevServer::TakeTransfer(const std::shared_ptr<WebTransfer>& transfer) {
    ReceivedWeb.push_back(transfer->request);
    if (ReceivedWeb.size() > maxReceivedWeb) ReceivedWeb.pop_front();
    const auto failAfter = [&](double seconds, const char* error) {
        After(seconds, [=] {
            transfer->reply.error = error;
            transfer->done = true;
        });
    };
    if (Reach == DevReach::Refused) return failAfter(0, "nobody listens there");
    if (Reach == DevReach::Silent) return failAfter(transfer->request.timeout, timedOut);
    const DevAnswer how = NextAnswer(WebName(transfer->request.url));
    if (how.times == 0) return failAfter(transfer->request.timeout, timedOut);
    WhenArrived(*this, transfer->request.url, [=, this] {
        After(DelayLeft(how), [=, this] {
            transfer->reply = AnswerWeb(transfer->request, how);
            transfer->done = true;
        });
    });
}

void DevServer::Listen(int32_t gamePort, int32_t webPort) {
    mGameListener = ByteLines::Listen(gamePort);
    mWebListener = ByteLines::Listen(webPort);
    // Players in other programs find the publisher's account service there, too. The service reads its address from the
    // first game, whichever is played.
    On("login", [this](DevPlayer& player, const DevValue&) {
        Player()["glacier"]["url"] = player["glacier"]["url"] = Format("http://127.0.0.1:{0}", WebPort());
    });
}

void DevServer::ServeContent(int32_t port) {
    mContentServer = std::make_unique<ContentServer>(port);
    mContentServer->ServeFolder(AssetBundleSpec::PackagePath() + "-server");
    if (port == 0) DownloadFrom(mContentServer->Url());
}

void DevServer::Publish(const std::string& path, std::string bytes) {
    if (mContentServer) mContentServer->Set(path, {std::move(bytes)});
}

void DevServer::WithholdContent() {
    mSilentListener = ByteLines::Listen(0);
    DownloadFrom("http://127.0.0.1:" + std::to_string(mSilentListener->Port()));
}

void DevServer::DownloadFrom(const std::string& url) {
    CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    cdn.SetAssertsUrl(url);
    cdn.SetAssertsUrlOri(url);
    cdn.SetPlayerHeadUrl(url);
    cdn.SetPlayerHeadUrlOri(url);
    // The next login reads them anew, and would find those of an earlier start.
    if (HasSystems() && Systems().Login()) Systems().Login()->Session.ServerInfo->SaveToUserDefault();
}

void DevServer::Connect(std::unique_ptr<ByteLine> line) {
    mConnections.push_back(Make<Connection>());
    mConnections.back()->line = std::move(line);
}

void DevServer::Update() {
    while (mGameListener) {
        std::unique_ptr<ByteLine> line = mGameListener->Accept();
        if (!line) break;
        Connect(std::move(line));
    }
    for (const Ref<Connection>& each : mConnections) ReadLine(each);
    std::erase_if(mConnections, [](const Ref<Connection>& each) { return !each->line; });
    if (mWebListener) ServeWeb();
    for (auto& [uid, player] : mPlayers) player.RaiseWhatIsDue();
    while (!mLater.empty() && mLater.begin()->first <= Clock::RealTime()) {
        const auto timer = mLater.extract(mLater.begin());
        Guard("what the game server had put off", timer.mapped());
    }
}

void DevServer::After(double seconds, std::function<void()> act) {
    mLater.emplace(Clock::RealTime() + seconds, std::move(act));
}

// ---- frames ----

void DevServer::ReadLine(const Ref<Connection>& connection) {
    if (!connection->line) return;
    std::string bytes = connection->line->Receive();
    if (!bytes.empty()) connection->reader.Feed(std::move(bytes));
    const bool isClean = Guard("what a client sent", [&] {
        while (connection->line) {
            const std::optional<SFSFrame> frame = connection->reader.Next();
            if (!frame) return;
            if (frame->Kind == SFSKind::Login)
                Received.push_back({frame->Kind, "login", frame->Data.GetSFSObject("data")});
            if (frame->Kind == SFSKind::Message) Received.push_back(*frame);
            if (Received.size() > maxReceived) Received.pop_front();
            WhenArrived(*this, frame->Name, [=, this] {
                if (!Guard("what a client asked", [&] { OnFrame(connection, *frame); })) connection->line = nullptr;
            });
        }
    });
    if (connection->line && (!isClean || connection->line->GetState() == ByteLine::State::Closed))
        connection->line = nullptr;
}

void DevServer::OnFrame(const Ref<Connection>& connection, const SFSFrame& frame) {
    SaveSoon();
    switch (frame.Kind) {
        case SFSKind::Login: return OnLogin(connection, frame);
        case SFSKind::Message:
            if (connection->player) OnCommand(connection, frame);
            return;
        case SFSKind::Logout:
            connection->player = nullptr;
            return Send(connection, {}, SFSWire::Encode(SFSKind::Logout, "", {}));
        default: return;
    }
}

void DevServer::OnLogin(const Ref<Connection>& connection, const SFSFrame& frame) {
    const SFSObject body = frame.Data.GetSFSObject("data");
    const DevAnswer how = NextAnswer("login");
    std::string error = how.errorCode;
    const std::string code =
        LoginCommand::SecurityCode(body.EnsureGetUtfStringAsLong("cmdBaseTime", 0), body.GetUtfString("gameUid"));
    if (error.empty() && (!IsGenuine("login", body) || body.GetUtfString("SecurityCode") != code))
        error = "E005";  // "Your player data couldn't be..."
    if (!error.empty()) {
        SFSObject reply;
        reply.PutInt("errorCode", static_cast<int32_t>(EnumSFSErrorCode::GENERIC_ERROR));
        reply.PutUtfString("errorMessage", error);
        return Send(connection, how, SFSWire::Encode(SFSKind::LoginError, "", reply));
    }
    DevPlayer& player = Player(frame.Name);
    player.CatchUp();
    player.Raise("login", body);
    connection->player = &player;  // only now: the data below has all that the listeners push
    const auto handler = mHandlers.find("login");
    const DevValue data = handler == mHandlers.end() ? Read({"login"}, player.Kind) : handler->second(player, body);
    Send(
        connection, how,
        SFSWire::Encode(SFSKind::Login, "", AsSent(DevValue{{"data", DevValue::Object().Merge(data)}}.ToObject())) +
            SFSWire::Encode(SFSKind::Message, "init", AsSent(mood->Said("init", player.Data.ToObject()))) +
            SFSWire::Encode(SFSKind::Message, "init.ext", AsSent(player.ExtData.With({{"is_last", true}}).ToObject())));
}

void DevServer::OnCommand(const Ref<Connection>& connection, const SFSFrame& frame) {
    const DevAnswer how = NextAnswer(frame.Name);
    SFSObject reply;
    try {
        if (!how.errorCode.empty()) throw DevError(how.errorCode);
        if (!IsGenuine(frame.Name, frame.Data)) throw DevError("E000005");  // "The server couldn't read..."
        reply = Reply(*connection->player, frame);
    } catch (const DevError& error) {
        reply = SFSObject();
        reply.PutUtfString("errorCode", error.what());
    }
    reply = AsSent(mood->Said(frame.Name, reply));
    reply.PutUtfString("COMMAND_ID", frame.Data.GetUtfString("COMMAND_ID"));
    reply.PutLong("RET_T", Now());
    Send(connection, how, SFSWire::Encode(SFSKind::Message, frame.Name, reply));
}

// A command that the client sends again isn't done twice, unless it was refused. It is recognised by its "_sib" and its
// content, as different commands can have the same "_sib" by chance.
SFSObject DevServer::Reply(DevPlayer& player, const SFSFrame& frame) {
    std::erase_if(mDone, [](const auto& each) { return Clock::RealTime() - each.second.at > resendWindow; });
    SFSObject content = frame.Data;
    for (const char* ofThisSending : {"COMMAND_ID", "clientTime", "crc", "Host", SFSDataDigest::SKIP_SFS_KEY})
        content.RemoveElement(ofThisSending);
    const std::string command = player.GameUid + " " + frame.Name + " " + content.ToJson();
    if (const auto done = mDone.find(command); done != mDone.end()) return done->second.reply;
    const SFSObject reply = Do(player, frame);
    player.Raise("done", {{"command", frame.Name}, {"body", frame.Data}});
    if (!std::exchange(player.mWillSayAllDone, true))
        After(0, [&player] {
            player.mWillSayAllDone = false;
            player.Raise("all.done");
        });
    mDone[command] = {Clock::RealTime(), reply};
    return reply;
}

SFSObject DevServer::Do(DevPlayer& player, const SFSFrame& frame) {
    if (const std::string key = UnreadableList(frame.Name, frame.Data); !key.empty())
        RefuseUnknown(Format("{0} with such a list of \"{1}\"", frame.Name, key));
    if (const auto handler = mHandlers.find(frame.Name); handler != mHandlers.end())
        return handler->second(player, frame.Data).ToObject();
    if (const DevValue stored = player.Stored(frame.Name); !stored.IsNone()) return stored.ToObject();
    RefuseUnknown(frame.Name);
}

void DevServer::RefuseUnknown(const std::string& request) {
    if (!std::ranges::count(Unknown, request)) Unknown.push_back(request);
    throw DevError("the server doesn't know " + request);
}

// The digest covers the body as it was when the digest was made.
bool DevServer::IsGenuine(const std::string& command, SFSObject body) const {
    const std::string digest = body.EnsureGetUtfString("crc");
    for (const char* later : {"crc", "Host"}) body.RemoveElement(later);
    return digest == SFSDataDigest::GetCommandDigest(command, body, ChecksTexts);
}

DevAnswer DevServer::NextAnswer(const std::string& name) {
    std::deque<DevAnswer>& plannedAnswers = mAnswers[name];
    if (plannedAnswers.empty()) return mood->Answer ? mood->Answer(name) : DevAnswer();
    const DevAnswer answer = plannedAnswers.front();
    plannedAnswers.pop_front();
    return answer;
}

void DevServer::Send(const Ref<Connection>& connection, const DevAnswer& how, const std::string& bytes) {
    After(DelayLeft(how), [=] {
        if (!connection->line) return;
        if (!how.drop.empty()) {
            connection->line->Send(SFSWire::Encode(SFSKind::Drop, how.drop, {}));
            connection->line = nullptr;
        } else if (how.cut) {
            connection->line->Send(std::string_view(bytes).substr(0, bytes.size() / 2));
            connection->line = nullptr;
        } else {
            for (int32_t i = 0; i < how.times; ++i) connection->line->Send(bytes);
        }
    });
}

void DevServer::Push(const std::string& name, const DevValue& data, const std::function<bool(DevPlayer&)>& isChosen) {
    for (const Ref<Connection>& each : mConnections)
        if (each->line && each->player && (!isChosen || isChosen(*each->player)))
            each->line->Send(SFSWire::Encode(SFSKind::Message, name, AsSent(mood->Said(name, data.ToObject()))));
}

void DevServer::Drop(const std::string& reason) {
    for (const Ref<Connection>& each : mConnections)
        if (each->line) Send(each, {.drop = reason}, "");
}
