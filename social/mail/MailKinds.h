#pragma once
// What follows from a mail's type alone.

#include "social/mail/MailInfoModel.h"

namespace Mail {

enum class MailWindow { None, ReadView, BattleReport };

struct MailKind {
    EnumMailType Type;
    EnumMailChannelID Channel;
    Ref<MailInfoModel> (*Make)();
    const char* Sender;  // the text that names him; none: he is named as he came
    const char* Icon;    // in lists; none: its own picture
    MailWindow Window;
};

const MailKind& KindOf(EnumMailType type);  // that of a notice for one that the client doesn't know

}  // namespace Mail
