// Replies go into a model, to a callback or to a listener.

#include "activities/framework/demo/DemoActivity.h"

namespace Demo {

namespace {

// The three methods send this same command; they differ only in what they do with the reply.
void Ask(Callback<SFSObject> onReply) { Command("demo.activity.test").Send(std::move(onReply)); }

}  // namespace

void DemoActivityDataCtrl::DoSomethingWithCommand() {
    Ask({this, [this](const SFSObject& reply) { DemoData.ParseFrom(reply); }});
}

void DemoActivityDataCtrl::DoSomethingWithCommandAndCallback(Callback<bool> callback) {
    Ask([callback](const SFSObject& reply) {
        // A reply without a result leaves the callback uncalled.
        if (SFSValue result = reply.GetData("result")) callback(result.ToBool());
    });
}

void DemoActivityDataCtrl::DoSomethingWithListener() {
    const auto onReply = [this](const SFSObject& reply) {
        // A model of its own: DemoData stays as it was. The listener is read when the reply comes,
        // not when the command is sent.
        DemoActivityModel model;
        model.ParseFrom(reply);
        mOnBackListener(model);
    };
    Ask({this, onReply});
}

}  // namespace Demo
