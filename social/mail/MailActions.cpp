// What he does with mails: he collects their rewards, keeps and deletes them, and sends gifts.

#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/DeviceExtension.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardInfo.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "social/reports/ReportModels.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace Mail {

namespace {

using enum EnumMailType;

// Checked against the base's level by the test below: at level 5 he is refused, at level 6 he
// passes.
constexpr int32_t lastLevelWithoutGifts = 5;  // up to this level, he can't collect gifts from the service

// Says why, if the player's level is too low to collect the reward.
bool IsRefusedByLevel(const MailInfoModel& mail) {
    const bool isGift = mail.Type == ALL_SERVICE || mail.Type == MAIL_SYSUPDATE;
    // Mails of other types and gift mails without a reward pass at any level, so no message
    // appears for them.
    if (!isGift || !mail.HasReward() || BaseLevel() > lastLevelWithoutGifts) return false;
    ToastOf("E18007");  // "Upgrade your Command Centre to level 6..."
    return true;
}

// Says why, if the reward needs a newer version of the game.
bool IsRefusedByVersion(const MailInfoModel& mail) {
    // Only a reward that still waits can be refused here. A mail whose reward was collected
    // doesn't stop a batch, whatever version it names.
    if (mail.RewardStatus != EnumMailRewardStatus::NotGet) return false;
    if (!DeviceExtension::IsGreaterthanAppVersion(mail.Version)) return false;
    ToastOf("E100049");  // "Update the game to claim this reward."
    return true;
}

// `rewards` count his new totals: afterwards they count only what he got.
void SubtractStock(const ItemPresenterInfoList& rewards, std::map<EnumWorldResourceType, int64_t>& stockBefore) {
    // Works in place on the shared reward objects. With 500 wood before and a new total of 800,
    // the count becomes 300. A resource that wasn't recorded gets an entry of 0 from the map, so
    // its count stays as it came, and so does a count that isn't above the stock. Rewards that
    // aren't resources are passed over.
    for (const Ref<ItemPresenterInfo>& reward : rewards) {
        const auto resource = Cast<RewardResInfo>(reward);
        if (!resource) continue;
        const int64_t total = resource->Count.Value(), before = stockBefore[resource->WorldResourceType];
        if (before < total) resource->Count.SetValue(total - before);
    }
}

}  // namespace

// ---- rewards ----

void MailDataController::SendMailRewardCommand(const Ref<MailInfoModel>& mail) {
    if (!mail || IsRefusedByLevel(*mail)) return;
    // The rewards are booked first, then the mail is marked, and only then are the observers told,
    // so that they find the mail already collected. Until the reply arrives, the mail stays as it
    // was.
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

// Shared by the replies for one mail and for several. Both formats are tried one after the other,
// so a reply may use either.
void MailDataController::HandleMyRewardsWithSFSObj(const SFSObject& reward) {
    RewardController& rewards = Systems().Item()->GetRewardController();
    // "ra": a list of what he got.
    if (reward.ContainsKey("ra"))
        rewards.HandleMyRewardSFSAry(reward.GetSFSArray("ra"), EnumRewardAlertType::FlyAnimation);

    // The other format contains his new totals, but the animation shows what he got.
    using enum EnumWorldResourceType;
    // Has to be filled before the totals of the reply are handled: afterwards the old amounts
    // could no longer be told from the new ones.
    std::map<EnumWorldResourceType, int64_t> stockBefore;
    for (const EnumWorldResourceType type : {Gold, Wood, Food, Stone, Iron})
        stockBefore[type] = Resources().GetCurResourceByType(type);
    const ItemPresenterInfoList got = rewards.HandleMyRewardsWithSFSObj(reward, /*isSum=*/true);
    SubtractStock(got, stockBefore);
    // `got` is empty if the reply brought no totals; then there is nothing to animate.
    if (!got.empty()) Systems().Item()->FlyRewardItemWithAni(got);
}

// Goes through the uids once to choose the mails, then sends a single request for all of them.
// Uids that the provider doesn't know are skipped.
void MailDataController::SendMailBatchRewardCommand(const std::vector<std::string>& listMailUids) {
    RefList<MailInfoModel> mails;
    std::string uids;
    for (const std::string& uid : listMailUids) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        if (!mail) continue;
        // One refused mail ends the whole batch: nothing is sent, not even for mails that were
        // accepted earlier in the loop. He sees one message, not one for each mail.
        if (IsRefusedByLevel(*mail) || IsRefusedByVersion(*mail)) return;
        // Leaves out mails that are read and have nothing to collect. An unread mail goes along
        // even without a waiting reward, because the reply also marks it as read.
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
        // The unread count has to drop before the mail is marked as read, since IsUnread() decides
        // whether it drops at all. A mail that was read while the request was under way isn't
        // subtracted a second time.
        if (mail->IsUnread()) mParentSystem.DataProvider.MailCount.ChangeUnReadCount(mail->ChannelId, -1);
        mail->SetMaildRead();
        mail->SetMailReward();
    }
}

