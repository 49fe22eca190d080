/*
 * Carries frames between the clients' lines and the server's rules. Update accepts new lines,
 * reads what has come on each and removes the connections that have ended. Whole frames go through
 * OnFrame to OnLogin or OnCommand, and the answers through Send, which delays, cuts, repeats or
 * drops them as the DevAnswer says. A connection ends when its line is set to null, but stays in
 * mConnections until Update removes it, so the line is checked before it is used. A login sets the
 * player, which commands and pushes need.
 */
#include "devserver/DevConnections.h"

#include <algorithm>

#include "devserver/DevLine.h"
#include "devserver/DevMood.h"
#include "devserver/DevServer.h"
#include "engine/core/Log.h"
#include "login/LoginCommand.h"
#include "login/LoginError.h"

namespace {

constexpr size_t maxReceived = 1000;

void NoteReceived(DevServer& server, const SFSFrame& frame) {
    std::deque<SFSFrame>& received = server.Received;
    // A login is noted by its inner data under the name "login", so it can be looked up like a
    // command. A call adds at most one frame, so one pop is enough to keep the limit.
    if (frame.Kind == SFSKind::Login) received.push_back({frame.Kind, "login", frame.Data.GetSFSObject("data")});
    if (frame.Kind == SFSKind::Message) received.push_back(frame);
    if (received.size() > maxReceived) received.pop_front();
}

std::string MessageBytes(const std::string& name, const SFSObject& data) {
    return SFSWire::Encode(SFSKind::Message, name, data);
}

}  // namespace

void DevConnections::Listen(int32_t port) { mListener = ByteLines::Listen(port); }

void DevConnections::Add(std::unique_ptr<ByteLine> line) {
    mConnections.push_back(Make<Connection>());
    mConnections.back()->line = std::move(line);
}

void DevConnections::Update() {
    while (mListener) {
        std::unique_ptr<ByteLine> line = mListener->Accept();
        if (!line) break;
        Add(std::move(line));
    }
    for (const Ref<Connection>& each : mConnections) Read(each);
    std::erase_if(mConnections, [](const Ref<Connection>& each) { return !each->line; });
}

// ---- what clients send ----

void DevConnections::Read(const Ref<Connection>& connection) {
    if (!connection->line) return;
    std::string bytes = connection->line->Receive();
    if (!bytes.empty()) connection->reader.Feed(std::move(bytes));
    // Frames are taken before the line's state is looked at, so what a client sent just before it
    // closed still counts.
    const bool isClean = Guard("what a client sent", [&] { TakeFrames(connection); });
    if (connection->line && (!isClean || connection->line->GetState() == ByteLine::State::Closed))
        connection->line = nullptr;
}

void DevConnections::TakeFrames(const Ref<Connection>& connection) {
    while (connection->line) {
        const std::optional<SFSFrame> frame = connection->reader.Next();
        if (!frame) return;
        NoteReceived(mServer, *frame);
        // The outer lambda has its own copies of the connection and the frame, so it doesn't
        // depend on this loop's variables if it runs later.
        mServer.WhenArrived(frame->Name, [=, this] {
            if (!Guard("what a client asked", [&] { OnFrame(connection, *frame); })) connection->line = nullptr;
        });
    }
}

