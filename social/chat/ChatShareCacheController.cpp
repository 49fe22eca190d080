/*
 * Turns a battle or scout report, a vote or the anniversary's report into one ShareReportMessage
 * and passes it to Route, which puts it into the single waiting slot. For the country and the
 * alliance, Route tries to send it at once; for other kinds it stays until a page hands a matching
 * context to TrySendCachedShare. The slot is emptied when the context accepts the share, and
 * overwritten by the next one. ParamsOf and Extras prepare what accompanies the text in the
 * command.
 */
#include "social/chat/ChatShareCacheController.h"

#include "app/localization/Lang.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatParsers.h"
#include "social/reports/ReportModels.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Chat {
namespace {

struct SharedSentence {
    const char* Key;
    std::string Name;  // of the other side
};

// Whatever is neither a win nor a draw gets the sentence for a defeat.
const char* KeyFor(Mail::EnumMailBattleResult result, const ReportSentences& sentences) {
    switch (result) {
        case Mail::EnumMailBattleResult::WIN: return sentences.Won;
        case Mail::EnumMailBattleResult::DRAW: return sentences.Draw;
        default: return sentences.Lost;
    }
}

std::optional<SharedSentence> SentenceOfBattle(const Ref<Mail::MailInfoModel>& mail) {
    const auto report = Cast<Mail::MailBattleReportInfoModel>(mail);
    // The cast gives null for a mail of another class, whatever its Type says; then there is no
    // sentence, and nothing is shared.
    if (!report) return std::nullopt;
    const Mail::MailBattleSide& opponent = report->Side(/*isReaders=*/false);
    return SharedSentence{KeyFor(report->ReportState, report->IsAtk ? attackerSentences : defenderSentences),
                          WorldMapSpec::GetFormattedPlayerNameFlat(opponent.User.Alliance, report->NameOf(opponent))};
}

// Reads MailUserInfo without a check unless the target is an alliance's weapon, so the caller must
// make sure that it is there. A weapon gets a translated word in place of a player's name.
SharedSentence SentenceOfScout(const Mail::MailInfoModel& mail) {
    const bool isWeapon = mail.PointType == static_cast<int32_t>(EnumTileType::AllianceWeapon);
    return {"115297", WorldMapSpec::GetFormattedPlayerNameFlat(  // "I have scouted {0}."
                          mail.Abbr, isWeapon ? Lang::GetString(Lang::SuperWeapon) : mail.MailUserInfo->Name)};
}

SFSObject VoteParam(const std::string& voteId) {
    SFSObject param;
    param.PutUtfString("vote_id", voteId);
    return param;
}

SFSArray ParamsOf(const ShareReportMessage& share) {
    SFSArray params;
    // The anniversary's report has none: its uid is the sender's, which is in every message.
    if (share.Post == POST_TYPE_ANNIVERSARY_REPORT) return params;
    // A vote's id is wrapped in an object, other values go as plain strings: "77" becomes
    // [{"vote_id": "77"}] for a vote, but ["77"] otherwise. Empty strings are left out, except for
    // votes.
    for (const std::string& param : share.MsgArray)
        if (share.Post == POST_TYPE_VOTE)
            params.AddSFSObject(VoteParam(param));
        else if (!param.empty())
            params.AddUtfString(param);
    return params;
}

}  // namespace

// ---- what goes to the server ----

std::string ShareReportMessage::AttachmentId() const {
    // The report's mail comes first, because MsgArray then holds a name and no id. For votes and
    // the anniversary's report, the first entry is the id itself.
    if (!ReportMailUid.empty()) return ReportMailUid;
    return MsgArray.empty() ? "" : MsgArray.front();
}

MsgExtras ShareReportMessage::Extras() const {
    MsgExtras extras;
    extras.MsgArr = ParamsOf(*this);
    // Captures copies of the strings, so the function still works when the share is gone. Empty
    // ones add no key to the command.
    extras.PutMore = [uid = ReportMailUid, sentence = ReportLanguage, items = SwitchItems](Command& command) {
        if (!uid.empty()) command.PutUtfString("reportUid", uid);
        if (!sentence.empty()) command.PutUtfString("reportLang", sentence);
        if (!items.empty()) command.PutUtfString("sw_item", items);
    };
    return extras;
}

