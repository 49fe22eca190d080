/*
 * Takes in the alliance's data at the login and from pushes, and hands each part to the controller
 * that keeps it. ParsePushInit goes through the login data once, while AddPushCommandHandler
 * registers the table of push names, whose functions then run as pushes arrive. Both paths share
 * UpdateAlliance and ParseAllianceScience, so research is replaced in the same way whichever
 * brings it. Handlers change the player's alliance record first and publish MsgAllianceUpdate
 * afterwards, so that listeners read the new state. Research and the comment board's block list
 * also have requests of their own here.
 */
#include "alliance/core/AllianceDataHandler.h"

#include "alliance/core/AllianceCommon.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/queues/QueueSystem.h"
#include "config/combat/MonsterTables.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace {
namespace AlliancePushes {

using namespace Alliances;

// Accepts a push with the alliance record, with research, or with both. The steps build on each
// other: the record is parsed first, because the rank and the id below are read from it.
void UpdateAlliance(const SFSObject& data) {
    const SFSObject alliance = data.GetSFSObject("alliance");
    if (alliance) {
        // Not UpdateMyAlliance: an update may lack the stronghold, and the map's pushes know a newer one than the
        // record.
        Mine().ParseFrom(alliance);
        System().AllianceMgr.SetMyRank(Mine().Rank);
        Me().AllianceId.SetValue(Mine().UId);  // another alliance's research is forgotten
    }
    // Must follow the change of the id above, which drops the research of another alliance: a list
    // parsed earlier would be lost with it. It stands outside the condition, so a push with
    // research alone is taken too.
    System().DataHandler.ParseAllianceScience(data);
    // Comes last, so that listeners find the record, the rank and the research already renewed. A
    // push without the record changes the research but sends no message.
    if (alliance) MessageBroker::Publish(MsgAllianceUpdate());
}

void AddHelpRequest(const SFSObject& data) {
    // His own request doesn't raise the count, since he can't help himself. The request still goes
    // to the help controller below, whoever sent it.
    if (data.EnsureGetUtfString("senderId") != Me().Uid && Me().IsInAlliance()) Mine().AddHelpCount();
    System().HelpCtrl.OnReceiveNewHelpRequest(data);
}

void UpdateHelpRequest(const SFSObject& data) {
    // His own request renews his queue. For another member's, only a full one matters: at 4 of 5
    // helps the count stays, at 5 of 5 it falls by one.
    if (data.EnsureGetUtfString("senderId") == Me().Uid) {
        if (const std::string helper = data.EnsureGetUtfString("helpName"); !helper.empty())
            AllianceManager::ShowHelpTips(helper, EnumQueueType(data.EnsureGetInt("type")),
                                          data.EnsureGetUtfString("queueId"), data.EnsureGetUtfString("itemId"),
                                          data.EnsureGetInt("level"));
        // Stands outside the check for a helper's name, so the queue is renewed even when there is
        // no tip to show.
        Queues().OnResponseQueueHelpUpdate(data);
    } else if (data.EnsureGetInt("nowCount") >= data.EnsureGetInt("maxCount")) {
        // Live servers may tell of other members' requests, ours tells each player only of his own. One counts even if
        // he has helped with it already.
        Mine().SubtractHelpCount();
    }
    System().HelpCtrl.OnReceiveHelpUpdate(data);
}

void TakePoints(const SFSObject& data) { data.Read("alliancePoint", Mine().Alliancepoint); }

void UpdateShopItem(const SFSObject& data) {
    // A push that names no alliance, or another one than his present one, is ignored as a whole,
    // the points included.
    if (!data.ContainsKey("allianceId") || data.EnsureGetUtfString("allianceId") != Mine().UId) return;
    Bag().UpdateItemCount(data.EnsureGetInt("goodsId"), data.EnsureGetInt("count"));
    TakePoints(data);
}

void TakeHonor(const SFSObject& data) {
    data.Read("point", Mine().AllianceHonorPoint);
    // The shop is notified after the new points are in the record, so that its listeners can read
    // them.
    System().ShopCtrl.NotifyAllianceShopBuy();
    MessageBroker::Publish(MsgAllianceUpdate());
}

// Up to two ranks change: the old leader takes the rank that the push gives him, the new one takes
// rank 5. Any other member only sees the new leader's name and the member count.
void ChangeLeader(const SFSObject& data) {
    const MsgAllianceLeaderChanged change{data.EnsureGetInt("oldLeaderRank"), data.EnsureGetUtfString("oldLeaderId")};
    if (change.OldLeaderId == Me().Uid) System().AllianceMgr.SetMyRank(change.OldLeaderRank);
    const SFSObject alliance = data.GetSFSObject("alliance");
    // The old leader's own rank is set by now, even without a record. The rest needs the record,
    // and without it no message is published either.
    if (!alliance) return;
    alliance.Take("learderUid", Mine().LearderUid).Take("learderName", Mine().LearderName);
    alliance.Take("curMember", Mine().CurMember);
    // Asks the push rather than the stored record, so only a leader named in this very push raises
    // his rank.
    if (alliance.EnsureGetUtfString("learderUid") == Me().Uid) System().AllianceMgr.SetMyRank(AllianceLeaderRank);
    MessageBroker::Publish(MsgAllianceUpdate());
    MessageBroker::Publish(change);
}

void TakeNoticeRanks(const SFSObject& data) {
    if (SFSValue ranks = data.GetData("sa")) System().Setting.OnReceiveNoticeAuthorityChanged(ranks.Elements());
}

void TakeRallyPoint(const SFSObject& data) {
    // A push with only one of the two points is ignored rather than read with a made-up second
    // one.
    if (data.ContainsKey("leaderPoint") && data.ContainsKey("rallyPoint"))
        System().World.HandleRallyPointPush(data.EnsureGetLong("leaderPoint"), data.EnsureGetLong("rallyPoint"));
}

void TakeRights(const SFSObject& data) {
    const SFSValue rights = data.GetData("a");
    // Without the list his rights stay as they are. An empty list is passed on like any other.
    if (!rights) return;
    System().Authority.UpdateMyAuthoritiesFromNet(rights.Elements());
    MessageBroker::Publish(MsgAllianceUpdate());  // open pages have buttons that only some ranks see
}

void LeaveRemoved(const SFSObject&) {
    // Checks for open alliance views when it runs, not when the alert appears, because the player
    // may have moved on to other pages in between.
    auto leaveItsViews = [] {
        if (AllianceSystem::IsAllianceInfoViewOpen()) UIManager::BackToUIMain();
    };
    // "You are no longer a member of the alliance."
    UIManager::CreateCustomConfirmAlert(Lang::GetString(115098), leaveItsViews)->SetClickBGClose(false);
    System().AllianceMgr.ClearMyAlliance();
}

void TakeApplicationCount(const SFSObject& data) { data.Take("num", Mine().ApplyCount); }

void TakeRank(const SFSObject& data) {
    if (SFSValue rank = data.GetData("rank")) System().AllianceMgr.SetMyRank(rank.ToInt());
}

// "{0} has defeated the {1} and won {2}.": the server names the monster by its id.
void NameMonster(std::vector<std::string>& values) {
    // Needs all three values, as the rebuilt list below reads the first and third as well. From
    // "Ann", "1203", "500 wood" it replaces only "1203", by the monster's name; if the table has
    // no such id, the values stay as they came.
    if (values.size() < 3) return;
    const auto monster = Field_Monster_FancyConfig::GetDataById(NumberOrZero(values[1]));
    if (monster) values = {values[0], Lang::GetString(monster->Name), values[2]};
}

void ShowCommonTip(const SFSObject& data) {
    const std::string key = data.EnsureGetUtfString("msgId");
    std::string text = Lang::Find(key);
    // A text the client lacks comes back empty or as its own key, and neither is fit to show.
    if (text.empty() || text == key) return;
    constexpr size_t maxValues = 5;
    std::vector<std::string> values;
    data.Take("para", values);
    // Comes before NameMonster, so that only what the server sent is treated this way and not the
    // monster's name from the language files.
    for (std::string& value : values) value = AsTyped(value);
    if (key == "161121") NameMonster(values);
    // Format below is given five values in any case, so shorter lists are filled up with empty
    // strings: with two values, {2} to {4} become empty. With no values, or more than five, the
    // text is shown unformatted.
    if (!values.empty() && values.size() <= maxValues) {
        values.resize(maxValues);
        text = Format(text, values[0], values[1], values[2], values[3], values[4]);
    }
    UIManager::CreateToast(text);
}

// Live servers may send al.shop.update, al.point.push, al.msg.settings and push.common.tips.
// clang-format off
constexpr std::pair<const char*, void (*)(const SFSObject&)> handlers[] = {
    {"push.al.update", UpdateAlliance},
    {"push.territory.effect", [](const SFSObject& data) { System().TerritoryDataProvider.UpdateEffect(data); }},
    {"push.al.help.new", AddHelpRequest},
    {"push.al.help.update", UpdateHelpRequest},
    {"push.attack.alliance.boss.times", [](const SFSObject& data) { System().BossCtrl.ReceiveAttackAllianceBossTimes(data); }},
    {"push.rts.war.game.request", [](const SFSObject& data) { System().HelpCtrl.OnReceiveAssistsHelpRequest(data); }},
    {"al.shop.update", UpdateShopItem},
    {"al.point.push", TakePoints},
    {"push.update.honor", TakeHonor},
    {"push.al.leader.trans", ChangeLeader},
    {"al.msg.settings", TakeNoticeRanks},
    {"push.rally.point", TakeRallyPoint},
    {"user.alliance.permission.push", TakeRights},
    {"push.al.join", [](const SFSObject& data) { System().AllianceMgr.OnApplyApproved(data); }},
    {"push.al.leave", LeaveRemoved},
    {"push.alliance.apply", TakeApplicationCount},
    {"push.alliance.apply.handle", TakeApplicationCount},
    {"push.alliance.treasure.help", [](const SFSObject& data) { System().TreasureChestCtrl.HandlerOthersTransportRequest(data); }},
    {"push.al.event", [](const SFSObject& data) { System().Events.HandleNewAllianceEvent(data); }},
    {"player.rank", TakeRank},
    {"push.common.tips", ShowCommonTip},
};
// clang-format on

}  // namespace AlliancePushes
}  // namespace

