#pragma once
#include "ui/richtext/Links.h"

namespace Mail {

class MailInfoModel;

// A part of a mail for a label: what players write is no markup.
std::string AsWritten(const MailInfoModel& mail, const std::string& text);
// A mail's contents as a rich text shows them.
LinkedText LinkContents(const MailInfoModel& mail);

}  // namespace Mail
