/*
 * Runs a board game in which throws move a piece around a ring of cells, and the materials found
 * there are exchanged for rewards or swapped with other players. Replies go through TakeStanding,
 * which sets the material counts and limits, or through OnMoved, which queues what a throw
 * brought. TakeGain hands these gains out one by one. Tasks, rewards, offers and records are lists
 * of their own, each with a signal that tells listeners to redraw. RefreshRedPoint has to run
 * after changes, as it works out all dots from the current state.
 */
#include "activities/games/ghostrichman/ActivityGhostRichman.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/ghostrichman/ActivityGhostRichmanView.h"
#include "app/localization/Lang.h"
#include "city/items/ItemModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"

namespace GhostRichman {

namespace {

// These keys name data that is already stored on devices; under another name the old records would
// no longer be found.
constexpr const char* moveRecordKey = "ActivityGhostRichmanGameView_Record";
constexpr const char* eventStartKey = "ActivityGhostRichmanGameView_Time";

std::string TipsKey(int32_t rewardId) { return Format("ActivityGhostRichmanReward_{0}", rewardId); }

// "c_r": materials that he has just gained.
ItemPresenterInfoList GainedMaterials(const SFSObject& reply) {
    ItemPresenterInfoList materials;
    for (const SFSObject& gain : reply.GetSFSArray("c_r").Objects())
        materials.push_back(Make<ActivityGhostRichmanMaterial>(gain.EnsureGetInt("id"), gain.EnsureGetInt("num")));
    return materials;
}

}  // namespace

ACTIVITY_MAKER(ActivityGhostRichman, ActivityGhostRichmanView)

// ---- materials ----

std::string ActivityGhostRichmanMaterial::GetName(int32_t id) {
    // "Some material", "Crystal", "Potion", "Key", "Horn"
    constexpr const char* names[] = {"jika_49", "jika_34", "jika_35", "jika_33", "jika_32"};
    // The id is the index, so the names must stay in the order of the ids. With five names, ids 0
    // to 4 have one and any other gives an empty text.
    return id >= 0 && id < std::ssize(names) ? Lang::GetString(names[id]) : "";
}

// Id 0 stands for a material that isn't known yet: it gets no colour, the icon for unknown things
// and a text that promises an answer later.
ActivityGhostRichmanMaterial::ActivityGhostRichmanMaterial(int32_t id, int64_t count) {
    constexpr int32_t quality = 6;
    Id = id;
    Category = EnumItemPresenterCategory::ActivityItem;
    mColor = id != 0 ? quality : 0;
    Count.SetValue(count);
    SetName(GetName(id));
    // "You see what it is when you get there.", "Found on the dice board. It can be swapped..."
    SetDesc(Lang::GetString(id == 0 ? "jika_50" : "jika_46"));
    SetIcon(id >= 1 && id <= Kinds ? Format("activity_ghost_richman_{0}", id) : "info_center_no");
}

// ---- the board ----

ActivityGhostRichmanGameModel::ActivityGhostRichmanGameModel() {
    // The materials are created in the order of their ids, starting at 1. Material() relies on
    // this when it finds id 3 at index 2.
    for (int32_t id = 1; id <= ActivityGhostRichmanMaterial::Kinds; ++id)
        MaterialList.push_back(Make<ActivityGhostRichmanMaterial>(id, 0));
}

// Returns null for id 0 and for ids beyond the list, so callers have to check the result.
Ptr<ActivityGhostRichmanMaterial> ActivityGhostRichmanGameModel::Material(int32_t id) const {
    return id >= 1 && id <= std::ssize(MaterialList) ? MaterialList[id - 1] : nullptr;
}

// "r_l": the rewards on the cells after the start. Other replies use this key for other lists.
void ActivityGhostRichmanGameModel::TakeBoard(const SFSObject& panel) {
    if (!panel.ContainsKey("r_l")) return;
    std::vector<SFSObject> cells = panel.GetSFSArray("r_l").Objects();
    // A cell is found by its index in Items, so the order must follow the ids and not the reply:
    // ids 3, 1, 2 become 1, 2, 3.
    SortByKey(cells, [](const SFSObject& cell) { return cell.EnsureGetInt("id"); });
    Items.clear();
    for (const SFSObject& cell : cells) {
        const Ref<ItemPresenterInfo> reward = RewardItemFactory::CreateRewardItem(cell.GetSFSObject("ra"));
        Items.push_back(reward ? reward : Make<ActivityGhostRichmanMaterial>(0, 0));
    }
}

// "c_l": how many materials he has, by their ids.
void ActivityGhostRichmanGameModel::TakeStanding(const SFSObject& reply) {
    // Existing materials are updated and not replaced, because the rewards' Costs point to these
    // objects and read their counts. Ids that aren't known are passed over.
    for (const SFSObject& stock : reply.GetSFSArray("c_l").Objects())
        if (const auto material = Material(stock.EnsureGetInt("id"))) material->Count.SetValue(stock.EnsureGetInt("c"));
    reply.Take("m_s", MaxStep).Take("s_s", MinStep).Take("t_step", TotalStep).Take("dice_c", MoveCount);
    // Laps are worked out by dividing this number, so it must not be negative.
    TotalStep = std::max(TotalStep, 0);
    reply.Take("req_t", SellRange.Used).Take("req_l", SellRange.Most);
    reply.Take("res_t", BuyRange.Used).Take("res_l", BuyRange.Most);
    reply.Take("req_n", GroundingRange.Used).Take("req_m", GroundingRange.Most);
}

// ---- lists ----

void ActivityGhostRichmanSingleTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("type", Type).Take("g", TotalProgress).Take("p", CurProgress).Take("des", Desc);
    // The progress has the last word. 3 of 5 is UnderWay whatever "is_r" says; 5 of 5 is Claimed
    // or Claimable by "is_r".
    Status = data.EnsureGetBool("is_r") ? Claimed : Claimable;
    if (CurProgress < TotalProgress) Status = UnderWay;
    // "Throw", "It takes your piece further around the board."
    RewardInfoList = {Make<VirtualItemInfo>(Lang::GetString("jika_37"), Lang::GetString("jika_38"),
                                            "activity_ghost_richman_throw", data.EnsureGetInt("dice"))};
}

