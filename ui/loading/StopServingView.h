#pragma once
// The body of the notice that the service is stopped: the server's message, with links, and the remaining time. The
// login opens it, and logs in again on OnRelogin.

#include "ui/core/UIObject.h"

class UIRichText;

class StopServingView : public UIItem {
public:
    // The end is in world time. HTML links are allowed in the message.
    void SetView(const std::string& msg, int64_t endTime);
    Callback<> OnRelogin;  // the end has come, or the player doesn't want to wait for it

protected:
    void OnBind(Binder& node) override;

private:
    void Refresh();
    void Feedback();
    void Quit();

    Ref<UIRichText> mText;
    Ref<CountdownLabel> mTime;
};
