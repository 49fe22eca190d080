#include "social/mail/MailDataController.h"

#include <algorithm>

#include "activities/common/ArenaReports.h"
#include "alliance/core/AllianceSystem.h"
#include "app/localization/Lang.h"
#include "app/platform/DeviceExtension.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardInfo.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "social/mail/MailSystem.h"
#include "social/reports/ReportModels.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace Mail {

namespace {

using enum EnumMailType;
using enum EnumMailChannelID;

constexpr int32_t lastLevelWithoutGifts = 5;  // up to this level, he can't collect gifts from the service

int32_t TypeNumber(const Ref<MailInfoModel>& mail) { return static_cast<int32_t>(mail->Type); }

// Says why, if the player's level is too low to collect the reward.
bool IsRefusedByLevel(const MailInfoModel& mail) {
    const bool isGift = mail.Type == ALL_SERVICE || mail.Type == MAIL_SYSUPDATE;
    if (!isGift || !mail.HasReward() || BaseLevel() > lastLevelWithoutGifts) return false;
    ToastOf("E18007");  // "Raise your Command Center to level 6 to..."
    return true;
}

// Says why, if the reward needs a newer version of the game.
bool IsRefusedByVersion(const MailInfoModel& mail) {
    if (mail.RewardStatus != EnumMailRewardStatus::NotGet) return false;
    if (!DeviceExtension::IsGreaterthanAppVersion(mail.Version)) return false;
    ToastOf("E100049");  // "Update the game to receive this reward."
    return true;
}

// `rewards` count his new totals: afterwards they count only what he got.
void SubtractStock(const ItemPresenterInfoList& rewards, std::map<EnumWorldResourceType, int64_t>& stockBefore) {
    for (const Ref<ItemPresenterInfo>& reward : rewards) {
        const auto resource = Cast<RewardResInfo>(reward);
        if (!resource) continue;
        const int64_t total = resource->Count.Value(), before = stockBefore[resource->WorldResourceType];
        if (before < total) resource->Count.SetValue(total - before);
    }
}

// The main screen's bubble announces these fights.
bool IsAnnounced(EnumMailType type) {
    static constexpr EnumMailType announced[] = {MAIL_ATTACK_MONSTER,       MAIL_HEROCOME_BOSS,
                                                 MAIL_NEW_WORLD_BOSS,       MAIL_LARGE_MONSTER_ATTACK,
                                                 MAIL_ALLIANCE_BOSS_ATTACK, MAIL_THIEF};
    return std::ranges::find(announced, type) != std::end(announced);
}

const char* KeyOfMissing(EnumMailType type) {
    switch (type) {
        case MAIL_BATTLE_REPORT: return "115282";  // "This report no longer exists."
        case MAIL_DETECT_REPORT: return "115299";  // "This scout report no longer exists."
        default: return "AB00001";                 // "This mail no longer exists."
    }
}

std::string Joined(const std::vector<std::string>& uids) {
    std::string text;
    for (const std::string& uid : uids) text += (text.empty() ? "" : ",") + uid;
    return text;
}

}  // namespace

// ---- what the server pushes ----

void MailDataController::OnLoaded() {
    SFSClientAgent& agent = Systems().Net()->SFS();
    agent.AddPushCommandHandler("push.mail.delete.uuids", {this, &MailDataController::OnRecieveMailDeleteUuids})
        .AddTo(Disposables());
    agent.AddPushCommandHandler("push.mail", {this, &MailDataController::OnReceieveMail}).AddTo(Disposables());
}

void MailDataController::OnReceieveMail(const SFSObject& pushed) {
    if (!pushed) return;
    SFSObject mail = pushed;
    // Live servers may send the text under this name.
    if (mail.ContainsKey("contentsLocal") && !mail.ContainsKey("contents"))
        mail.PutUtfString("contents", mail.EnsureGetUtfString("contentsLocal"));

    // Some mails bring entries. If the channel has a mail that collects them, they are added to that one.
    MailDataProvider& mails = mParentSystem.DataProvider;
    const EnumMailChannelID channel =
        MailTypeDefines::GetChannelIdByMailType(static_cast<EnumMailType>(mail.EnsureGetInt("type")));
    const SFSArray entries = mail.GetSFSArray(mail.ContainsKey("collect") ? "collect" : "monster");
    const Ref<MailInfoModel> collecting =
        entries && MailDataProvider::IsSpecMailChannel(channel) ? mails.GetSpecMailByChannelID(channel) : nullptr;
    if (collecting)
        AddEntries(collecting, entries.Objects());
    else
        AddMail(mail, channel, entries.Objects());
    MailRefreshObserver.OnNext();
}

