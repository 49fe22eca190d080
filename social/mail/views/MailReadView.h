#pragma once

#include "engine/core/Unbuilt.h"
#include "social/mail/MailInfoModel.h"

namespace Mail {

struct MailReadView {
    static void Open(const Ref<MailInfoModel>& mail) { Unbuilt(); }
};

}  // namespace Mail