// "jika_41|5" gives "jika_41". Without a '|' find returns npos, and substr then takes the whole
// text.
bool ActivityGhostRichmanSingleTaskModel::IsSwap() const {
    return Desc.substr(0, Desc.find('|')) == "jika_41";  // the key; its values follow
}

void ActivityGhostRichmanSingleRewardModel::ParseFrom(const SFSObject& data) {
    const int32_t limit = data.EnsureGetInt("l_c");
    Id = data.EnsureGetInt("id");
    // A limit of 5 with 2 used leaves 3, and with 7 used it leaves 0, not -2. A limit of 0 gives
    // -1, which means that there is none, so 0 and -1 must not be mixed up.
    Left = limit > 0 ? std::max(limit - data.EnsureGetInt("b_c"), 0) : -1;  // "b_c": how often he has had it
    // The choice is kept on the device and not on the server. A reward that was never touched
    // counts as checked.
    IsChecked = UserDefaultSecured::GetBoolForKeyWithUserId(TipsKey(Id), true);
    Reward = RewardItemFactory::CreateRewardItem(data.GetSFSObject("ra"));
    // The costs refer to the game's own materials, so whether a reward can be paid follows each
    // change of their counts without parsing the list again.
    const ActivityGhostRichmanGameModel& game = GetActivity<ActivityGhostRichman>()->GameModel;
    for (const SFSObject& need : data.GetSFSArray("c_l").Objects())  // the materials that it takes
        Costs.push_back({game.Material(need.EnsureGetInt("id")), need.EnsureGetInt("num")});
}

// Flush writes the choice out at once, so it isn't lost if the app ends soon after.
void ActivityGhostRichmanSingleRewardModel::SaveNeedTips() const {
    UserDefaultSecured::SetBoolForKeyWithUserId(TipsKey(Id), IsChecked);
    UserDefaultSecured::Flush();
}

void ActivityGhostRichmanSingleExchangeModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("uid", PlayerUid).Take("name", PlayerName).Take("is_self", IsSelf);
    PlayerPic = data.EnsureGetUtfStringAsInt("pic_ver", 0);
    // A swap is always one for one, so both sides have a count of 1.
    FromMaterial = Make<ActivityGhostRichmanMaterial>(data.EnsureGetInt("out_id"), 1);
    ToMaterial = Make<ActivityGhostRichmanMaterial>(data.EnsureGetInt("get_id"), 1);
}

void ActivityGhostRichmanSingleRecordModel::ParseFrom(const SFSObject& data) {
    data.Take("type", RecordType).Take("count", Count).Take("id", MaterialId);
    data.Take("name", ExchangeName).Take("c_t", ExchangeTime);
}