void AllianceShieldInfo::ParseFrom(const SFSObject& data) {
    data.Take("allianceid", Allianceid).Take("uid", Uid).Take("icon", Icon).Take("name", Name).Take("pic", Pic);
    data.Take("type", Type).Take("abbr", Abbr).Take("uuid", Uuid).Take("picVer", PicVer);
}

// The record has to come first, since the later steps work on the player's present alliance. A
// part that is missing from the login data leaves its controller untouched, and the result depends
// on the record alone.
bool AllianceDataHandler::ParsePushInit(const SFSObject& param) {
    const SFSObject alliance = param.GetSFSObject("alliance");
    if (alliance) mParentSystem.AllianceMgr.UpdateMyAlliance(alliance);
    mParentSystem.AllianceGiftController.UpdatePresentCount(param);
    // Parses the alliance once more, and tells its views.
    if (param.ContainsKey("alliance_science")) AlliancePushes::UpdateAlliance(param);
    if (SFSValue rights = param.GetData("al_permission"))
        mParentSystem.Authority.UpdateMyAuthoritiesFromNet(rights.Elements());
    if (SFSArray chests = param.GetSFSArray("alliance_treasure_help"))
        mParentSystem.TreasureChestCtrl.InitHelpTreasureBoxListByPushInit(chests);
    // Stands last because the announcement's line is written from the alliance record, which has
    // to be filled by then.
    mParentSystem.Events.MakeAnnounceInfoAfterInit();
    return bool(alliance);
}

