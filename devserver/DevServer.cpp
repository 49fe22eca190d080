#include "devserver/DevServer.h"

#include "assets/resources/SpecialDirectories.h"
#include "devserver/DevHandlers.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "login/SessionSystem.h"
#include "net/NetConfig.h"
#include "net/SFSDataDigest.h"

namespace {

constexpr size_t mostReceived = 1000;
constexpr const char* timedOut = "no answer came in time";
constexpr double resendWindow = 60;  // seconds in which the same command with the same "_sib" is one that is sent again

// A line to where nobody listens.
class DeadLine final : public ByteLine {
    std::string Receive() override { return ""; }
    void Send(std::string_view) override {}
    State GetState() const override { return State::Opening; }
};

// Times that a file gives as seconds from now.
JsonValue WithTimes(const JsonValue& value, int64_t now) {
    if (value.GetKind() == JsonValue::Kind::List) {
        JsonValue list(JsonValue::Kind::List);
        for (const JsonValue& each : value.Items()) list.Add(WithTimes(each, now));
        return list;
    }
    if (value.GetKind() != JsonValue::Kind::Object) return value;
    JsonValue map(JsonValue::Kind::Object);
    for (size_t i = 0; i < value.Keys().size(); ++i) {
        const std::string& key = value.Keys()[i];
        const JsonValue& item = value.Items()[i];
        if (key.ends_with(":ms"))
            map.Set(key.substr(0, key.size() - 2) + "long", now + item.ToLong() * 1000);
        else if (key.ends_with(":s"))
            map.Set(key.substr(0, key.size() - 1) + "int", now / 1000 + item.ToLong());
        else
            map.Set(key, WithTimes(item, now));
    }
    return map;
}

}  // namespace

DevServer::DevServer(const std::string& dataFolder) {
    ReadData(dataFolder);
    AddDevHandlers(*this);
}

std::string DevServer::DataFolder() { return Files::ProgramFolder() + "/../../content/server"; }

void DevServer::ReadData(const std::string& folder) {
    for (const Files::Found& file : Files::FilesIn(folder)) {
        const JsonValue data = JsonValue::Parse(Files::Read(file.path).value_or(""));
        if (data.GetKind() != JsonValue::Kind::Object) throw std::runtime_error(file.path + " is no JSON object");
        for (size_t i = 0; i < data.Keys().size(); ++i) {
            const JsonValue& part = data.Items()[i];
            for (size_t j = 0; j < part.Keys().size(); ++j)
                mSections[data.Keys()[i]].Set(part.Keys()[j], part.Items()[j]);
        }
    }
}

SFSObject DevServer::Build(const JsonValue& section) const {
    return section.IsNull() ? SFSObject() : SFSObject::FromJsonValue(WithTimes(section, Now()));
}

int64_t DevServer::Now() const { return Clock::UtcMs(); }

DevPlayer& DevServer::Player(const std::string& gameUid) {
    const auto [found, isNew] = mPlayers.try_emplace(gameUid);
    DevPlayer& player = found->second;
    if (!isNew) return player;
    player = {gameUid, Build(mSections["init"]), Build(mSections["init.ext"])};
    if (SFSObject user = player.Data.GetSFSObject("user")) {
        user.PutUtfString("uid", gameUid);
        player.Data.PutSFSObject("user", user);
    }
    return player;
}

// ---- where it is reached ----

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
        const Ref<DevServer> server = weak.Lock();
        if (!server) return;
        const auto failAfter = [&](double seconds, const char* error) {
            server->After(seconds, [=] {
                transfer->reply.error = error;
                transfer->done = true;
            });
        };
        if (server->Reach == DevReach::Refused) return failAfter(0, "nobody listens there");
        if (server->Reach == DevReach::Silent) return failAfter(transfer->request.timeout, timedOut);
        const DevAnswer how = server->NextAnswer(WebName(transfer->request.url));
        if (how.times == 0) return failAfter(transfer->request.timeout, timedOut);
        server->After(how.delay, [=, &self = *server.Raw()] {
            transfer->reply = self.AnswerWeb(transfer->request.url, how);
            transfer->done = true;
        });
    });
}

void DevServer::Listen(int32_t gamePort, int32_t webPort) {
    mGameListener = ByteLines::Listen(gamePort);
    mWebListener = ByteLines::Listen(webPort);
}

void DevServer::ServeContent(int32_t port) {
    mContentServer = std::make_unique<ContentServer>(port);
    mContentServer->ServeFolder(AssetBundleSpec::PackagePath() + "-server");
    if (port != 0) return;
    CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    cdn.SetAssertsUrl(mContentServer->Url());
    cdn.SetAssertsUrlOri(mContentServer->Url());
    cdn.SetPlayerHeadUrl(mContentServer->Url());
    cdn.SetPlayerHeadUrlOri(mContentServer->Url());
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
    for (const Ref<Connection>& each : RefList<Connection>(mConnections)) Read(each);
    std::erase_if(mConnections, [](const Ref<Connection>& each) { return !each->line; });
    if (mWebListener) ServeWeb();
    while (!mLater.empty() && mLater.begin()->first <= Clock::RealTime()) {
        const auto due = mLater.extract(mLater.begin());
        due.mapped()();
    }
}