std::string ActivityGhostRichmanSingleRecordModel::GetShowDesc() const {
    const std::string material = ActivityGhostRichmanMaterial::GetName(MaterialId), name = AsTyped(ExchangeName);
    // The order of the values belongs to each text: where another player is involved his name
    // comes first, then the count and the material. A type that isn't listed gives an empty line.
    switch (RecordType) {  // the last two pass the name twice, as a text may need it at its end, too
        case 1: return Lang::GetString("jika_16", Count, material);        // "The board brought you {0} x {1}."
        case 2: return Lang::GetString("jika_17", Count, material);        // "You exchanged {0} x {1} for a reward."
        case 3: return Lang::GetString("jika_18", name, Count, material);  // "{0} gave you {1} x {2}."
        case 4: return Lang::GetString("jika_15", Count, material);        // "You offered {0} x {1}."
        case 5: return Lang::GetString("jika_19", Count, material);        // "You took back {0} x {1}."
        case 6: return Lang::GetString("jika_14", name, Count, material, name);  // "You gave {0} {1} x {2}."
        case 7: return Lang::GetString("jika_40", name, Count, material, name);  // "{0} accepted your offer..."
        default: return "";
    }
}

// ---- the event ----

std::string ActivityGhostRichman::GetTipStr() {
    // "Each throw takes your piece a few steps around the board, and..."
    return Lang::GetString("jika_31", GameModel.SellRange.Most, GameModel.BuyRange.Most, GameModel.GroundingRange.Most);
}

void ActivityGhostRichman::OnAddPushCommandHandler() { AddNewsHandler("push.card.monopoly.task.complete"); }

// Without the clearing TakeGain would add a gain twice. With 3 crystals and one more queued, the
// server says 4, and taking the queued one would make it 5.
void ActivityGhostRichman::TakeStanding(const SFSObject& reply) {
    if (reply.ContainsKey("c_l")) mGains.clear();  // the server's counts of materials already include all gains
    GameModel.TakeStanding(reply);
}

// The order matters. TotalStep has to be taken before it is added to the record, and the record
// has to be loaded before that, as loading replaces what is in memory. BoardChanged comes after
// all of them, so listeners see a complete state.
void ActivityGhostRichman::CmdGetPanel() {
    const auto onPanel = [this](const SFSObject& reply) {
        TakeStanding(reply);
        GameModel.TakeBoard(reply);
        LoadMoveRecord();
        AddMoveRecord(GameModel.TotalStep);
        BoardChanged.OnNext();
        RefreshRedPoint();
    };
    Request("card.monopoly.panel").Loading().Send({this, onPanel});
}

void ActivityGhostRichman::CmdJump() {
    Request("card.monopoly.go").Waiting().Send({this, &ActivityGhostRichman::OnMoved});
}

// Rewards are booked at once, and materials when his piece arrives.
void ActivityGhostRichman::OnMoved(const SFSObject& reply) {
    constexpr int32_t cells = ActivityGhostRichmanGameModel::CellCount;
    GameModel.MoveCount.SetValue(reply.EnsureGetInt("dice_c"));
    mGains = GainedMaterials(reply);
    for (const auto& reward : ToolHandleRewards(reply, "ra")) mGains.push_back(reward);
    const int32_t from = GameModel.TotalStep, to = from + std::max(reply.EnsureGetInt("step"), 0);
    GameModel.TotalStep = to;
    // If a lap had 20 cells, a move from 18 to 22 would go from lap 0 to lap 1, and so would one
    // that ends exactly on 20. The record is cleared before the new place is added, so it starts
    // with the first stop of the new lap.
    if (to / cells > from / cells) ClearMoveRecord();  // another lap
    AddMoveRecord(to);
    Moved.OnNext(from, to);
    RefreshRedPoint();
}

// Takes the oldest gain off the queue, or returns null when nothing is left. A material is added
// to the stock here; other rewards are only returned for showing, since OnMoved has booked them.
// The dots are renewed because the new material may make a reward affordable.
Ref<ItemPresenterInfo> ActivityGhostRichman::TakeGain() {
    if (mGains.empty()) return nullptr;
    const Ref<ItemPresenterInfo> gain = mGains.front();
    mGains.erase(mGains.begin());
    if (const auto material = Cast<ActivityGhostRichmanMaterial>(gain))
        if (const auto stock = GameModel.Material(material->Id))
            stock->Count.SetValue(stock->Count.Value() + material->Count.Value());
    RefreshRedPoint();
    return gain;
}

