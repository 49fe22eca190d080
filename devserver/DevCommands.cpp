#include "devserver/DevCommands.h"

#include <algorithm>

#include "devserver/DevLists.h"
#include "devserver/DevServer.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "net/data/SFSDataDigest.h"

namespace {

constexpr double resendWindow = 60;  // seconds in which an identical command counts as a repeated one

}  // namespace

// A command that the client sends again isn't done twice, unless it was refused. It is recognised by its "_sib" and its
// content, as different commands can have the same "_sib" by chance.
SFSObject DevCommands::Reply(DevPlayer& player, const SFSFrame& frame) {
    const DevServer::Turn turn(player);
    std::erase_if(mDone, [](const auto& each) { return Clock::RealTime() - each.second.at > resendWindow; });
    SFSObject content = frame.Data;
    for (const char* ofThisSending : {"COMMAND_ID", "clientTime", "crc", "Host", SFSDataDigest::SKIP_SFS_KEY})
        content.RemoveElement(ofThisSending);
    const std::string command = player.GameUid + " " + frame.Name + " " + content.ToJson();
    if (const auto done = mDone.find(command); done != mDone.end()) return done->second.reply;
    const SFSObject reply = Do(player, frame);
    player.Raise("done", {{"command", frame.Name}, {"body", frame.Data}});
    player.RaiseAllDoneSoon();
    mDone[command] = {Clock::RealTime(), reply};
    return reply;
}

SFSObject DevCommands::Do(DevPlayer& player, const SFSFrame& frame) {
    if (const std::string key = UnreadableList(frame.Name, frame.Data); !key.empty())
        RefuseUnknown(Format("{0} with such a list of \"{1}\"", frame.Name, key));
    if (const DevRules::Handler& handler = mServer.HandlerOf(frame.Name)) return handler(player, frame.Data).ToObject();
    if (const DevValue stored = player.Stored(frame.Name); !stored.IsNone()) return stored.ToObject();
    RefuseUnknown(frame.Name);
}

void DevCommands::RefuseUnknown(const std::string& request) {
    if (!std::ranges::count(mServer.Unknown, request)) mServer.Unknown.push_back(request);
    throw DevError("the server doesn't know " + request);
}

// The digest covers the body as it was when the digest was made.
bool DevCommands::IsGenuine(const std::string& command, SFSObject body) const {
    const std::string digest = body.EnsureGetUtfString("crc");
    for (const char* later : {"crc", "Host"}) body.RemoveElement(later);
    return digest == SFSDataDigest::GetCommandDigest(command, body, mServer.ChecksTexts);
}