void DevConnections::OnFrame(const Ref<Connection>& connection, const SFSFrame& frame) {
    mServer.SaveSoon();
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

std::string DevConnections::LoginError(const DevAnswer& how, const SFSObject& body) const {
    // A prepared error goes first, whatever the client sent. Otherwise both the digest and the
    // SecurityCode must match. An empty result lets the login go on.
    if (!how.errorCode.empty()) return how.errorCode;
    const std::string code =
        LoginCommand::SecurityCode(body.EnsureGetUtfStringAsLong("cmdBaseTime", 0), body.GetUtfString("gameUid"));
    const bool isGenuine = mCommands.IsGenuine("login", body) && body.GetUtfString("SecurityCode") == code;
    return isGenuine ? "" : "E005";  // "Your player data couldn't be..."
}

void DevConnections::OnLogin(const Ref<Connection>& connection, const SFSFrame& frame) {
    const SFSObject body = frame.Data.GetSFSObject("data");
    const DevAnswer how = mServer.NextAnswer("login");
    if (const std::string error = LoginError(how, body); !error.empty()) {
        SFSObject reply;
        reply.PutInt("errorCode", static_cast<int32_t>(EnumSFSErrorCode::GENERIC_ERROR));
        reply.PutUtfString("errorMessage", error);
        return Send(connection, how, SFSWire::Encode(SFSKind::LoginError, "", reply));
    }
    DevPlayer& player = mServer.Player(frame.Name);
    const DevServer::Turn turn(player);
    player.CatchUp();
    player.Raise("login", body);
    connection->player = &player;  // only now: the data below has all that the listeners push
    const DevRules::Handler& handler = mServer.HandlerOf("login");
    const DevValue data = handler ? handler(player, body) : mServer.Read({"login"}, player.Kind);
    const DevLine& line = DevLine::Current();
    const SFSObject login = line.AsSent(DevValue{{"data", DevValue::Object().Merge(data)}}.ToObject());
    const SFSObject init = line.AsSent(DevMood::Current().Changed("init", player.Data.ToObject()));
    const SFSObject initExt = line.AsSent(player.ExtData.With({{"is_last", true}}).ToObject());
    // The three messages travel as one string, so a delay, a cut or a repetition applies to them
    // together: a cut sends the first half of their joint bytes.
    Send(connection, how,
         SFSWire::Encode(SFSKind::Login, "", login) + MessageBytes("init", init) + MessageBytes("init.ext", initExt));
}

void DevConnections::OnCommand(const Ref<Connection>& connection, const SFSFrame& frame) {
    const DevAnswer how = mServer.NextAnswer(frame.Name);
    SFSObject reply;
    try {
        // Both checks come before the command is done, so a refusal here isn't remembered by
        // mCommands, and the same command can still be done when it is sent again.
        if (!how.errorCode.empty()) throw DevError(how.errorCode);
        if (!mCommands.IsGenuine(frame.Name, frame.Data)) throw DevError("E000005");  // "The server couldn't read..."
        reply = mCommands.Reply(*connection->player, frame);
        for (const std::string& key : how.without) reply.RemoveElement(key);
    } catch (const DevError& error) {
        reply = SFSObject();
        reply.PutUtfString("errorCode", error.what());
    }
    reply = DevLine::Current().AsSent(DevMood::Current().Changed(frame.Name, reply));
    // Added after the changes above, which therefore can't touch it, and to refusals too. A
    // repeated command gets its earlier reply with the COMMAND_ID of this sending.
    reply.PutUtfString("COMMAND_ID", frame.Data.GetUtfString("COMMAND_ID"));
    reply.PutLong("RET_T", mServer.Now());
    Send(connection, how, MessageBytes(frame.Name, reply));
}

// ---- what they get ----

void DevConnections::Send(const Ref<Connection>& connection, const DevAnswer& how, const std::string& bytes) {
    // The delay is worked out now, but the line is checked when the time has come, as it may have
    // ended by then. A drop goes before a cut, and a cut before repetition: of 100 bytes a cut
    // sends 50 and ends the line, while times = 2 sends all 100 twice.
    mServer.After(DevLine::Current().DelayLeft(how), [=] {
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

bool DevConnections::Has(const DevPlayer& player) const {
    return std::ranges::any_of(mConnections,
                               [&](const Ref<Connection>& each) { return each->line && each->player == &player; });
}

// Writes to the lines directly and not through Send, so no DevAnswer delays or cuts a push.
// Without isChosen, each connection with a player gets it.
void DevConnections::Push(const std::string& name, const DevValue& data,
                          const std::function<bool(DevPlayer&)>& isChosen) {
    for (const Ref<Connection>& each : mConnections)
        if (each->line && each->player && (!isChosen || isChosen(*each->player)))
            each->line->Send(
                MessageBytes(name, DevLine::Current().AsSent(DevMood::Current().Changed(name, data.ToObject()))));
}

// The reason must not be empty, as Send takes an empty drop for an ordinary answer.
void DevConnections::Drop(const std::string& reason) {
    for (const Ref<Connection>& each : mConnections)
        if (each->line) Send(each, {.drop = reason}, "");
}
