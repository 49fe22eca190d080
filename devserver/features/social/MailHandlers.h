#pragma once
// Mails on the game server. A lord's mails are in "mails" of his kept data: each in the form of lists, with
//
//   "full"         further data, sent when it comes and when it is read, not with the list
//   "ra"           its rewards, as records
//   "translation"  its contents in his language
//
// In a channel that collects its entries, each entry is a mail of its own here, with the entry in "full"; the client
// gets one mail with all of them.

#include "devserver/DevPlayer.h"
#include "social/mail/MailTypes.h"

namespace DevMails {

// Marches, alliances and events send all mails through this function. He is notified at once, if he is online. For a
// battle, `full` is its report.
//
//   DevMails::Deliver(lord, Mail::EnumMailType::MAIL_SYSTEM,
//                     {{"title", "..."}, {"contents", "..."}, {"ra", AsRecords(rewards)}});
DevValue& Deliver(DevPlayer& lord, Mail::EnumMailType type, const DevValue& mail, const DevValue& full = {});

DevValue* Find(DevPlayer& lord, const std::string& uid);

}  // namespace DevMails
