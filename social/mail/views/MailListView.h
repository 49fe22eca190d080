#pragma once

#include "engine/core/Unbuilt.h"
#include "social/mail/MailInfoModel.h"

namespace Mail {

struct MailListView {
    static void Open(EnumMailChannelID channelId) { Unbuilt(); }
};

}  // namespace Mail
