/*
 * Moves bytes and events between a ByteLine and one listener. Each Update takes what has come,
 * checks its amount and timing, feeds it to the reader and delivers each whole frame as an
 * SFSEvent. An exception that reaches Update ends the line as a loss with the error's text.
 * Sending works only from the Connection event until the line is lost or Disconnect runs;
 * afterwards mLine is null, so Update does nothing and a new connection needs a new SFSLine.
 */
#include "net/line/SFSLine.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"

namespace {

// More than floodBytes in floodWindow seconds is an attack: a player's whole state is a few megabytes.
constexpr double floodWindow = 10;
constexpr size_t floodBytes = 128 << 20;
constexpr double maxSilenceInFrame = 30;  // seconds to wait for the rest of a message that has begun

}  // namespace

SFSLine::SFSLine(const std::string& host, int32_t port)
    : mEndpoint(host + ":" + std::to_string(port)), mLine(ByteLines::Open(host, port)) {}

void SFSLine::Login(const std::string& userName, const std::string& zone, const SFSObject& data) {
    SFSObject login;
    login.PutUtfString("zone", zone);
    login.PutSFSObject("data", data);
    Send(SFSKind::Login, userName, login);
}

void SFSLine::Send(SFSKind kind, std::string_view name, const SFSObject& data) {
    // Drops the message without telling the caller while the line isn't up. This also keeps a null
    // mLine from being used, since whatever clears mLine clears mConnected first.
    if (mConnected) mLine->Send(SFSWire::Encode(kind, name, data));
}

void SFSLine::Disconnect() {
    mListener = nullptr;
    mConnected = false;
    mLine = nullptr;
}

void SFSLine::Update() {
    if (!mLine) return;
    const Ref<SFSLine> held(this);  // an event's handler may replace this line
    try {
        Receive();
    } catch (const std::exception& error) {
        Log::Error("The line to the game server {0} is closed: {1}", mEndpoint, error.what());
        LoseByError(error.what());
    }
}

void SFSLine::Receive() {
    std::string bytes = mLine->Receive();
    if (!mConnected && mLine->GetState() == ByteLine::State::Open) {
        mConnected = true;
        mLastReceived = Clock::RealTime();
        Tell(SFSEvent::Type::Connection);
    }
    CheckFlow(bytes.size());
    if (!bytes.empty()) mReader.Feed(std::move(bytes));
    // Tests mLine anew for each frame, as the handler of the last one may have called Disconnect;
    // frames still in the reader are then left undelivered.
    while (mLine) {
        std::optional<SFSFrame> frame = mReader.Next();
        if (!frame) break;
        Deliver(std::move(*frame));
    }
    // Comes after the frames, so that what arrived before the close, such as a Drop with its
    // reason, is told first. Lose has then cleared mLine, and no second loss follows.
    if (mLine && mLine->GetState() == ByteLine::State::Closed) LoseByError(mLine->Error());
}

void SFSLine::CheckFlow(size_t received) {
    const double now = Clock::RealTime();
    if (now - mWindowStart > floodWindow) {
        mWindowStart = now;
        mWindowBytes = 0;
    }
    mWindowBytes += received;
    if (mWindowBytes > floodBytes) throw BytesError("it sends more than anyone can read");
    if (received) mLastReceived = now;
    if (mReader.IsInFrame() && now - mLastReceived > maxSilenceInFrame)
        throw BytesError("it stopped in the middle of a frame");
}

void SFSLine::Deliver(SFSFrame frame) {
    switch (frame.Kind) {
        case SFSKind::Login: return Tell(SFSEvent::Type::Login, {}, frame.Data);
        case SFSKind::LoginError: return Tell(SFSEvent::Type::LoginError, {}, frame.Data);
        case SFSKind::Logout: return Tell(SFSEvent::Type::Logout);
        case SFSKind::Message: return Tell(SFSEvent::Type::ExtensionResponse, frame.Name, frame.Data);
        case SFSKind::PublicMessage:  // another player's words are no push of the server
            if (frame.Data.ContainsKey("sender")) return;
            return Tell(SFSEvent::Type::ExtensionResponse, frame.Name, frame.Data.GetSFSObject("params"));
        case SFSKind::Drop: return Lose(frame.Name, frame.Data);
        case SFSKind::RoomJoin: return Tell(SFSEvent::Type::RoomJoin, {}, frame.Data);
        case SFSKind::RoomLeave: return Tell(SFSEvent::Type::RoomLeave);
        case SFSKind::Surroundings: return Tell(SFSEvent::Type::Surroundings, {}, frame.Data);
    }
}

void SFSLine::Lose(const std::string& reason, SFSObject data) {
    // Both are cleared before the event, so its handler already finds IsConnected false.
    mConnected = false;
    mLine = nullptr;
    Tell(SFSEvent::Type::ConnectionLost, reason, std::move(data));
}

void SFSLine::LoseByError(const std::string& message) {
    SFSObject data;
    if (!message.empty()) data.PutUtfString("errorMessage", message);
    Lose("unknown", std::move(data));
}

void SFSLine::Tell(SFSEvent::Type type, std::string name, SFSObject data) {
    const SFSEvent event{type, std::move(name), std::move(data)};
    // A copy, since the handler may call Disconnect, which clears mListener while the call is
    // still running.
    const Callback<SFSEvent> listener = mListener;
    Guard("an event of the game server's line", [&] { listener(event); });
}
