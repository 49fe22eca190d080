/*
 * Fills the chat's user records from several sources: profiles and search results, alliance
 * members, messages, player models and, for the player himself, the game's live data. The sources
 * differ in how far they count. A message can add or replace values but not empty them, while a
 * player model can also clear the alliance's tag. Both report whether something changed, so that
 * callers can limit their updates to real changes. Records of visitors made up by the game are
 * never saved.
 */
#include "social/chat/users/IMUserInfo.h"

#include "alliance/core/AllianceMemberCtrl.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "config/combat/HeroSkillTables.h"
#include "config/combat/MonsterTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/messages/IMMsgItem.h"

namespace Chat {
namespace {

// Copies values into a record, and remembers whether any of them was new.
struct RecordUpdate {
    bool Changed = false;
    template <class T>
    RecordUpdate& Take(T& own, const T& other) {
        // The comparison must come before the assignment. Changed stays true once it is set, so a
        // chain of calls reports a change in whichever value had one.
        Changed = Changed || own != other;
        own = other;
        return *this;
    }
    template <class T>
    RecordUpdate& TakeKnown(T& own, const T& other) {  // empty texts and numbers up to 0 mean "unknown"
        return other > T() ? Take(own, other) : *this;
    }
};

}  // namespace

// ---- from the server's data ----

Ref<IMUserInfo> IMUserInfo::FromSearchResult(const SFSObject& player) {
    // The caller gets the values of the search even if an older stored record is kept. The new
    // record isn't put into the user manager's cache.
    const Ref<IMUserInfo> user = Make<IMUserInfo>();
    user->UpdatePropertyWithNetDic(player);
    // A stored record stays: it may have more than a search brings, such as the bubble.
    if (!Systems().Chat()->DbProxy.QueryUserById(user->Uid)) user->SaveToDb();
    return user;
}

Ref<IMUserInfo> IMUserInfo::FromAllianceMemberDict(const SFSObject& member) {
    const Ref<IMUserInfo> user = Make<IMUserInfo>();
    user->UpdatePropertyWithAllianceMemberDict(member);
    return user;
}

// Some values have one key in profiles, and another in search results.
void IMUserInfo::UpdatePropertyWithNetDic(const SFSObject& user) {
    // The border wins if both keys are there. With a border of 0 and a frame of 1, HeadFrame keeps
    // its value.
    if (const int32_t border = user.EnsureGetInt("headBorderId"); border > 0)
        HeadFrame = border;
    else if (const int32_t frame = user.EnsureGetInt("headFrame"); frame >= 2)  // 1 names none
        HeadFrame = frame;
    user.Read("uid", Uid).Take("userName", UserName).Take("name", UserName);
    user.Take("headPic", HeadPic).Take("pic", HeadPic);
    // The name is derived from the type, so both change together. A type without a config row
    // leaves the name as it was.
    user.Read("officer", OfficerType);
    if (OfficerType == 0)
        OfficerName.clear();
    else if (const auto office = OfficeConfig::GetDataById(OfficerType))
        OfficerName = Lang::GetString(office->Name);
    user.Take("allianceRank", AllianceRank).Take("allianceId", AllianceId);
    user.Take("asn", Asn).Take("abbr", Asn);
    user.Read("headPicVer", HeadPicVer).Take("picVer", HeadPicVer).Read("mGmod", Gmod).Take("gmFlag", Gmod);
    user.Read("lastUpdateTime", LastUpdateTime);
    user.Read("vipLevel", VipLevel).Take("power", Power).Take("vipEndTime", VipEndTime);
    user.Read("serverId", ServerId).Take("crossFightSrcServerId", CrossFightSrcServerId);
}

void IMUserInfo::UpdatePropertyWithAllianceMemberDict(const SFSObject& member) {
    member.Read("uid", Uid).Read("name", UserName).Read("power", Power).Read("pic", HeadPic);
    member.Read("picVer", HeadPicVer).Read("rank", AllianceRank);
    // The list is that of the player's own alliance, so the id is taken from him.
    AllianceId = Me().AllianceId.Value();
}

bool IMUserInfo::TrySyncPropertyWithMsg(const IMMsgItem& message) {
    // Old messages also arrive when a history is loaded, and must not bring back old names. If the
    // profile is from 1000 and the last new data from 1200, a message of 1100 is ignored and one
    // of 1200 is used.
    if (IsSelf() || message.SendLocalTime < std::max(LastUpdateTime, mLastMessageTime)) return false;
    RecordUpdate update;
    // TakeKnown skips what the message lacks. So a sender who has left his alliance keeps its tag
    // here until other data clear it.
    update.TakeKnown(UserName, message.Name).TakeKnown(Asn, message.Asn).TakeKnown(VipLevel, message.Vip);
    update.TakeKnown(HeadPic, message.HeadPic).TakeKnown(HeadPicVer, message.HeadPicVer);
    update.TakeKnown(OfficerName, message.OfficerName).TakeKnown(OfficerType, message.OfficerType);
    update.TakeKnown(HeadFrame, message.HeadFrame).TakeKnown(ChatBubbleBg, message.ChatBubbleBg);
    if (!update.Changed) return false;
    // Messages lack much, such as the alliance. So the profile that was requested, which may be older, still counts.
    mLastMessageTime = message.SendLocalTime;
    SaveToDb();
    return true;
}

bool IMUserInfo::SyncWithPlayerModel(const PlayerModel& player) {
    // The alliance may not be loaded although the player is in one, hence both checks. Take,
    // unlike TakeKnown, lets the empty text clear an old tag.
    const std::string asn = player.IsInAlliance() && player.Alliance ? player.Alliance->Abbr : "";
    RecordUpdate update;
    update.Take(UserName, player.Name.Value()).Take(VipLevel, player.Vip);
    return update.Take(Asn, asn).Take(HeadPicVer, player.PicVer.Value()).Changed;
}

void IMUserInfo::SaveToDb() const {
    if (const Ptr<ChatSystem> chat = Systems().Chat(); chat && !IsNpc()) chat->DbProxy.SaveUser(*this);
}

// ---- derived values ----

bool IMUserInfo::IsNpcUid(std::string_view uid) {
    constexpr size_t playersLength = 7;
    // Seven or more characters always mean a player. A shorter uid belongs to a visitor if it
    // isn't a number, or if its number has a row in the config: "abc" is a visitor, and "12" is
    // one just if row 12 exists.
    if (uid.size() >= playersLength) return false;
    // On new servers, players can have shorter uids, too. They are numbers that no visitor has.
    const auto number = ParseNumber<int32_t>(uid);
    return !number || Npc_ComingConfig::GetDataById(*number);
}

bool IMUserInfo::IsMyAlliance() const {
    // Without the check for an empty id, two players without an alliance would count as allies.
    return IsSelf() || (!AllianceId.empty() && AllianceId == Me().AllianceId.Value());
}

int32_t IMUserInfo::GetAllianceRank() const {
    // The member list is asked first; the rank in the record serves for those who aren't in it.
    // For the player himself, Refresh keeps the record's rank up to date.
    const auto member = IsSelf() ? nullptr : Systems().Alliance()->MemberCtrl.GetAllianceMemberInfoByUid(Uid);
    return member ? static_cast<int32_t>(member->Rank) : AllianceRank;
}

const char* IMUserInfo::MakeGmodStr() const {
    // A Gmod of 3 gives the moderator's sprite, 11 gives the other one, and 6 gives none.
    const bool isModerator = Gmod >= 2 && Gmod <= 5, isVip = Gmod == 11;
    if (isModerator) return "chat_bm_mod";
    return isVip ? "vip_icon" : "";
}

// ---- the player himself ----

bool CurrentChatUser::IsNoticeBan() const { return TimeHelper::GetWorldTimestampInSec() < NoticeBanTime; }

// Overwrites the values without comparing or saving them. The uid isn't touched: SetPlayerInfo
// sets it before the first call.
void CurrentChatUser::Refresh() {
    const CurrentPlayerModel& me = Me();
    const UserSession& session = User();
    const PersonalDecoProvider& decorations = Systems().Player()->OwnPersonalDecoProvider;
    UserName = me.Name.Value();
    AllianceId = me.AllianceId.Value();
    Asn = me.IsInAlliance() && me.Alliance ? me.Alliance->Abbr : "";
    AllianceRank = static_cast<int32_t>(me.AllianceRank);
    ServerId = session.SelfServerId;
    CrossFightSrcServerId = session.CrossServerSrcServerId;
    HeadPic = me.HeadPic.Value();
    HeadPicVer = me.PicVer.Value();
    VipLevel = me.Vip;
    VipEndTime = me.VipEndTime;
    HeadFrame = decorations.CurrentHeadFrameId.Value();
    ChatBubbleBg = decorations.CurrentChatBubbleId.Value();
    const auto office = OfficeConfig::GetDataById(me.BattleOfficerId.Value());
    OfficerName = office ? Lang::GetString(office->Name) : "";
}

}  // namespace Chat
