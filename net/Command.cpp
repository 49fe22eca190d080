#include "net/Command.h"

#include "ui/loading/PageWaiting.h"

struct Command::Request : SFSCommand {
    using SFSCommand::SFSCommand;
    void OnConstructBody(SFSObject& body) override {
        for (const SFSValue& each : Keys) body.PutData(each.Key(), each);
    }
    SFSObject Keys;
    Callback<> OnAnswer;
};

Command::Command(std::string name, EnumTimeoutBehavior behavior) : request(Make<Request>(std::move(name), behavior)) {}

Command& Command::Waiting() {
    request->ShowWaitingInterface = true;
    return *this;
}

Command& Command::Loading() {
    PageWaiting::Until(*this);
    return *this;
}

Command& Command::TimeoutIn(float seconds) {
    request->TimeoutInSec = seconds;
    return *this;
}

Command& Command::CountsLate() {
    request->CountsLate = true;
    return *this;
}

Command& Command::OnError(Callback<std::string> handler) {
    request->OnErrorResponse = std::move(handler);
    return *this;
}

Command& Command::OnErrorDetail(Callback<SFSObject> handler) {
    request->OnErrorResponseDetail = std::move(handler);
    return *this;
}

Command& Command::OnTimeout(Callback<float> handler) {
    request->OnTimeout = std::move(handler);
    return *this;
}

Command& Command::OnNoReply(Callback<> handler) {
    return OnState([handler = std::move(handler)](EnumCommandState state) {
        if (state >= EnumCommandState::Timeout) handler();
    });
}

Command& Command::Finally(Callback<> handler) {
    request->CommandStateListener = [handler, earlier = request->CommandStateListener](EnumCommandState state) mutable {
        earlier(state);
        if (state >= EnumCommandState::Response) std::exchange(handler, nullptr)();
    };
    return *this;
}

Command& Command::OnAnswer(Callback<> handler) {
    Callback<>& all = static_cast<Request&>(*request).OnAnswer;
    all = [handler = std::move(handler), earlier = all] {
        earlier();
        handler();
    };
    return *this;
}

Command& Command::OnState(Callback<EnumCommandState> listener) {
    request->CommandStateListener = [listener = std::move(listener),
                                     earlier = request->CommandStateListener](EnumCommandState state) {
        earlier(state);
        listener(state);
    };
    return *this;
}

void Command::Send(Callback<SFSObject> onResponse) {
    auto& own = static_cast<Request&>(*request);
    own.Keys = body;
    // The request holds this callback, so a Ref to it in there would keep both forever.
    request->Send([&own, onResponse](const SFSObject& reply) {
        own.OnAnswer();
        onResponse(reply);
    });
}
