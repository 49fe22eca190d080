/*
 * Gathers a request's callbacks, waiting rules and keys in chained calls, then sends it. The
 * constructor makes a Request, on which the later casts rely; the keys collect in mBody and reach
 * it only in Send. Each new state listener wraps the earlier one, so they run in the order in
 * which they were added. A good reply sets IsAnswered, then passes through the OnAnswer handlers
 * and Send's handler, and at last goes to Next or, after a time-out, to IfLate.
 */
#include "net/Command.h"

#include "ui/loading/PageWaiting.h"

struct Command::Request : SFSCommand {
    using SFSCommand::SFSCommand;
    void OnConstructBody(SFSObject& body) override {
        for (const SFSValue& each : Keys) body.PutData(each.Key(), each);
    }
    SFSObject Keys;
    Callback<> OnAnswer;
    // Set only by Send's reply callback; OnRefused tells an error reply from a good one by it.
    bool IsAnswered = false;
    Callback<SFSObject> Next;
    Callback<> IfLate;
};

Command::Command(std::string name, EnumTimeoutBehavior behavior) : mRequest(Make<Request>(std::move(name), behavior)) {}

Command& Command::Waiting() {
    mRequest->ShowWaitingInterface = true;
    return *this;
}

Command& Command::Loading() {
    PageWaiting::Until(*this);
    return *this;
}

Command& Command::TimeoutIn(float seconds) {
    mRequest->TimeoutInSec = seconds;
    return *this;
}

Command& Command::LeadsOn() {
    mRequest->LeadsOn = true;
    return Waiting();
}

Command& Command::LeadsTo(Callback<SFSObject> next, Callback<> ifLate) {
    auto& request = static_cast<Request&>(*mRequest);
    request.Next = std::move(next);
    request.IfLate = std::move(ifLate);
    return *this;
}

Command& Command::OnError(Callback<std::string> handler) {
    mRequest->OnErrorResponse = std::move(handler);
    return *this;
}

Command& Command::OnErrorDetail(Callback<SFSObject> handler) {
    mRequest->OnErrorResponseDetail = std::move(handler);
    return *this;
}

// The Response state alone doesn't tell how the server answered, so this relies on the reply
// callback having set IsAnswered before that state is heard.
Command& Command::OnRefused(Callback<> handler) {
    const auto& request = static_cast<const Request&>(*mRequest);
    return OnState([&request, handler = std::move(handler)](EnumCommandState state) {
        if (state == EnumCommandState::Response && !request.IsAnswered) handler();
    });
}

Command& Command::OnTimeout(Callback<float> handler) {
    mRequest->OnTimeout = std::move(handler);
    return *this;
}

Command& Command::OnNoReply(Callback<> handler) {
    return OnState([handler = std::move(handler)](EnumCommandState state) {
        if (state >= EnumCommandState::Timeout) handler();
    });
}

// The comparisons rely on the order of EnumCommandState. A time-out followed by a late reply calls
// the handler twice, but a second end without a reply doesn't call it again.
Command& Command::Finally(Callback<> handler) {
    return OnState([handler = std::move(handler), hasEnded = false](EnumCommandState state) mutable {
        if (state < EnumCommandState::Response) return;
        const bool isFirst = !std::exchange(hasEnded, true);
        if (isFirst || state == EnumCommandState::Response) handler();
    });
}

Command& Command::AtFirstEnd(Callback<> handler) {
    return OnState([handler = std::move(handler)](EnumCommandState state) mutable {
        // The handler is swapped out before it runs, so an end that it causes itself can't call it
        // again.
        if (state >= EnumCommandState::Response) std::exchange(handler, nullptr)();
    });
}

Command& Command::OnAnswer(Callback<> handler) {
    Callback<>& all = static_cast<Request&>(*mRequest).OnAnswer;
    // The capture copies the old chain before the assignment replaces it.
    all = [handler = std::move(handler), earlier = all] {
        earlier();
        handler();
    };
    return *this;
}

Command& Command::OnState(Callback<EnumCommandState> listener) {
    mRequest->CommandStateListener = [listener = std::move(listener),
                                      earlier = mRequest->CommandStateListener](EnumCommandState state) {
        earlier(state);
        listener(state);
    };
    return *this;
}

void Command::Send(Callback<SFSObject> onResponse) {
    auto& request = static_cast<Request&>(*mRequest);
    request.Keys = mBody;
    // The request holds this callback, so a Ref to it in there would keep both forever.
    mRequest->Send([&request, onResponse](const SFSObject& reply) {
        // Set first, so that the handlers below already see the request as answered.
        request.IsAnswered = true;
        request.OnAnswer();
        onResponse(reply);
        if (request.IsTimeOut())
            request.IfLate();
        else
            request.Next(reply);
    });
}