void DevServer::After(double seconds, std::function<void()> act) {
    mLater.emplace(Clock::RealTime() + seconds, std::move(act));
}

// ---- frames ----

void DevServer::Read(const Ref<Connection>& connection) {
    if (!connection->line) return;
    std::string bytes = connection->line->Receive();
    if (!bytes.empty()) connection->reader.Feed(std::move(bytes));
    const bool isClean = Guard("what a client sent", [&] {
        while (connection->line) {
            const std::optional<SFSFrame> frame = connection->reader.Next();
            if (!frame) return;
            OnFrame(connection, *frame);
        }
    });
    if (connection->line && (!isClean || connection->line->GetState() == ByteLine::State::Closed))
        connection->line = nullptr;
}

void DevServer::OnFrame(const Ref<Connection>& connection, const SFSFrame& frame) {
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
    Received.push_back({frame.Kind, "login", body});
    const DevAnswer how = NextAnswer("login");
    std::string error = how.errorCode;
    const std::string code =
        LoginCommand::SecurityCode(body.EnsureGetUtfStringAsLong("cmdBaseTime", 0), body.GetUtfString("gameUid"));
    if (error.empty() && (!IsGenuine("login", body) || body.GetUtfString("SecurityCode") != code)) error = "E005";
    if (!error.empty()) {
        SFSObject reply;
        reply.PutInt("errorCode", static_cast<int32_t>(EnumSFSErrorCode::GENERIC_ERROR));
        reply.PutUtfString("errorMessage", error);
        return Send(connection, how, SFSWire::Encode(SFSKind::LoginError, "", reply));
    }
    connection->player = &Player(frame.Name);
    SFSObject reply, ext = connection->player->ExtData;
    const auto handler = mHandlers.find("login");
    reply.PutSFSObject(
        "data", handler == mHandlers.end() ? Build(mSections["login"]) : handler->second(*connection->player, body));
    ext.PutBool("is_last", true);
    Send(connection, how,
         SFSWire::Encode(SFSKind::Login, "", reply) +
             SFSWire::Encode(SFSKind::Message, "init", connection->player->Data) +
             SFSWire::Encode(SFSKind::Message, "init.ext", ext));
}

void DevServer::OnCommand(const Ref<Connection>& connection, const SFSFrame& frame) {
    Received.push_back(frame);
    if (Received.size() > mostReceived) Received.pop_front();
    const DevAnswer how = NextAnswer(frame.Name);
    SFSObject reply;
    try {
        if (!how.errorCode.empty()) throw DevError(how.errorCode);
        if (!IsGenuine(frame.Name, frame.Data)) throw DevError("E000005");
        reply = Reply(*connection->player, frame);
    } catch (const DevError& error) {
        reply = SFSObject();
        reply.PutUtfString("errorCode", error.what());
    }
    reply.PutUtfString("COMMAND_ID", frame.Data.GetUtfString("COMMAND_ID"));
    reply.PutLong("RET_T", Now());
    Send(connection, how, SFSWire::Encode(SFSKind::Message, frame.Name, reply));
}

// A command that the client sends again is not done again, unless it was refused.
SFSObject DevServer::Reply(DevPlayer& player, const SFSFrame& frame) {
    std::erase_if(mDone, [](const auto& each) { return Clock::RealTime() - each.second.at > resendWindow; });
    const std::string command = player.GameUid + " " + frame.Name + " " + frame.Data.EnsureGetUtfString("_sib");
    if (const auto done = mDone.find(command); done != mDone.end()) return done->second.reply;
    const SFSObject reply = Do(player, frame);
    mDone[command] = {Clock::RealTime(), reply};
    return reply;
}

SFSObject DevServer::Do(DevPlayer& player, const SFSFrame& frame) {
    if (const auto handler = mHandlers.find(frame.Name); handler != mHandlers.end())
        return handler->second(player, frame.Data);
    const JsonValue& stored = mSections["commands"][frame.Name];
    if (stored.IsNull()) throw DevError("the server doesn't know " + frame.Name);
    return Build(stored);
}

// The digest covers what stood in the body when it was made.
bool DevServer::IsGenuine(const std::string& command, SFSObject body) const {
    const std::string digest = body.EnsureGetUtfString("crc");
    for (const char* later : {"crc", "Host"}) body.RemoveElement(later);
    return digest == SFSDataDigest::GetCommandDigest(command, body, ChecksTexts);
}

DevAnswer DevServer::NextAnswer(const std::string& name) {
    std::deque<DevAnswer>& planned = mAnswers[name];
    if (planned.empty()) return {};
    const DevAnswer next = planned.front();
    planned.pop_front();
    return next;
}

void DevServer::Send(const Ref<Connection>& connection, const DevAnswer& how, const std::string& bytes) {
    After(how.delay, [=] {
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

void DevServer::Push(const std::string& name, const SFSObject& data) {
    for (const Ref<Connection>& each : mConnections)
        if (each->line && each->player) each->line->Send(SFSWire::Encode(SFSKind::Message, name, data));
}

void DevServer::Drop(const std::string& reason) {
    for (const Ref<Connection>& each : mConnections)
        if (each->line) Send(each, {.drop = reason}, "");
}