// ---- where it goes ----

void ChatShareCacheController::SendShareReport(EnumChannelType channelType, const Ref<Mail::MailInfoModel>& mail) {
    using enum Mail::EnumMailType;
    if (!mail) return;
    const bool isBattle =
        mail->Type == MAIL_BATTLE_REPORT || mail->Type == MAIL_PEAK_BATTLE || mail->Type == MAIL_WORLD_ARENA_BATTLE;
    std::optional<SharedSentence> sentence;
    if (isBattle)
        sentence = SentenceOfBattle(mail);
    else if (mail->Type == MAIL_DETECT_REPORT && mail->MailUserInfo)
        sentence = SentenceOfScout(*mail);
    // Leaves before Route, so a mail that can't be shared doesn't push out a share that still
    // waits.
    if (!sentence) return;
    const Ref<ShareReportMessage> share = Make<ShareReportMessage>();
    share->Post = isBattle ? POST_TYPE_BATTLE_SHARE : POST_TYPE_DETECT_SHARE;
    share->Message = Lang::GetString(sentence->Key, sentence->Name);
    // The key travels beside the finished text, and the name that fills it is in MsgArray.
    share->DialogString = share->ReportLanguage = sentence->Key;
    share->MsgArray = {sentence->Name};
    share->ReportMailUid = mail->Uid;
    share->SwitchItems = mail->SW_Item;
    Route(channelType, share);
}

void ChatShareCacheController::SendShareVote(EnumChannelType channelType, const std::string& text,
                                             const std::string& voteId) {
    const Ref<ShareReportMessage> share = Make<ShareReportMessage>();
    share->Post = POST_TYPE_VOTE;
    share->Message = share->DialogString = text;
    share->MsgArray = {voteId};
    Route(channelType, share);
}

void ChatShareCacheController::SendShareAnniversaryReport(EnumChannelType channelType) {
    const Ref<ShareReportMessage> share = Make<ShareReportMessage>();
    share->Post = POST_TYPE_ANNIVERSARY_REPORT;
    share->Message = share->DialogString = Lang::GetString("anniversary_report_20");  // "Look at my year in the game!"
    // Only AttachmentId makes use of this uid: ParamsOf leaves it out of the parameters for this
    // type.
    share->MsgArray = {Me().Uid};
    Route(channelType, share);
}

// A share for a group waits until he opens one. Until then, no other channel that he opens may get it.
void ChatShareCacheController::Route(EnumChannelType channelType, const Ref<ShareReportMessage>& share) {
    const bool isForAlliance = channelType == EnumChannelType::Alliance;
    // Stored before any attempt, since TrySendCachedShare reads the slot. Sharing with the
    // alliance while he has none empties the slot, so an older share is dropped too.
    mWaitingShare = isForAlliance && !Me().IsInAlliance() ? nullptr : share;
    share->To = channelType;
    // The result is ignored on purpose of the slot: a refused share stays in it, and is tried
    // again when he opens such a channel.
    if (channelType == EnumChannelType::Country) TrySendCachedShare(mParentSystem.Channel.GetWorldChannelContext());
    if (isForAlliance) TrySendCachedShare(mParentSystem.Channel.GetAllianceChannelContext());
}

bool ChatShareCacheController::TrySendCachedShare(const Ref<ChatContext>& context) {
    // This second reference keeps the share alive after the slot is cleared, as its Post is still
    // read below.
    const Ref<ShareReportMessage> share = mWaitingShare;
    // SendShare must stay the last condition, because it does the sending: the others make sure
    // first that there is something to send and that the channel is of the chosen kind.
    if (!context || !share || context->Channel->ChannelType != share->To || !context->SendShare(*share)) return false;
    mWaitingShare = nullptr;
    if (share->Post == POST_TYPE_ANNIVERSARY_REPORT)
        Command("user.scribe.log").PutUtfString("t", "share.anniversary.report").OnError([] {}).Send();
    return true;
}

void ChatShareCacheController::ClearAll() {
    mDraft.clear();
    mWaitingShare = nullptr;
}

}  // namespace Chat