// ---- tasks and rewards ----

void ActivityGhostRichman::CmdGetTaskPanel() {
    Request("card.monopoly.task.list").Loading().Send({this, &ActivityGhostRichman::OnTasks});
}

void ActivityGhostRichman::CmdFinishTask(const ActivityGhostRichmanSingleTaskModel& task) {
    // The throws are set before OnTasks, because the dots that it refreshes depend on their
    // number.
    const auto onClaimed = [this](const SFSObject& reply) {
        TakeStanding(reply);
        reply.Take("dice", GameModel.MoveCount);
        OnTasks(reply);
    };
    Request("card.monopoly.task.receive")
        .PutInt("id", static_cast<int32_t>(task.Number()))
        .Waiting()
        .Send({this, onClaimed});
}

// The dot for tasks reads this list, so it stays off until the tasks have been loaded.
void ActivityGhostRichman::OnTasks(const SFSObject& reply) {
    reply.Take("t_l", Tasks);
    TasksChanged.OnNext();
    RefreshRedPoint();
}

void ActivityGhostRichman::CmdGetRewardPanel() {
    Request("card.monopoly.reward.panel").Loading().Send({this, &ActivityGhostRichman::OnRewards});
}

// The reply is handled like that of the panel, so the list, the counts and the dots are renewed
// together after a claim.
void ActivityGhostRichman::CmdGetReward(int32_t id) {
    Request("card.monopoly.reward.get")
        .PutInt("id", id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityGhostRichman::OnRewards}, EnumRewardAlertType::ShowRewardList));
}

// "r_l" holds the exchangeable rewards here, while in the panel's reply it holds the board. That
// is why TakeStanding leaves the board alone and only CmdGetPanel calls TakeBoard.
void ActivityGhostRichman::OnRewards(const SFSObject& reply) {
    TakeStanding(reply);
    reply.Take("r_l", Rewards);
    std::erase_if(Rewards, [](const auto& reward) { return !reward->Reward; });
    RewardsChanged.OnNext();
    RefreshRedPoint();
}

// ---- swaps ----

void ActivityGhostRichman::CmdSellMaterial(int32_t fromId, int32_t toId) {
    // The counts are taken from the reply and not worked out here, so the stock agrees with the
    // server after an offer.
    const auto onOffered = [this](const SFSObject& reply) {
        TakeStanding(reply);
        ToastOf("jika_offered");
        RefreshRedPoint();
    };
    Request("card.monopoly.request.exchange")
        .PutInt("out_id", fromId)
        .PutInt("get_id", toId)
        .Waiting()
        .Send({this, onOffered});
}

void ActivityGhostRichman::CmdBuyMaterial(const Ref<ActivityGhostRichmanSingleExchangeModel>& offer) {
    // The gains are only shown here; the counts of the stock come from TakeStanding. The accepted
    // offer leaves the list, and when it was the last one the next page is asked for, which does
    // nothing if the list is whole.
    const auto onSwapped = [this, offer](const SFSObject& reply) {
        TakeStanding(reply);
        if (const ItemPresenterInfoList gains = GainedMaterials(reply); !gains.empty())
            UIManager::CreateGetRewardListAlert(gains);
        std::erase(Offers.Models, offer);
        if (Offers.Models.empty()) CmdGetExchangePanel(/*isNew=*/false);  // the next page may have some
        Offers.Changed.OnNext();
        RefreshRedPoint();
    };
    const auto onRefused = [this](const std::string& code) {
        SFSCommand::HanlePopDuplicateMsg(code);
        // Starting from the first page drops offers that are no longer there, perhaps including
        // this one.
        CmdGetExchangePanel(/*isNew=*/true);  // somebody else may have been faster
    };
    Request("card.monopoly.response.exchange")
        .PutUtfString("id", offer->Id)
        .Waiting()
        .OnError({this, onRefused})
        .Send({this, onSwapped});
}

void ActivityGhostRichman::CmdGetExchangePanel(bool isNew) {
    AskPage(Offers, "card.monopoly.exchange.panel", "e_l", isNew);
}

void ActivityGhostRichman::CmdGetRecord(bool isNew) { AskPage(Records, "card.monopoly.record.list", "r_l", isNew); }

