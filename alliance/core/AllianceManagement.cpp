// The second part of AllianceManager (AllianceManager.h): what its officers ask of the server.
#include "alliance/core/AllianceCommon.h"
#include "alliance/war/territory/YuanJunTipView.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildingQueueHandlers.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "config/general/PresentationTables.h"
#include "config/types/ItemIds.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/controllers/SearchDataProvider.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace {

// Swaps the key for that one code and passes the others on unchanged. Both changing a rank and
// handing over the lead report their refusals here.
void ToastRankError(const std::string& code) {
    // Code 138131 has a text of its own, but that is about marches.
    ToastError(code == "138131" ? "cross_kingdom_fight_forbid" : code);
}

// Posts the change both as finished text and as a pattern with its arguments. It asks the server
// nothing, so it belongs after a confirmed change.
void SendSystemMsgOnPlayerRankChanged(bool isUpRank, const std::string& playerName, int32_t newRank) {
    // "I have promoted {0} from rank {1} to rank {2}.", "I have demoted {0} from rank {1} to rank {2}."
    const std::string pattern = isUpRank ? Lang::GetString(115184) : Lang::GetString(115185);
    // The old rank is worked out, not handed in, which holds as long as ranks change by one step:
    // a promotion to 4 is told as from 3 to 4, a demotion to 2 as from 3 to 2.
    const std::string from = std::to_string(isUpRank ? newRank - 1 : newRank + 1), to = std::to_string(newRank);
    Alliances::PostNotice(Format(pattern, playerName, from, to), pattern, {playerName, from, to});
}

RefList<SearchResultPlayer> FoundPlayers(const SFSObject& reply) {
    // Stays empty when the reply has no list.
    RefList<SearchResultPlayer> players;
    reply.Take("list", players);
    return players;
}

// An upgrade is told with the building's kind, a packed building with its uuid.
Ptr<BuildingModel> HelpedBuilding(const std::string& itemId) {
    const BuildingDataProvider& buildings = City();
    // Text that is no number becomes -1. If the number is one of the listed kinds, the highest
    // building of that kind is meant; otherwise the id is looked up as a uuid.
    const auto type = EnumBuildingType(ParseNumber<int32_t>(itemId).value_or(-1));
    return std::ranges::count(EnumValues<EnumBuildingType>(), type) ? buildings.getMaxLvBuildByType(type)
                                                                    : buildings.TryGetModelWithUuid(itemId);
}

std::string HelpedScienceName(std::string itemId, const std::string& queueUuid) {
    const Ptr<QueueInfo> queue = Queues().GetQueue(queueUuid);
    // An id from the caller wins. Only if it is empty is the queue asked what it is working on,
    // provided it is known and has a handler.
    if (itemId.empty() && queue && queue->Handler) itemId = queue->Handler->ProductItemId();
    const auto id = ParseNumber<int32_t>(itemId);
    return id ? Systems().Science()->GetScienceName(*id) : "";
}

}  // namespace

// Requests about the members of an alliance from another server must say so, as they are handled there. Invitations and
// applications don't.
Command AllianceManager::MemberCommand(const char* name) {
    // Comes back unsent, so that callers can add their own parameters and handlers.
    Command command(name);
    if (Me().IsInForeverMigrationAlliance()) command.PutBool("c", true);
    return command;
}

// ---- members ----

void AllianceManager::InvitePlayerToAlliance(const std::string& playerId, const std::string& playerName) {
    // Nothing is posted before the server has replied. Without a name there is only the toast.
    Command("al.invite").PutUtfString("playerId", playerId).Waiting().Send([playerName] {
        const std::string text = Lang::GetString(115182, playerName);  // "I have invited {0} to our alliance."
        if (!playerName.empty()) Alliances::PostNotice(text, Alliances::NoticeOf(text));
        ToastOf(115259);  // "The invitation was sent."
    });
}

void AllianceManager::InviteMoveCity(const std::string& playerId) {
    Command("al.invite.move")
        .PutUtfString("targetUid", playerId)
        .PutUtfString("allianceId", MyAlliance->UId)
        .Waiting()
        .Send([] { ToastOf(115288); });  // "The invitation to move was sent."
}

void AllianceManager::SendRefuseAllianceApplyCommand(const std::string& playerId, const std::string& mailId) {
    mParentSystem.MemberCtrl.AnswerApplication("al.refuseapply", playerId, mailId);
}

void AllianceManager::KickMember(const std::string& playerId, const std::string& playerName,
                                 const std::string& allianceId) {
    // The count is noted when the request is sent. With 30 members, before - 1 is 29: a count
    // still at 30 becomes 29, and one that an update has already made 29 stays there instead of
    // falling to 28.
    auto onKicked = [=, this, before = MyAlliance->CurMember] {
        MyAlliance->CurMember = std::min(MyAlliance->CurMember, before - 1);  // an update may have come first
        // Published after the count is corrected, so that listeners read the new number.
        MessageBroker::Publish(MsgAllianceUpdate());
        mParentSystem.MemberCtrl.RefreshAllianceMemberInfo(allianceId);
        // "I have removed {0} from the alliance."
        Alliances::PostNotice(Lang::GetString(115187, playerName), "115187", {playerName});
    };
    MemberCommand("al.kick").PutUtfString("playerId", playerId).OnError(&ToastError).Waiting().Send({this, onKicked});
}