// Live servers may send it. Ours doesn't: there he gets gifts in a new alliance at once, and no page tells of a wait.
void AllianceDataHandler::ReceiveAllianceRewardRecord(const SFSObject& data) {
    const SFSObject record = data.GetSFSObject("alliance_reward_record");
    if (!record) return;
    // Both values are divided by 1000 to fill fields kept in seconds. The division is whole, so
    // 7200500 becomes 7200.
    mParentSystem.AllianceGiftController.RewardIntervalTimeSeconds = record.EnsureGetLong("rival") / 1000;
    mParentSystem.AllianceGiftController.LastGetRewardTimeSeconds = record.EnsureGetLong("alrt") / 1000;
}

void AllianceDataHandler::AddPushCommandHandler() {
    // Each registration is tied to this controller's disposables, so the handlers end with it.
    for (const auto& [name, handler] : AlliancePushes::handlers)
        Systems().Net()->SFS().AddPushCommandHandler(name, handler).AddTo(Disposables());
}

// ---- science ----

void AllianceDataHandler::ParseAllianceScience(const SFSObject& param) {
    // The three numbers are taken even when no research list comes along, so a reply may renew
    // them alone.
    AllianceScienceDataProvider& science = mParentSystem.ScienceDataProvider;
    param.Take("asw_now_num", science.AllSuperWeaponNowNum).Take("asw_max_num", science.AllSuperWeaponMaxNum);
    param.Take("recharge_limit", science.AllianceWeaponChargeLimit);
    // A missing list means no news and keeps the known research, while an empty one clears it.
    if (!param.ContainsKey("alliance_science")) return;
    RefList<AllianceScienceModel> models;
    param.Take("alliance_science", models);
    // The list replaces the old one instead of being merged into it, so research that the server
    // no longer names disappears. Clearing waits until the new models are parsed.
    science.ClearAllianceScience();
    for (const Ref<AllianceScienceModel>& model : models) science.AddAllianceScienceModel(model);
}