// Loads a list page by page. SeqId marks where the next page starts, and 0 asks for the first one,
// without "last_time". A call does nothing while a request is under way, even for a new list, or
// when the list is whole and no new one is wanted. The callbacks refer to the list itself, so it
// has to be a member such as Offers or Records and not a local one.
template <class MODEL>
void ActivityGhostRichman::AskPage(PagedList<MODEL>& list, const char* command, const char* listKey, bool isNew) {
    if (list.IsUnderWay || (list.IsWhole && !isNew)) return;
    if (isNew) {
        list.Models.clear();
        list.SeqId = 0;
        list.IsWhole = false;
    }
    Command request = Request(command).Loading();
    if (list.SeqId != 0) request.PutLong("last_time", list.SeqId);
    list.IsUnderWay = true;
    // A request keeps the start that it asked for. Suppose the first page is asked for twice, with
    // 0 both times. The first reply sets SeqId to 500, and the second no longer matches and is
    // dropped. If there is just one page, SeqId stays 0, and IsWhole keeps the second reply out.
    const auto onPage = [this, &list, listKey, asked = list.SeqId](const SFSObject& reply) {
        // Else this page has come already: he has asked for it twice.
        if (list.SeqId == asked && !list.IsWhole) OnPage(list, listKey, reply);
    };
    // The flag is cleared at the end of the request whatever its result, or a failure would block
    // the list for good.
    request.Finally({this, [&list] { list.IsUnderWay = false; }}).Send({this, onPage});
}

// A page without the start of a next one is the last.
template <class MODEL>
void ActivityGhostRichman::OnPage(PagedList<MODEL>& list, const char* listKey, const SFSObject& reply) {
    TakeStanding(reply);  // pages of offers bring it, too, as somebody may have accepted an offer of his
    // The page is read into a list of its own and then appended, so the earlier pages stay.
    RefList<MODEL> page;
    reply.Take(listKey, page);
    list.Models.insert(list.Models.end(), page.begin(), page.end());
    list.SeqId = reply.EnsureGetLong("last_time");
    list.IsWhole = list.SeqId == 0;
    list.Changed.OnNext();
    RefreshRedPoint();
}

// ---- red dots ----

void ActivityGhostRichman::RefreshRedPoint() {
    TaskTip.SetValue(std::ranges::any_of(Tasks, [](const auto& task) { return task->CanReceive(); }));
    MoveTip.SetValue(GameModel.MoveCount.Value() > 0);
    OneTabTip.SetValue(TaskTip.Value() || MoveTip.Value());
    ThreeTabTip.SetValue(std::ranges::any_of(Rewards, [](const auto& reward) { return reward->IsWorthADot(); }));
    BoolNotify().SetValue(OneTabTip.Value() || ThreeTabTip.Value());
}

// ---- where he has been in this lap; kept on the device, for one run of the event ----

void ActivityGhostRichman::LoadMoveRecord() {
    const auto start = static_cast<int32_t>(Info.StartTime);
    const int32_t knownStart = UserDefaultSecured::GetIntForKeyWithUserId(eventStartKey);
    const bool isAnotherRun = knownStart != 0 && start != 0 && knownStart != start;  // 0: unknown
    if (isAnotherRun) ClearMoveRecord();
    UserDefaultSecured::SetIntForKeyWithUserId(eventStartKey, start);
    // The panel can be asked for several times, so the list in memory is emptied before the stored
    // one is read. Otherwise each place would be there twice.
    MoveRecord.clear();
    const std::string stored = UserDefaultSecured::GetStringForKeyWithUserId(moveRecordKey);
    // Parts that aren't numbers are skipped, so "12||17" gives 12 and 17, and an empty text gives
    // no places.
    for (const std::string_view each : Split(stored, '|'))
        if (const auto totalSteps = ParseNumber<int32_t>(each)) MoveRecord.push_back(*totalSteps);
}

// Each total is kept once, in the order of the visits. The panel adds the current place at each
// load, and the early return then also saves writing to the device. The stored form is that which
// LoadMoveRecord reads, such as "12|17".
void ActivityGhostRichman::AddMoveRecord(int32_t totalSteps) {
    if (std::ranges::count(MoveRecord, totalSteps)) return;
    MoveRecord.push_back(totalSteps);
    UserDefaultSecured::SetStringForKeyWithUserId(moveRecordKey, Join(MoveRecord, "|"));
    UserDefaultSecured::Flush();
}

// Both copies are emptied, as the next load would bring back the old places from the device.
void ActivityGhostRichman::ClearMoveRecord() {
    MoveRecord.clear();
    UserDefaultSecured::SetStringForKeyWithUserId(moveRecordKey, "");
    UserDefaultSecured::Flush();
}

}  // namespace GhostRichman