void MailDataController::AddMail(const SFSObject& mail, EnumMailChannelID channel,
                                 const std::vector<SFSObject>& entries) {
    MailDataProvider& mails = mParentSystem.DataProvider;
    const std::string uid = mail.EnsureGetUtfString("uid");
    if (!mails.GetMailByUid(uid)) CountNews(channel, entries);
    mails.AddMailToList(mail, /*isReadContent=*/false);
    if (mail.ContainsKey("fightContents")) mails.ReceiveMailUid.SetValue(uid);
}

void MailDataController::AddEntries(const Ref<MailInfoModel>& collecting, std::vector<SFSObject> entries) {
    std::erase_if(entries, [&](const SFSObject& entry) { return !collecting->AddSpecMailToList(entry); });
    if (entries.empty()) return;  // all of them had come before
    CountNews(collecting->ChannelId, entries);
    collecting->SortSpecMail();
    collecting->SetMailUnRead(collecting->UnRead + 1);
    if (IsAnnounced(collecting->Type)) mParentSystem.DataProvider.ReceiveMailChannelID.SetValue(collecting->ChannelId);
}

// Counts one more mail, and books the rewards that its entries bring.
void MailDataController::CountNews(EnumMailChannelID channel, const std::vector<SFSObject>& entries) {
    MailCountModel& count = mParentSystem.DataProvider.MailCount;
    count.ChangeTotalCount(channel, +1);
    count.ChangeUnReadCount(channel, +1);
    RewardController& rewards = Systems().Item()->GetRewardController();
    for (const SFSObject& entry : entries)
        if (entry.ContainsKey("rateReward"))
            rewards.HandleMyRewardSFSAry(entry.GetSFSArray("rateReward"), EnumRewardAlertType::None);
}

// Mails whose full contents are loaded stay: he can still read them.
void MailDataController::OnRecieveMailDeleteUuids(const SFSObject& pushed) {
    bool wasHeld = false;
    for (const std::string& uid : pushed.EnsureGetUtfStringArray("uuids")) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        if (!mail || mail->IsReadContent) continue;
        Forget(mail);
        wasHeld = true;
    }
    if (wasHeld) MailRefreshObserver.OnNext();
}

void MailDataController::Forget(const Ref<MailInfoModel>& mail) {
    MailCountModel& count = mParentSystem.DataProvider.MailCount;
    count.ChangeTotalCount(mail->ChannelId, -1);
    if (mail->IsUnread()) count.ChangeUnReadCount(mail->ChannelId, -1);
    mParentSystem.DataProvider.RemoveMail(mail);
}

// ---- reading ----

bool MailDataController::CheckSendReadCommand(EnumMailChannelID channelId, Callback<> onDone) {
    std::string uids, types;
    for (const Ref<MailInfoModel>& mail : mParentSystem.DataProvider.GetMailsByChannelID(channelId)) {
        if (mail->IsReadContent) continue;
        uids += mail->Uid + "|";
        types += std::to_string(TypeNumber(mail)) + "|";
    }
    if (uids.empty()) return false;
    if (!IsOfArena(channelId)) {
        SendMailReadCommand(uids, types, onDone);
        return true;
    }
    const Ptr<ArenaReports> reports = MailDataProvider::ReportsOfArena(channelId);
    if (reports) reports->SendMailReadCommand(uids, nullptr, onDone);
    return reports != nullptr;
}

void MailDataController::SendMailReadCommand(const std::string& uid, const std::string& type, Callback<> onDone) {
    const auto onReply = [this](const SFSObject& reply) {
        if (reply.ContainsKey("result")) mParentSystem.DataProvider.RefreshMails(reply.GetSFSArray("result"));
    };
    Command("mail.read")
        .PutUtfString("uid", uid)
        .PutUtfString("type", type)
        .Loading()
        .Finally(onDone)
        .Send({this, onReply});
}

