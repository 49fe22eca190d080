#include "social/mail/views/MailLinks.h"

#include "app/localization/LocalizationService.h"
#include "engine/text/Parse.h"
#include "social/mail/MailInfoModel.h"
#include "ui/richtext/AsTyped.h"

namespace Mail {

namespace {

bool IsWrittenByPlayer(EnumMailType type) {
    return type == EnumMailType::MAIL_USER || type == EnumMailType::MAIL_Alliance_ALL ||
           type == EnumMailType::MAIL_PERSONAL || type == EnumMailType::MAIL_GIFT ||
           type == EnumMailType::MAIL_ALLIANCE_APPLY;
}

}  // namespace

std::string AsWritten(const MailInfoModel& mail, const std::string& text) {
    return IsWrittenByPlayer(mail.Type) ? AsTyped(text) : text;
}

LinkedText LinkContents(const MailInfoModel& mail) {
    const LocalizationService& language = LocalizationService::Instance();
    const bool isByPlayer = IsWrittenByPlayer(mail.Type);
    LinkedText contents;
    std::string text = Replaced(mail.Contents, "\\n", " \n");
    // What players write can link places, but no pages.
    const bool hasPages = !isByPlayer && contents.LinkPages(text);
    const bool hasLinks = hasPages || contents.LinkPlace(text, isByPlayer ? &AsTyped : nullptr);
    if (!hasLinks) {
        contents.Markup = AsWritten(mail, text);
        // Chinese lines break between any two characters, not at blanks. The studio's own mails keep their blanks.
        if (language.IsChinese() && mail.Type != EnumMailType::ALL_SERVICE)
            contents.Markup = Replaced(contents.Markup, " ", "\u00a0");
    }
    // The empty last line leaves room below the text.
    if (!language.IsArabic()) contents.Markup = "[color=FF8fbf8f]" + contents.Markup + "[/color]\n";
    return contents;
}

}  // namespace Mail
