#pragma once
// The waiting screen of a page that only fetches what it shows. It covers only that page, so he can leave the page
// meanwhile, and ends with it.
//
// While a page opens, he sees only what the client knows without asking: its tabs, a busy ring of its own, and parts
// that the template marks as KnownAtOnce. All other parts would be empty or outdated, and appear when all replies have
// come.
//
//     mNodeTime = row KnownAtOnce

#include "ui/core/UIObject.h"

class AlphaGroup;
class Command;

class KnownAtOnce : public Component {};

class PageWaiting : public UIItem {
public:
    PageWaiting();

    // Covers the window that is on top at the end of this frame, until the command has ended. If that is `frame`, which
    // has tabs of its own, it covers only `page`. With `isOpening`, what isn't known yet is hidden meanwhile. With
    // `coversOthers` false, no other window is covered.
    static void Until(Command& command, Ptr<UIContainer> frame, Ptr<Node> page, bool isOpening,
                      bool coversOthers = true);
    // For requests that only read what a page shows. The top bar stays free, and so does an alert, which can be closed.
    // If the reply opens another window, use Command::Waiting: otherwise it would open after he has left.
    // PageWaiting::Fetch("friend.panel.info.get").Send({this, &FriendController::OnPanel})
    // With `isLookedAt` false, no page waits for it.
    static Command Fetch(std::string name, bool isLookedAt = true);
    static Command& Fetch(Command& command);
    // For a list that he opens or searches; meanwhile he may search for something else.
    // PageWaiting::With(Command("search.player").PutUtfString("key", key)).Send(...)
    static Command& With(Command& command);
    // Whether he sees such a screen, the waiting screen of the whole client, or the page's own busy ring.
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