// ---- keeping and deleting ----

void MailDataController::SendMailSaveCommand(const Ref<MailInfoModel>& mail) { SendSave(mail, /*save=*/true); }

void MailDataController::SendMailCancelSaveCommand(const Ref<MailInfoModel>& mail) { SendSave(mail, /*save=*/false); }

void MailDataController::SendSave(const Ref<MailInfoModel>& mail, bool save) {
    // The flag changes only with the reply, so the mail doesn't show a state that the server
    // hasn't confirmed.
    const auto onReply = [this, mail, save](const SFSObject&) {
        mail->Save = save;
        MailRefreshObserver.OnNext();
        ToastOf(save ? "105575" : "105576");  // "This mail is kept.", "This mail is no longer kept."
    };
    // These channels use one request for both directions, with a flag of 1 or 0, and send only the
    // type. Other mails have a request for each direction and are named by their uid as well.
    if (MailDataProvider::IsSpecMailChannel(mail->ChannelId)) {
        Command command("chatMail.save");
        command.PutInt("type", TypeNumber(mail)).PutInt("flag", save).Waiting().Send({this, onReply});
    } else {
        Command command(save ? "mail.save" : "mail.cancel.save");
        command.PutInt("type", TypeNumber(mail)).PutUtfString("uid", mail->Uid).Waiting().Send({this, onReply});
    }
}

// Prepares a deletion for its three callers, which add their own parameters and send it. The uids
// are noted as one string until the server responds; ForgetInDeletion works on those that are
// still noted.
Command MailDataController::Deletion(const char* request, const std::string& uids) {
    mInDeletion.insert(uids);
    const auto onState = [this, uids](EnumCommandState state) {
        // Other states leave the entry in place. It is erased by the same string that was
        // inserted, so a batch is noted and cleared as a whole.
        if (state == EnumCommandState::Response) mInDeletion.erase(uids);
    };
    Command command(request);
    command.Waiting().OnState({this, onState});
    return command;
}

// The server keeps those whose rewards wait.
void MailDataController::ForgetInDeletion() {
    // The set is emptied as it is read. An entry may hold several uids: "a,b" and "c" are joined
    // to "a,b,c" and then split into three.
    const std::string uids = Join(std::exchange(mInDeletion, {}), ",");
    for (const std::string_view uid : Split(uids, ',')) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(std::string(uid));
        if (mail && !mail->HasReward()) mParentSystem.DataProvider.RemoveMail(mail);
    }
}

// Takes one uid or several with commas between them. Nothing is sent if none of them is known.
void MailDataController::SendMailDeleteCommand(const std::string& uids) {
    RefList<MailInfoModel> mails;
    for (const std::string_view uid : Split(uids, ','))
        if (const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(std::string(uid)))
            mails.push_back(mail);
    if (mails.empty()) return;
    const auto onReply = [this, mails](const SFSObject&) {
        for (const Ref<MailInfoModel>& mail : mails)  // a login may have read it anew meanwhile
            if (const Ref<MailInfoModel> held = mParentSystem.DataProvider.GetMailByUid(mail->Uid)) Forget(held);
        MailDeleteObserver.OnNext();
    };
    Deletion("mail.delete", uids).PutUtfString("uids", uids).Send({this, onReply});
}

