#pragma once
#include "ui/richtext/Links.h"

namespace Mail {

class MailInfoModel;

// A mail's contents as a rich text shows them.
LinkedText LinkContents(const MailInfoModel& mail);

}  // namespace Mail