void MailDataController::SendMailReadCommand(const std::string& uid, EnumMailType type, Callback<> onDone) {
    // The server wants the type's name here, and its number elsewhere.
    SendMailReadCommand(uid, EnumText(type), onDone);
}

void MailDataController::SendGetMoreMails(EnumMailChannelID channelId, int32_t begin, int32_t num, Callback<> onMails,
                                          Callback<> onEnd) {
    const auto onReply = [this, channelId, onMails](const SFSObject& reply) {
        MailDataProvider& mails = mParentSystem.DataProvider;
        if (MailDataProvider::IsSpecMailChannel(channelId))
            mails.ParseSpecMailFrom(reply);
        else
            mails.ParseFrom(reply, /*isReadContent=*/false);
        onMails();
    };
    Command command("mail.get.batch");
    command.Put("type", static_cast<int32_t>(MailTypeDefines::ConvertChannelIdToServerType(channelId)))
        .PutInt("begin", begin)
        .PutInt("num", num)
        .Finally(onEnd);
    if (begin == 0) command.Loading();  // further ones come while he scrolls
    command.Send({this, onReply});
}

void MailDataController::SendMailReadStatusCommand(const Ref<MailInfoModel>& mail) {
    Command("mail.read.status").PutUtfString("uid", mail->Uid).PutInt("type", TypeNumber(mail)).Send();
}

// Checks both counts, as a channel's first mail has no count of its own.
void MailDataController::SendMailDialogReadCommand(const Ref<MailInfoModel>& mail) {
    MailCountModel& count = mParentSystem.DataProvider.MailCount;
    if (mail->UnRead <= 0 && count.GetUnReadCount(mail->ChannelId) <= 0) return;
    Command("chatMail.read").PutInt("type", TypeNumber(mail)).Send();
    count.SetUnReadCount(mail->ChannelId, 0);
    mail->SetMaildRead();
}

void MailDataController::SendMailTranslateCommand(const Ref<MailInfoModel>& mail) {
    const auto onReply = [this, mail](const SFSObject& reply) {
        const std::string contents = reply.EnsureGetUtfString("contents");
        if (reply.EnsureGetUtfString("uid") != mail->Uid || contents == mail->Contents) return;
        mail->SetContents(contents);
        MailRefreshObserver.OnNext();
    };
    Command("mail.translate").PutUtfString("uid", mail->Uid).Waiting().Send({this, onReply});
}

void MailDataController::ViewOtherPlayerMailReport(const std::string& playerUid, const std::string& reportUid,
                                                   EnumMailType mailType) {
    const auto onReply = [=, this](const SFSObject& reply) { ShowReport(reply, playerUid, reportUid, mailType); };
    Command("mail.read")
        .PutUtfString("uid", reportUid)
        .PutUtfString("type", std::to_string(static_cast<int32_t>(mailType)))
        .Waiting()
        .Send({this, onReply});
}

void MailDataController::ShowReport(const SFSObject& reply, const std::string& playerUid, const std::string& reportUid,
                                    EnumMailType mailType) {
    const std::vector<SFSObject> found = reply.GetSFSArray("result").Objects();
    if (found.empty()) return ToastOf(KeyOfMissing(mailType));
    SFSObject data = found.front();
    data.PutInt("type", static_cast<int32_t>(mailType));
    if (const Ref<MailInfoModel> knownMail = mParentSystem.DataProvider.GetMailByUid(reportUid)) {
        knownMail->RefreshMail(data);
        return mParentSystem.ShowMailReadView(knownMail);
    }
    const Ref<MailInfoModel> mail = MailDataProvider::GenMailInfoModel(data, /*isReadContent=*/true, playerUid);
    if (const auto report = Cast<MailBattleReportInfoModel>(mail); report && mailType == MAIL_BATTLE_REPORT)
        report->CheckMail = true;
    mParentSystem.ShowMailReadView(mail);
}