void AllianceDataHandler::SendResearchNewAllianceScience(int32_t scienceId) {
    const std::string id = std::to_string(scienceId);
    Command("research.new.alliance.science")
        .PutUtfString("item_id", id)
        .Waiting()
        .Send({this, &AllianceDataHandler::OnResearched});
}

// Renews the research before anyone is told of it, so that the model looked up at the end is the
// new one and not one that was just cleared away.
void AllianceDataHandler::OnResearched(const SFSObject& reply) {
    ParseAllianceScience(reply);
    reply.Take("supplies", Alliances::Mine().Suppily).Take("parts", Alliances::Mine().ScienceParts);
    MessageBroker::Publish(MsgAllianceUpdate());
    const auto id = ParseNumber<int32_t>(reply.EnsureGetUtfString("itemId"));
    // An id that is present but no number ends it here. With no id in the reply, the listeners are
    // still notified, with a null model.
    if (!id && reply.ContainsKey("itemId")) return;
    AllianceScienceDataProvider& science = mParentSystem.ScienceDataProvider;
    science.NotifyScienceModelChanged(id ? science.GetAllianceScienceModelByID(*id) : nullptr);
}

// ---- the comment board's block list ----

void AllianceDataHandler::SendAllianceCommentShieldList(Callback<SFSObject> onDone) {
    Command("al.comment.shield.list").Loading().Send(onDone);
}

void AllianceDataHandler::SendAllianceCommentShieldRemove(const std::string& uuid) {
    // Copies the uuid, because the caller's string may be gone when the reply arrives. The
    // observer is told only then, so an entry stays in the views until the server has answered.
    const auto onReply = [this, uuid] { AllianceCommentShieldRemoveObserver.OnNext(uuid); };
    Command("al.comment.shield.remove").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}
