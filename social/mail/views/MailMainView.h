#pragma once

#include "engine/core/Unbuilt.h"
#include "social/mail/MailInfoModel.h"

namespace Mail {

struct MailMainView {
    static void Open() { Unbuilt(); }
};

}  // namespace Mail