void AllianceManager::SendChangeMemberRankCmd(const std::string& playerId, int32_t rank, const std::string& allianceId,
                                              bool isUpRank, const std::string& playerName, Callback<> onSuccess) {
    // Runs once the server has agreed. A refusal ends in ToastRankError, with neither a notice nor
    // onSuccess.
    auto onChanged = [=, this] {
        mParentSystem.MemberCtrl.RefreshAllianceMemberInfo(allianceId);
        SendSystemMsgOnPlayerRankChanged(isUpRank, playerName, rank);
        onSuccess();
    };
    MemberCommand("al.setrank")
        .PutUtfString("playerId", playerId)
        .PutInt("rank", rank)
        .OnError(&ToastRankError)
        .Waiting()
        .Send({this, onChanged});
}

// Reports both outcomes to whenDone: true after the handover, false after a refusal, when the
// toast has been shown.
void AllianceManager::SendAllianceLeaderTransCommand(const std::string& playerId, Callback<bool> whenDone) {
    auto onRefused = [whenDone](const std::string& code) {
        ToastRankError(code);
        whenDone(false);
    };
    auto onHandedOver = [this, whenDone](const SFSObject& reply) {
        // Both parts of the reply are optional. If the alliance comes too, UpdateMyAlliance runs
        // last and copies the rank from the record it has just parsed.
        if (SFSValue rank = reply.GetData("oldLeaderRank")) SetMyRank(rank.ToInt());
        if (SFSObject alliance = reply.GetSFSObject("alliance")) UpdateMyAlliance(alliance);
        whenDone(true);
    };
    MemberCommand("al.leader.trans")
        .PutUtfString("playerId", playerId)
        .OnError(onRefused)
        .Waiting()
        .Send({this, onHandedOver});
}

void AllianceManager::ReplaceAllianceLeader() {
    const auto onReplaced = [this](const SFSObject& reply) {
        Me().UpdateGold(reply);
        // The new leader is the player who asked, hence his own Uid.
        MessageBroker::Publish(MsgAllianceLeaderChanged{AllianceLeaderRank, Me().Uid});
        mParentSystem.MemberCtrl.RefreshAllianceMemberInfo(MyAlliance->UId);
    };
    Command("al.leader.replace").Waiting().Send({this, onReplaced});
}

void AllianceManager::SendGiftToMember(const PlayerModel& player, const std::string& content, int32_t giftItem,
                                       int32_t itemCount) {
    // The gift travels as a mail, addressed by the player's name and not by an id.
    const Ptr<MailSystem> mail = Systems().Mail();
    mail->DataController.SendMailGiftSendCommand(player.Name.Value(), ItemIds::GiftWrapping, giftItem, content, "",
                                                 itemCount, [] { ToastOf(101384); });  // "Your gift was sent."
}

void AllianceManager::RequestNoAllianceUser(const std::string& key, int32_t page, OnPlayers callback) {
    Command("al.searchuser")
        .PutUtfString("key", key)
        .PutInt("page", page)
        .PutUtfString("lang", "en")
        .Loading()
        .Send([callback](const SFSObject& reply) { callback(FoundPlayers(reply), reply.EnsureGetLong("total")); });
}

// Uses the same callback type as RequestNoAllianceUser, which wants a total, so a fixed one is
// handed over. It says nothing about how many players were found.
void AllianceManager::RequestWorldSearchUserCommand(const std::string& key, int32_t page, OnPlayers callback) {
    constexpr int64_t assumedTotal = 200;  // this search returns none
    Command("world.search.user")
        .PutUtfString("name", key)
        .PutInt("page", page)
        .Loading()
        .Send([callback](const SFSObject& reply) { callback(FoundPlayers(reply), assumedTotal); });
}

// ---- its face. The record follows with the server's next update ----

void AllianceManager::UpdateAllianceAnnounce(const std::string& announce, Callback<> callback) {
    Command("al.attr").PutUtfString("announce", announce).Waiting().Send([announce, callback](const SFSObject& reply) {
        // The announcement is posted to the alliance only if the reply contains it. The callback
        // runs in both cases.
        if (reply.ContainsKey("announce"))
            // An announcement has no key of its own, so the server gets that of "System".
            Alliances::PostNotice(announce, "101207");
        else
            UIManager::CreateCommonIconToast(Lang::GetString("alliance_announce_examine"));
        callback();
    });
}

std::vector<AllianceFlagModel> AllianceManager::Flags() {
    std::vector<AllianceFlagModel> flags;
    // One flag for each value of the enum, so a new value turns up here by itself.
    for (EnumAllianceFlag type : EnumValues<EnumAllianceFlag>()) flags.push_back({type});
    return flags;
}