void MailDataController::SendAllianceFightBulletinDetailCommand(const std::string& uuid) {
    const auto onReply = [this, uuid](const SFSObject& reply) {
        SFSObject data = reply;
        data.PutInt("type", static_cast<int32_t>(MAIL_BATTLE_REPORT));
        data.PutUtfString("uid", uuid);
        const Ref<MailInfoModel> mail = MailDataProvider::GenMailInfoModel(data, /*isReadContent=*/true);
        if (const auto report = Cast<MailBattleReportInfoModel>(mail)) {
            report->CheckMail = true;
            report->ShareUid = report->Side(/*isReaders=*/true).User.Uid;
        }
        mParentSystem.ShowMailReadView(mail);
    };
    Command("al.fight.bulletin.detail").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}

// ---- rewards ----

void MailDataController::SendMailRewardCommand(const Ref<MailInfoModel>& mail) {
    if (!mail || IsRefusedByLevel(*mail)) return;
    const auto onReply = [this, mail](const SFSObject& reply) {
        HandleMyRewardsWithSFSObj(reply);
        mail->SetMailReward();
        MailRefreshObserver.OnNext();
    };
    Command("mail.reward")
        .PutUtfString("uid", mail->Uid)
        .PutInt("type", TypeNumber(mail))
        .Waiting()
        .Send({this, onReply});
}

void MailDataController::HandleMyRewardsWithSFSObj(const SFSObject& reward) {
    RewardController& rewards = Systems().Item()->GetRewardController();
    // "ra": a list of what he got.
    if (reward.ContainsKey("ra"))
        rewards.HandleMyRewardSFSAry(reward.GetSFSArray("ra"), EnumRewardAlertType::FlyAnimation);

    // The other format contains his new totals, but the animation shows what he got.
    using enum EnumWorldResourceType;
    std::map<EnumWorldResourceType, int64_t> stockBefore;
    for (const EnumWorldResourceType type : {Gold, Wood, Food, Stone, Iron})
        stockBefore[type] = Resources().GetCurResourceByType(type);
    const ItemPresenterInfoList got = rewards.HandleMyRewardsWithSFSObj(reward, /*isSum=*/true);
    SubtractStock(got, stockBefore);
    if (!got.empty()) Systems().Item()->FlyRewardItemWithAni(got);
}

void MailDataController::SendMailBatchRewardCommand(const std::vector<std::string>& listMailUids) {
    RefList<MailInfoModel> mails;
    std::string uids;
    for (const std::string& uid : listMailUids) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        if (!mail) continue;
        if (IsRefusedByLevel(*mail) || IsRefusedByVersion(*mail)) return;
        if (!mail->IsUnread() && mail->RewardStatus != EnumMailRewardStatus::NotGet) continue;
        mails.push_back(mail);
        uids += uid + ",";  // the server wants one behind the last, too
    }
    if (mails.empty()) return;

    const auto onReply = [this, mails](const SFSObject& reply) {
        HandleMyRewardsWithSFSObj(reply);
        MarkCollected(mails);
        MailRewardAllObserver.OnNext();
    };
    Command("mail.reward.batch").PutUtfString("uids", uids).Waiting().Send({this, onReply});
}

// Several at once also count as read.
void MailDataController::MarkCollected(const RefList<MailInfoModel>& mails) {
    for (const Ref<MailInfoModel>& mail : mails) {
        if (mail->IsUnread()) mParentSystem.DataProvider.MailCount.ChangeUnReadCount(mail->ChannelId, -1);
        mail->SetMaildRead();
        mail->SetMailReward();
    }
}

// ---- keeping and deleting ----

void MailDataController::SendMailSaveCommand(const Ref<MailInfoModel>& mail) { SendSave(mail, /*save=*/true); }

void MailDataController::SendMailCancelSaveCommand(const Ref<MailInfoModel>& mail) { SendSave(mail, /*save=*/false); }

void MailDataController::SendSave(const Ref<MailInfoModel>& mail, bool save) {
    const auto onReply = [this, mail, save](const SFSObject&) {
        mail->Save = save;
        MailRefreshObserver.OnNext();
        ToastOf(save ? "105575" : "105576");  // "This mail is kept.", "This mail is no longer kept."
    };
    if (MailDataProvider::IsSpecMailChannel(mail->ChannelId)) {
        Command command("chatMail.save");
        command.PutInt("type", TypeNumber(mail)).PutInt("flag", save).Waiting().Send({this, onReply});
    } else {
        Command command(save ? "mail.save" : "mail.cancel.save");
        command.PutInt("type", TypeNumber(mail)).PutUtfString("uid", mail->Uid).Waiting().Send({this, onReply});
    }
}

