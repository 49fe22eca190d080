#pragma once
// What follows from a mail's type alone.

#include "social/mail/MailInfoModel.h"

namespace Mail {

enum class MailWindow { None, ReadView, BattleReport };

struct MailKind {
    EnumMailType Type;
    EnumMailChannelID Channel;
    Ref<MailInfoModel> (*Make)();
    const char* Sender;  // the key of the sender's name; none: the name from the server
    const char* Icon;    // in lists; none: its own picture
    MailWindow Window;
};

const MailKind& KindOf(EnumMailType type);  // unknown types are like mails from "System"

}  // namespace Mail