void MailDataController::SendMailBatchDeleteCommand(const std::vector<std::string>& listMailUids) {
    std::vector<std::string> deletableUids;
    bool hasSaved = false;
    for (const std::string& uid : listMailUids) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        if (!mail) continue;
        // Kept mails never get into the request. With one kept and one other mail, the other is
        // deleted and no message mentions the kept one; the message below appears only if nothing
        // is left to delete.
        if (mail->Save == 0)
            deletableUids.push_back(uid);
        else
            hasSaved = true;
    }
    if (deletableUids.empty()) {
        if (hasSaved) ToastOf("4100013");  // "Kept mails can't be deleted."
        return;
    }
    // Captures the uids, not the mails, so that ForgetDeleted looks at the state the mails have
    // when the reply comes.
    const auto onReply = [this, deletableUids](const SFSObject&) {
        ForgetDeleted(deletableUids);
        MailDeleteObserver.OnNext();
    };
    const std::string uids = Join(deletableUids, ",");
    Deletion("mail.delete.batch", uids).PutUtfString("uids", uids).Send({this, onReply});
}

// The server keeps those whose rewards wait.
void MailDataController::ForgetDeleted(const std::vector<std::string>& uids) {
    bool hasReward = false;
    for (const std::string& uid : uids) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        // A mail that has gone meanwhile is skipped, and one that he has kept since the request
        // stays in the list.
        if (!mail || mail->Save != 0) continue;
        if (mail->HasReward())
            hasReward = true;
        else
            Forget(mail);
    }
    if (hasReward) ToastOf("105507");  // "Mails whose rewards wait were kept."
}

// Deletes a whole channel, not a single mail: the request names only the type. The uid serves just
// to note the deletion.
void MailDataController::SendMailDialogDeleteCommand(const Ref<MailInfoModel>& mail) {
    const auto onReply = [this, mail](const SFSObject&) {
        MailDataProvider& mails = mParentSystem.DataProvider;
        // Both counts of the channel go to zero, and the mail that stands for the channel is
        // looked up anew, as the captured one may have been replaced.
        mails.MailCount.SetTotalCount(mail->ChannelId, 0);
        mails.MailCount.SetUnReadCount(mail->ChannelId, 0);
        mails.RemoveMail(mails.GetSpecMailByChannelID(mail->ChannelId));
        MailDeleteObserver.OnNext();
    };
    Deletion("chatMail.delete", mail->Uid).PutInt("type", TypeNumber(mail)).Send({this, onReply});
}

// ---- invitations and gifts ----

void MailDataController::AcceptInvitation(const Ref<MailAllianceReportInfoModel>& notice) {
    const auto showAlliance = [] {
        UIManager::BackToUIMain();
        Systems().Alliance()->ShowAllianceListIfNoAlliance(/*needGuide=*/false);
    };
    // The member controller gets two callbacks: one marks the notice as dealt with, the other
    // returns to the main screen and opens the list of alliances.
    Systems().Alliance()->MemberCtrl.SendAcceptAllianceInviteCommand(
        notice->Uid, {this, [notice] { notice->SetDeal(1); }}, {this, showAlliance});
}

void MailDataController::SendMailGiftSendCommand(const std::string& toName, int32_t consumeItem, int32_t giftItem,
                                                 const std::string& contents, const std::string& uids,
                                                 int32_t giftCount, Callback<> onDone) {
    Command command("mail.gift.send");
    command.PutUtfString("name", toName).PutUtfString("contents", contents);
    command.PutUtfString("consum_item", std::to_string(consumeItem));
    command.PutUtfString("gift_item", std::to_string(giftItem));
    // The two optional fields are left out, not sent empty: the uids if there are none, the count
    // if it is 0 or less.
    if (!uids.empty()) command.PutUtfString("uids", uids);
    if (giftCount > 0) command.PutInt("gift_count", giftCount);
    // Captures copies, because the reply arrives after this method has returned and its reference
    // parameters may be gone.
    const auto onReply = [=](const SFSObject& reply) {
        BagItemMgr& bag = Bag();
        // If he has 5 letters, gives one away and pays with another, the reply says 3 and that is
        // final; consuming one more would leave 2. If the two items differ, the number covers only
        // the gift, and the paying item is taken off separately.
        const bool isTold = reply.ContainsKey("remainCount");
        if (isTold) bag.UpdateItemCount(giftItem, reply.EnsureGetInt("remainCount"));
        // He may give away letters of the kind that pays. Then the number is without both.
        if (!isTold || giftItem != consumeItem) bag.ConsumeOneItem(consumeItem);
        // Comes last, so that the caller finds the new counts in the bag.
        onDone();
    };
    command.Waiting().Send({this, onReply});
}

}  // namespace Mail