void MailDataController::SendMailDeleteCommand(const std::string& uids) {
    RefList<MailInfoModel> mails;
    for (const std::string_view uid : Split(uids, ','))
        if (const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(std::string(uid)))
            mails.push_back(mail);
    if (mails.empty()) return;
    const auto onReply = [this, mails](const SFSObject&) {
        for (const Ref<MailInfoModel>& mail : mails)
            if (mParentSystem.DataProvider.GetMailByUid(mail->Uid)) Forget(mail);
        MailDeleteObserver.OnNext();
    };
    Command("mail.delete").PutUtfString("uids", uids).Waiting().Send({this, onReply});
}

void MailDataController::SendMailBatchDeleteCommand(const std::vector<std::string>& listMailUids) {
    std::vector<std::string> deletableUids;
    bool hasSaved = false;
    for (const std::string& uid : listMailUids) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        if (!mail) continue;
        if (mail->Save == 0)
            deletableUids.push_back(uid);
        else
            hasSaved = true;
    }
    if (deletableUids.empty()) {
        if (hasSaved) ToastOf("4100013");  // "Kept mails can't be deleted."
        return;
    }
    const auto onReply = [this, deletableUids](const SFSObject&) {
        ForgetDeleted(deletableUids);
        MailDeleteObserver.OnNext();
    };
    Command("mail.delete.batch").PutUtfString("uids", Joined(deletableUids)).Waiting().Send({this, onReply});
}

// The server keeps those whose rewards wait.
void MailDataController::ForgetDeleted(const std::vector<std::string>& uids) {
    bool hasReward = false;
    for (const std::string& uid : uids) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        if (!mail || mail->Save != 0) continue;
        if (mail->HasReward())
            hasReward = true;
        else
            Forget(mail);
    }
    if (hasReward) ToastOf("105507");  // "Mails whose rewards wait were kept."
}

void MailDataController::SendMailDialogDeleteCommand(const Ref<MailInfoModel>& mail) {
    const auto onReply = [this, mail](const SFSObject&) {
        MailDataProvider& mails = mParentSystem.DataProvider;
        mails.MailCount.SetTotalCount(mail->ChannelId, 0);
        mails.MailCount.SetUnReadCount(mail->ChannelId, 0);
        mails.RemoveMail(mail);
        MailDeleteObserver.OnNext();
    };
    Command("chatMail.delete").PutInt("type", TypeNumber(mail)).Waiting().Send({this, onReply});
}

// ---- invitations and gifts ----

void MailDataController::AcceptInvitation(const Ref<MailAllianceReportInfoModel>& notice) {
    const auto onAccepted = [notice] {
        notice->SetDeal(1);
        UIManager::BackToUIMain();
        Systems().Alliance()->ShowAllianceListIfNoAlliance(/*needGuide=*/false);
    };
    Systems().Alliance()->MemberCtrl.SendAcceptAllianceInviteCommand(notice->Uid, {this, onAccepted});
}

void MailDataController::SendMailGiftSendCommand(const std::string& toName, int32_t consumeItem, int32_t giftItem,
                                                 const std::string& contents, const std::string& uids,
                                                 int32_t giftCount, Callback<> onDone) {
    Command command("mail.gift.send");
    command.PutUtfString("name", toName).PutUtfString("contents", contents);
    command.PutUtfString("consum_item", std::to_string(consumeItem));
    command.PutUtfString("gift_item", std::to_string(giftItem));
    if (!uids.empty()) command.PutUtfString("uids", uids);
    if (giftCount > 0) command.PutInt("gift_count", giftCount);
    const auto onReply = [=](const SFSObject& reply) {
        BagItemMgr& bag = Bag();
        const bool isTold = reply.ContainsKey("remainCount");
        if (isTold) bag.UpdateItemCount(giftItem, reply.EnsureGetInt("remainCount"));
        // He may give away letters of the kind that pays. Then the number is without both.
        if (!isTold || giftItem != consumeItem) bag.ConsumeOneItem(consumeItem);
        onDone();
    };
    command.Waiting().Send({this, onReply});
}

}  // namespace Mail