std::string AllianceFlagModel::Icon() const {
    // The enum's text is the key to the sprite table. ChangeAllianceFlag sends the sprite name on
    // as the new icon, so an edit in that table reaches further than the display.
    const std::string name = EnumText(Type);
    return std::string(Icon_CnConfig::GetSpriteName(name));
}

int32_t AllianceManager::ChangeFlagGoldCost() { return Alliances::Costs().K3; }

void AllianceManager::ChangeAllianceFlag(const AllianceFlagModel& flag, Callback<> callback) {
    mParentSystem.Setting.ChangeForGold("icon", flag.Icon(), "", callback);
}

// ---- for other features ----

void AllianceManager::RequestReinforceCount(int64_t pointId) {
    if (pointId <= 0) return;
    Command("al.ref.cnt").PutLong("point", pointId).LeadsOn().Send([pointId](const SFSObject& reply) {
        // Without "max" nothing happens, and a "max" of 0 gives the toast. With "forces" 2 and
        // "max" 5 the view opens with these two numbers.
        if (!reply.ContainsKey("max")) return;
        if (reply.EnsureGetInt("max") < 1) return ToastOf(115174);  // "This member has no Embassy to house your..."
        YuanJunTipView::Open(pointId, reply.EnsureGetInt("forces"), reply.EnsureGetInt("max"));
    });
}

// Marks the queue as asked at once, and takes the mark back if the server refuses or doesn't
// reply. An answer that still comes after that sets it again through onAsked.
void AllianceManager::CallHelp(Ptr<QueueInfo> queue) {
    // A late answer: he has asked after all, unless that job is over.
    auto onAsked = [queue, begun = queue->StartTimeMillSeconds] {
        // The queue may have moved on to another job by now, and the start time tells jobs apart:
        // if help was asked for a job begun at 1000 and the queue now says 5000, the answer is
        // dropped, so the new job can still ask.
        if (!queue->IsRunning() || queue->StartTimeMillSeconds != begun) return;
        queue->HasSendHelp = true;
        queue->CheckCanHelp();
    };
    // Empty without a handler. For an upgrade the number of the building's kind takes its place,
    // the form that HelpedBuilding tries first.
    std::string product = queue->Handler ? queue->Handler->ProductItemId() : "";
    if (const auto upgrade = Cast<UpgradeQueueHandler>(queue->Handler))  // allies only know the building's kind
        if (Ptr<BuildingModel> building = upgrade->GetCurrentBuilding())
            product = std::to_string(static_cast<int32_t>(building->Type));
    // Shared by refusal and silence, as he may ask again after either.
    const Callback<> allowAgain{queue.Raw(), [queue] { queue->HasSendHelp = false; }};
    Command("al.callhelp")
        .OnAnswer({queue.Raw(), onAsked})
        .PutUtfString("queueId", queue->Uuid)
        .PutInt("qType", static_cast<int32_t>(queue->Type))
        .PutUtfString("itemId", product)
        .OnRefused(allowAgain)
        .OnNoReply(allowAgain)
        .Send([] { ToastOf(Lang::HelpAsked); });
    // Set without waiting for the reply, and before CheckCanHelp, which has to see the new mark.
    queue->HasSendHelp = true;
    queue->CheckCanHelp();  // a second press doesn't ask again
}

// The queue's type chooses the text and also what itemId means: a building's kind or uuid, an
// army's id or a science's. Types not listed here show nothing.
void AllianceManager::ShowHelpTips(const std::string& helpName, EnumQueueType queueType, const std::string& queueUuid,
                                   const std::string& itemId, int32_t level) {
    if (queueType == EnumQueueType::BUILDING || queueType == EnumQueueType::BUILDING_EXCLUSIVE) {
        // A building that can't be found gives no toast, whereas an army or a science without a
        // name still does, with the name left empty.
        if (Ptr<BuildingModel> building = HelpedBuilding(itemId))
            ToastOf(115094, AsTyped(helpName), level, building->DisplayName());  // "{0} helped you build your level..."
    } else if (queueType == EnumQueueType::WAR_FORT) {
        const Ptr<ArmyModel> army = OwnTroops().GetArmyModelById(itemId);
        ToastOf(115092, AsTyped(helpName), army ? army->GetName() : "");  // "{0} helped you with {1}."
    } else if (queueType == EnumQueueType::HOSPITAL) {
        ToastOf(115093, AsTyped(helpName));  // "{0} helped you heal your troops."
    } else if (queueType == EnumQueueType::SCIENCE) {
        ToastOf(115092, AsTyped(helpName), HelpedScienceName(itemId, queueUuid));  // "{0} helped you with {1}."
    }
}

void AllianceManager::SendKingdomKingChooseCommand(const std::string& uid) {
    const auto onReply = [](const SFSObject& reply) {
        Me().RelinquishEndTime = 0;
        // His own office is taken from the reply, while the kingdom's officers are asked for anew.
        reply.Take("officer", User().Officer);
        Systems().WorldMap()->ThroneController().SendKingdomOfficersCommand();
    };
    Command("kingdom.king.choose").PutUtfString("uid", uid).Waiting().Send({this, onReply});
}
