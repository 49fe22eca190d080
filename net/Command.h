#pragma once
// A request to the game server, as nearly all are written:
//
//   Command("mail.delete").PutUtfString("uid", uid).Waiting().Send({this, &MailSystem::OnDeleted});
//   Command("mail.read").PutUtfString("uid", uid).Send({this, [this, uid](const SFSObject& reply) { ... }});
//
// Replies belong to systems, and views watch models: a callback dies with its receiver, and a window may close before
// its reply comes. So the system sends, and changes its models at the reply. A view that wants to hear of it, to close
// itself, gives the system a Callback<> to call after that.
//
// An error reply shows its code's text, unless OnError or OnErrorDetail takes it. A class of its own (SFSCommand.h) is
// for a request that has rules, or that others name.

#include "net/SFSCommand.h"

class [[nodiscard]] Command {
public:
    explicit Command(std::string name, EnumTimeoutBehavior behavior = EnumTimeoutBehavior::None);

    // ---- its keys ----
    Command& PutBool(std::string_view key, bool value) { return Put(key, value); }
    Command& PutShort(std::string_view key, int16_t value) { return Put(key, value); }
    Command& PutInt(std::string_view key, int32_t value) { return Put(key, value); }
    Command& PutLong(std::string_view key, int64_t value) { return Put(key, value); }
    Command& PutFloat(std::string_view key, float value) { return Put(key, value); }
    Command& PutDouble(std::string_view key, double value) { return Put(key, value); }
    Command& PutUtfString(std::string_view key, const std::string& value) { return Put(key, value); }
    Command& PutSFSArray(std::string_view key, const SFSArray& value) { return Put(key, value); }
    Command& PutSFSObject(std::string_view key, const SFSObject& value) { return Put(key, value); }
    template <class T>  // as SFSObject::Put: Put("ids", std::vector<int32_t>{1, 2})
    Command& Put(std::string_view key, const T& value) {
        mBody.Put(key, value);
        return *this;
    }

    // ---- who waits for the answer. Without one of these words nobody does. Each answer counts, however late, as the
    // server has done what he asked for ----
    // The player: he can press nothing until it has ended, in whatever way. For all that spends, sends, deletes or
    // changes something, opens a window or moves him.
    Command& Waiting();
    // Only the page that he has opened, or where he has pressed something: he may leave it meanwhile. For all that only
    // reads what a page shows. If a push or a timer causes the request, the page doesn't show that it waits.
    Command& Loading();
    // The player, but only to go on: to a window, a payment or another place. He no longer expects that after the
    // time-out, so a late answer is dropped.
    Command& LeadsOn();
    // The same for a part of the answer: `next` is called after Send's handler, which books the rest. After a late
    // answer `ifLate` is called in its place.
    Command& LeadsTo(Callback<SFSObject> next, Callback<> ifLate = nullptr);

    Command& TimeoutIn(float seconds);

    // Called when a good reply has come, before Send's handler gets it. Several can be added.
    Command& OnAnswer(Callback<> handler);

    // ---- other ends than a good reply ----
    Command& OnError(Callback<std::string> handler);      // its code
    Command& OnErrorDetail(Callback<SFSObject> handler);  // the whole reply
    Command& OnRefused(Callback<> handler);               // beside these, or the code's text: to take something back
    Command& OnTimeout(Callback<float> handler);          // seconds waited
    Command& OnNoReply(Callback<> handler);               // timed out, or the line is lost
    // Called after its end of any kind: reply, error, time-out or a lost line. A late answer is another end, so that
    // what shows it is drawn anew. Several can be added.
    Command& Finally(Callback<> handler);
    Command& AtFirstEnd(Callback<> handler);  // once: for what is counted, or what he may have begun anew since
    Command& OnState(Callback<EnumCommandState> listener);  // hears of every step. Several can be added

    void Send(Callback<SFSObject> onResponse = nullptr);

private:
    struct Request;
    Ref<SFSCommand> mRequest;
    SFSObject mBody;
};
