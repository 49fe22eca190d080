/*
 * Keeps the mailbox in two indexes over the same mail objects, one by channel and one by uid,
 * which have to change together. Incoming data either update a mail that is already held, or
 * become a new one of the class for their type and are filed in both. Lists are sorted on a copy
 * when they are asked for, so filing needs no order. Two arena channels take their reports from
 * their events instead.
 */
#include "social/mail/MailDataProvider.h"

#include <algorithm>

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/peakbattle/PeakBattleActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "engine/core/Sort.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "social/mail/MailKinds.h"
#include "social/reports/ReportModels.h"

namespace Mail {

namespace {

using enum EnumMailChannelID;

// For these channels FindHeld falls back from the uid to the channel, so a report with a new uid
// updates the mail that is held instead of adding a second one.
constexpr EnumMailChannelID collectingChannels[] = {
    CHANNELID_RESOURCE,        CHANNELID_MONSTER,
    CHANNELID_MONSTERCOME,     CHANNELID_WORLD_BOSS,
    CHANNELID_ALLIANCE_BOSS,   CHANNELID_LARGEMONSTER,
    CHANNELID_CHRISTMAS_THIEF, CHANNELID_WEATHER,
    CHANNELID_NEW_YEAR_WISH,   CHANNELID_NEW_YEAR_WISH_MONSTER,
    CHANNELID_NEW_YEAR_ACTIVE,
};

EnumMailType TypeOf(const SFSObject& data) { return static_cast<EnumMailType>(data.EnsureGetInt("type")); }

// An unread mail from second 100 precedes a read one from second 200; of two with the same status,
// the one from second 200 comes first.
bool ComesBefore(const Ref<MailInfoModel>& a, const Ref<MailInfoModel>& b) {
    return a->Status != b->Status ? a->IsUnread() : a->CreateTime > b->CreateTime;
}

// RefreshMail also sets IsReadContent. ParseFrom leaves it alone, so a later brief doesn't undo
// the mark on a mail whose full contents have come.
void Read(MailInfoModel& mail, const SFSObject& data, bool isReadContent) {
    if (isReadContent)
        mail.RefreshMail(data);
    else
        mail.ParseFrom(data);
}

// What a read request would bring may come with the mail: a battle, or the supplies that were sent.
void ReadEnclosed(MailInfoModel& mail, const SFSObject& data) {
    if (data.ContainsKey("fightContents")) mail.ParseFrom(data.GetSFSObject("fightContents"));
    if (mail.Type != EnumMailType::MAIL_RESOURCE_HELP) return;
    const std::vector<SFSObject> supplies = data.GetSFSArray("collect").Objects();
    if (!supplies.empty()) mail.ParseFrom(supplies.front());
}

// Of the hero's specialisation.
void SetDirection(HeroCardInfo& hero, int32_t direction) {
    if (!hero.Skill) return;
    hero.Skill->CurrentSpecSkillDirection = static_cast<EnumSpecializedSkillDirectiion>(direction);
    hero.Skill->LoadSpecSkill();
}

}  // namespace

// ---- incoming data ----

bool MailDataProvider::ParseFrom(const SFSObject& data, bool isReadContent) {
    if (!data.ContainsKey("mails")) return false;
    // Moderators' mails have no window.
    for (const SFSObject& mail : data.GetSFSArray("mails").Objects())
        if (KindOf(TypeOf(mail)).Channel != CHANNELID_MOD) AddMailToList(mail, isReadContent);
    data.Take("mailCount", MailCount);
    return true;
}

void MailDataProvider::AddMailToList(const SFSObject& data, bool isReadContent) {
    if (!data) return;
    // Live servers may send either; ours sends "u" only where a mail is read (RefreshMails).
    const std::string uid = data.EnsureGetUtfString(data.ContainsKey("uid") ? "uid" : "u");
    if (const Ref<MailInfoModel> held = FindHeld(uid, KindOf(TypeOf(data)).Channel)) {
        // The index has to move before Read overwrites held->Uid, or the old key would be lost. If
        // the mail is held as "a" and the data bring "b", "a" is erased and "b" leads to the same
        // object.
        if (!uid.empty() && uid != held->Uid) {
            mMailsByUid.erase(held->Uid);
            mMailsByUid[uid] = held;
        }
        return Read(*held, data, isReadContent);
    }

    const Ref<MailInfoModel> mail = GenMailInfoModel(data, isReadContent);
    // Precedes the filing below, because its ParseFrom may set ChannelId and Uid, which are the
    // keys there.
    ReadEnclosed(*mail, data);
    mGroupedMails[mail->ChannelId].push_back(mail);
    mMailsByUid[mail->Uid] = mail;
}

// A match by uid wins, and an empty uid skips that lookup. In a channel that doesn't collect, the
// result is then null, and AddMailToList creates a mail.
Ref<MailInfoModel> MailDataProvider::FindHeld(const std::string& uid, EnumMailChannelID channel) const {
    const Ref<MailInfoModel> held = uid.empty() ? nullptr : GetMailByUid(uid);
    return !held && IsSpecMailChannel(channel) ? GetSpecMailByChannelID(channel) : held;
}

Ref<MailInfoModel> MailDataProvider::GenMailInfoModel(const SFSObject& data, bool isReadContent,
                                                      const std::string& sharePlayerUid) {
    if (!data) return nullptr;
    const Ref<MailInfoModel> mail = KindOf(TypeOf(data)).Make();
    // Set before Read, so that it is known while ParseFrom and RefreshContent run.
    if (!sharePlayerUid.empty()) mail->ShareUid = sharePlayerUid;
    Read(*mail, data, isReadContent);
    return mail;
}

void MailDataProvider::ParseSpecMailFrom(const SFSObject& data) {
    const std::vector<SFSObject> entries = data.GetSFSArray("mails").Objects();
    if (entries.empty()) return;
    // The first entry's type decides the channel for the whole batch. The collecting mail has to
    // exist already; without it the entries are dropped.
    const Ref<MailInfoModel> mail = GetSpecMailByChannelID(KindOf(TypeOf(entries.front())).Channel);
    if (!mail) return;
    for (const SFSObject& entry : entries) mail->AddSpecMailToList(entry);
    mail->SortSpecMail();
}

void MailDataProvider::RefreshMails(const SFSArray& mails) {
    // A reply for a mail that has been removed meanwhile finds nothing and doesn't bring it back.
    for (const SFSObject& data : mails.Objects())
        if (const Ref<MailInfoModel> mail = GetMailByUid(data.EnsureGetUtfString("u"))) mail->RefreshMail(data);
}

void MailDataProvider::RemoveMail(const Ref<MailInfoModel>& mail) {
    if (!mail) return;
    mMailsByUid.erase(mail->Uid);
    // Searches every channel, since a later ParseFrom can change ChannelId while the mail stays in
    // the list where it was filed.
    for (auto& [channel, mails] : mGroupedMails) std::erase(mails, mail);
}

void MailDataProvider::Clear() {
    mGroupedMails.clear();
    mMailsByUid.clear();
}

// ---- questions ----

RefList<MailInfoModel> MailDataProvider::GetMailsByChannelID(EnumMailChannelID channelId) const {
    // Arena reports keep the order of their event's list. Without the event, the lookup goes on in
    // the mailbox's own lists.
    if (const Ptr<ArenaReports> reports = ReportsOfArena(channelId)) return reports->ListCompetitionReports;
    const auto found = mGroupedMails.find(channelId);
    // A copy, so sorting leaves the stored order alone, and callers may remove mails while they
    // walk the result.
    RefList<MailInfoModel> mails = found == mGroupedMails.end() ? RefList<MailInfoModel>() : found->second;
    SortBy(mails, ComesBefore);
    return mails;
}

Ptr<ArenaReports> MailDataProvider::ReportsOfArena(EnumMailChannelID channelId) {
    if (channelId == CHANNELID_PEAK_BATTLE)
        if (const auto event = GetActivity<PeakBattle::PeakBattleActivity>()) return event->Reports;
    if (channelId == CHANNELID_LADDER)
        if (const auto event = GetActivity<Ladder::LadderCompetitionActivity>()) return event->Reports;
    return nullptr;
}

Ref<MailInfoModel> MailDataProvider::GetSpecMailByChannelID(EnumMailChannelID channelId) const {
    const RefList<MailInfoModel> mails = GetMailsByChannelID(channelId);
    return mails.empty() ? nullptr : mails.front();
}

bool MailDataProvider::HaveMailsByChannelID(EnumMailChannelID channelId) const {
    return !GetMailsByChannelID(channelId).empty();
}

bool MailDataProvider::IsSpecMailChannel(EnumMailChannelID channelId) {
    return std::ranges::find(collectingChannels, channelId) != std::end(collectingChannels);
}

Ref<MailInfoModel> MailDataProvider::GetMailByUid(const std::string& uid) const {
    const auto found = mMailsByUid.find(uid);
    return found == mMailsByUid.end() ? nullptr : found->second;
}

// ---- heroes ----

Ref<HeroCardInfo> MailDataProvider::CreateHeroCardInfo(const MailHeroModel& hero) {
    // Sid is a number in text form, from which HeroSpec derives the kind, the star and the level.
    // The rank and the direction come in fields of their own.
    const int32_t id = TypeExtension::ToInt(hero.Sid);
    const auto card = Make<HeroCardInfo>(HeroSpec::GetHeroSpecIdByLotteryId(id), EnumHeroDataSource::Others);
    card->SetStar(HeroSpec::GetHeroStarByLongId(id));
    card->SetLevel(HeroSpec::GetHeroLevelByLongId(id));
    card->SetRankLevel(hero.Rank);
    card->SetRankExp(hero.RankExp);
    SetDirection(*card, hero.SType);
    // The position in the list is the slot: the second skill goes to slot 1.
    for (size_t slot = 0; slot < hero.AwakeSkillList.size(); ++slot)
        card->UpdateAwakeSkill(static_cast<int32_t>(slot), hero.AwakeSkillList[slot]);
    return card;
}

Ref<HeroCardInfo> MailDataProvider::CreateHeroCardInfo(const MailDetectHeroModel& hero) {
    // If the report doesn't reveal the kind, the card stands for the unknown hero but still gets
    // the star, level and rank.
    const int32_t kind = hero.ShowSpecid ? hero.SpecId : HeroConst::UNKNOW_HERO_SPEC_ID;
    const auto card = Make<HeroCardInfo>(kind, EnumHeroDataSource::Others);
    card->SetStar(hero.Star);
    card->SetLevel(hero.Level);
    card->SetRankLevel(hero.Rank);
    SetDirection(*card, hero.SType);
    return card;
}

}  // namespace Mail
