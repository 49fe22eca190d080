#pragma once
// The waiting screen of a page that only fetches what it shows. It lies over that page alone, so that he can go back or
// elsewhere meanwhile, and ends with it.
//
// Of a page that has just opened he sees only what the client knows without asking: its tabs, a ring of its own, and what
// the template marks so. The rest would be empty, or not true yet, until all that the page has asked for is there.
//
//     mNodeTime = row KnownAtOnce

#include "ui/core/UIObject.h"

class AlphaGroup;
class Command;

class KnownAtOnce : public Component {};

class PageWaiting : public UIItem {
public:
    PageWaiting();

    // Over the window that is on top at the end of this frame, until the command has ended. Of the frame, which has tabs of
    // its own, only over the page.
    static void Until(Command& command, Ptr<UIContainer> frame, Ptr<Node> page, bool isOpening);
    // For whatever a page only reads. Its top bar stays free, and so does an alert, which has its own way out. Where the
    // reply opens another window, Command::Waiting is right: it would open after he has left.
    // PageWaiting::Fetch("friend.panel.info.get").Send({this, &FriendController::OnPanel})
    static Command Fetch(std::string name);
    static Command& Fetch(Command& command);
    // For a list that he opens or searches; meanwhile he may search for something else.
    // PageWaiting::With(Command("search.player").PutUtfString("key", key)).Send(...)
    static Command& With(Command& command);
    // Whether he sees a screen of this kind, that of the whole client, or a ring of the page's own.
    static bool SaysToWait(Ptr<Node> page, Ptr<Node> besides = nullptr);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    static Command& LieOver(Command& command, bool leavesPageFree);
    void WaitFor(Command& command);
    void HoldBack(Ptr<Node> part);
    void ShowRing();

    Ref<Node> BusyIndicator;
    std::vector<Ref<AlphaGroup>> mHeldBack;
    int32_t mRequests = 0;  // that haven't ended
};
