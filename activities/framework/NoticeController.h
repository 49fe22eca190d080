#pragma once
// The announcements that the server sends with the login. They open by themselves once, unless hidden for today.
// The included server sends none.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"

class ActivitySystem;

struct NoticeViewModel {
    void ParseFrom(const SFSObject& data);

    std::string BgName, Title;
    std::string MailUid;  // of a mail with the whole text
    std::string Content;  // or sections:
    std::vector<std::string> SubTitle, SubContent;

private:
    void ParseSections(const SFSValue& sections);
};

class NoticeController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    std::vector<NoticeViewModel> Models;

    void ParseOnInit(const SFSObject& data);
    void ShowView();
    static bool IsHiddenToday();
    static void SetHiddenToday(bool hidden);

private:
    void ShowPopupView();
};
