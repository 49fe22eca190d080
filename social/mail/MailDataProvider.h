#pragma once
// The mailbox: every mail that the client has, by channel. Some channels collect: they show one mail, to which later
// reports are added as entries.

#include <map>

#include "social/mail/MailCountModel.h"
#include "social/mail/MailInfoModel.h"

class ArenaReports;
class HeroCardInfo;

namespace Mail {

struct MailDetectHeroModel;
struct MailHeroModel;

class MailDataProvider {
public:
    MailCountModel MailCount;
    // What has just come, for the main screen's bubble: a battle report, or the mail that got a monster's.
    ReactiveProperty<std::string> ReceiveMailUid;
    ReactiveProperty<EnumMailChannelID> ReceiveMailChannelID;

    bool ParseFrom(const SFSObject& data, bool isReadContent);  // false: it has no mails
    void AddMailToList(const SFSObject& data, bool isReadContent);
    // Creates a mail of the class for its type, without adding it to the mailbox. The sharer's uid may be empty.
    static Ref<MailInfoModel> GenMailInfoModel(const SFSObject& data, bool isReadContent,
                                               const std::string& sharePlayerUid = "");
    void ParseSpecMailFrom(const SFSObject& data);  // more entries of a channel that collects
    void RefreshMails(const SFSArray& mails);       // a read request's reply
    void RemoveMail(const Ref<MailInfoModel>& mail);
    void Clear();  // the counters stay

    // Unread ones first, then the newest.
    RefList<MailInfoModel> GetMailsByChannelID(EnumMailChannelID channelId) const;
    Ref<MailInfoModel> GetSpecMailByChannelID(EnumMailChannelID channelId) const;  // the first of them
    bool HaveMailsByChannelID(EnumMailChannelID channelId) const;
    static bool IsSpecMailChannel(EnumMailChannelID channelId);  // it collects
    Ref<MailInfoModel> GetMailByUid(const std::string& uid) const;
    // None for other channels, without the arena's event, and for the world arena, whose own page keeps its reports.
    static Ptr<ArenaReports> ReportsOfArena(EnumMailChannelID channelId);

    // A hero's card, as a report describes the hero.
    static Ref<HeroCardInfo> CreateHeroCardInfo(const MailHeroModel& hero);
    static Ref<HeroCardInfo> CreateHeroCardInfo(const MailDetectHeroModel& hero);

private:
    // The mail that new data belong to, or none. A channel that collects has one mail, whose uid changes.
    Ref<MailInfoModel> FindHeld(const std::string& uid, EnumMailChannelID channel) const;

    std::map<EnumMailChannelID, RefList<MailInfoModel>> mGroupedMails;
    std::map<std::string, Ref<MailInfoModel>> mMailsByUid;
};

}  // namespace Mail
