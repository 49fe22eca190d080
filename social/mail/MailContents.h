#pragma once
// The texts of mails whose contents are a key with parameters: "138086|Bob|12".

#include "social/mail/MailInfoModel.h"

namespace Mail {

// Fills Contents from ContentsId, some titles with it, and the texts of its row in the list.
void RefreshKeyedContents(MailInfoModel& mail);

}  // namespace Mail
