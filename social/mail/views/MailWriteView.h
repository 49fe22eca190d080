#pragma once

#include "engine/core/Unbuilt.h"
#include "social/mail/MailInfoModel.h"

namespace Mail {

struct MailWriteView {
    static void Open(int32_t itemId, const std::string& toName, const std::string& uid) { Unbuilt(); }
};

}  // namespace Mail
