#pragma once
// Mails on the game server. A lord keeps his in "mails" of what only the server knows: each as lists show it, with
//
//   "full"         what only a read request brings
//   "ra"           its rewards, as records
//   "translation"  its contents in his language
//
// Of what a channel collects, each entry is a mail of its own here, with the entry in "full"; the client gets one mail with
// all of them.

#include "devserver/DevPlayer.h"
#include "social/mail/MailTypes.h"

namespace DevMails {

// The one way by which marches, alliances and events send a mail: he hears of it at once, if he is there. `full` of a
// battle is its report.
//
//   DevMails::Deliver(lord, Mail::EnumMailType::MAIL_SYSTEM, {{"title", "..."}, {"contents", "..."}, {"ra", AsRecords(rewards)}});
DevValue& Deliver(DevPlayer& lord, Mail::EnumMailType type, const DevValue& mail, const DevValue& full = {});

DevValue* Find(DevPlayer& lord, const std::string& uid);

}  // namespace DevMails
