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
    static void Until(Command& command);  // by Command::Loading

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void Open();
    void OnAnswer();
    void End();
    void HoldBack(Ptr<Node> part);
    void ShowRing();

    Ref<Node> mBusyIndicator;
    std::vector<Ref<AlphaGroup>> mHeldBack;
    int32_t mRequests = 0, mUnanswered = 0;  // that haven't ended; that have brought no good reply
    bool mWasWaiting = false;                // he waited already when it was asked for
    bool mIsPageNew = false;
    Callback<> mShowPage;  // after it has failed, once the last answer has come
};
