/*
 * Reads the login's announcements into models and queues a popup that shows them in one view. A
 * model takes its picture, title and either one text or a list of sections from the server's data.
 * Before it opens, the popup looks up when this player last hid the announcements; ShowView skips
 * that check.
 */
#include "activities/framework/NoticeController.h"

#include "activities/framework/views/NoticeView.h"
#include "assets/content/HotImageDownloader.h"
#include "config/general/HotTextureConfig.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

namespace {
constexpr size_t extensionLength = 4;                            // ".png"
std::string NoticeTipKey() { return "Notice_Tip_" + Me().Uid; }  // for when he last hid them, in world seconds
}  // namespace

void NoticeViewModel::ParseFrom(const SFSObject& data) {
    // A name of four characters or fewer leaves BgName empty and registers no hash. "spring.png"
    // gives "spring".
    if (const std::string file = data.EnsureGetUtfString("picName"); file.size() > extensionLength) {
        BgName = file.substr(0, file.size() - extensionLength);
        // "pic" is the file's hash, by which it is downloaded.
        StaticHotImageConfig::Get().AddHashMapping(BgName, data.EnsureGetUtfString("pic"), /*fileLength=*/-1);
    }
    data.Take("title", Title).Take("mailUid", MailUid);
    const SFSValue contents = data.GetData("contents");
    if (contents.Type() == SFSType::UtfString) Content = contents.ToUtfString();
    if (contents.Type() == SFSType::Text) Content = contents.AsText();
    // Sections go to SubTitle and SubContent and leave Content as it was.
    if (contents.Type() == SFSType::Array) ParseSections(contents);
}

void NoticeViewModel::ParseSections(const SFSValue& sections) {
    for (const SFSValue& each : sections.Elements()) {
        if (!each.Is<SFSObject>()) continue;
        const SFSObject section = each.As<SFSObject>();
        if (SFSValue title = section.GetData("title")) SubTitle.push_back(title.ToUtfString());
        if (SFSValue content = section.GetData("content")) SubContent.push_back(content.ToUtfString());
    }
}

void NoticeController::ParseOnInit(const SFSObject& data) {
    data.Take("list", Models);
    if (Models.empty()) return;
    UIManager::AutoPopManager().AddPop(
        {EnumPopType::GameNotice, AfterPerLogin, {this, &NoticeController::ShowPopupView}});
}

// The hiding is looked up when the popup's turn comes, not when it is queued.
void NoticeController::ShowPopupView() {
    if (!IsHiddenToday()) ShowView();
}

void NoticeController::ShowView() { NoticeView::Open(Models); }

bool NoticeController::IsHiddenToday() {
    const int64_t hiddenAt = UserDefaultSecured::GetIntForKey(NoticeTipKey());
    // Compares with the coming midnight: hidden 10 hours before it counts as today, 30 hours
    // before it doesn't. The 0 of a player who never hid them is far more than a day back, so they
    // show.
    return TimeHelper::GetTomorrowTimeInSec() - hiddenAt < TimeHelper::ONE_DAY;
}

void NoticeController::SetHiddenToday(bool hidden) {
    UserDefaultSecured::SetIntForKey(NoticeTipKey(), hidden ? TimeHelper::GetWorldTimestampInSec() : 0);
    UserDefaultSecured::Flush();
}
