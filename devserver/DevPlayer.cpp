#include "devserver/DevPlayer.h"

#include <algorithm>
#include <cmath>

#include "app/specs/RewardSpec.h"
#include "city/queues/QueueModel.h"
#include "config/types/BuildingType.h"
#include "devserver/DevServer.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"

namespace {

using enum EnumRewardType;

// Where the login's data has an amount. All other amounts are only kept by the server.
struct PursePlace {
    EnumRewardType type;
    const char *object, *key;
};
constexpr PursePlace pursePlaces[] = {
    {R_WOOD, "resource", "wood"},
    {R_STONE, "resource", "stone"},
    {R_IRON, "resource", "iron"},
    {R_FOOD, "resource", "food"},
    {R_SILVER, "resource", "silver"},
    {R_CHIP, "resource", "chip"},
    {R_COCOIN, "resource", "cocoin"},
    {R_Glory, "resource", "glory"},
    {R_PromotionReel, "resource", "scroll"},
    {R_ArmyCrystal, "resource", "army_crystal"},
    {R_SkyPoint, "resource", "air_force_tactics"},
    {R_SciencePoint1, "resource", "science_point1"},
    {R_SciencePoint2, "resource", "science_point2"},
    {R_LordTalentBuildPoint, "resource", "lord_talent_build_point"},
    {R_LordTalentCrusadePoint, "resource", "lord_talent_crusade_point"},
    {R_SandCoin, "sand_arena", "sa_coin"},
    {R_GOLD, "user", "gold"},
    {R_EXP, "user", "exp"},
    {R_PrerechargePoints, "user", "points"},
};

// These queues produce troops and traps, which he collects by a command of its own.
constexpr EnumQueueType collectedQueues[] = {EnumQueueType::SOLDIER,     EnumQueueType::RIDE_SOLDIER,
                                             EnumQueueType::BOW_SOLDIER, EnumQueueType::CAR_SOLDIER,
                                             EnumQueueType::WAR_FORT,    EnumQueueType::SOLDIER_UPGRADE};

// A record's "value": the amount, or an object with the keys that the readers of all kinds look for.
DevValue RecordValue(const DevReward& reward, bool asObject) {
    if (!asObject) return reward.Count;
    const auto count = static_cast<int32_t>(reward.Count);
    const DevValue id = reward.Id == 0 ? DevValue() : std::to_string(reward.Id);
    return {{"id", id}, {"itemId", id}, {"num", count}, {"rewardAdd", count}};
}

const char* ErrorOfLack(EnumRewardType type) {
    if (type == R_GOLD) return "E100001";  // "Not enough gold"
    return type == R_GOODS ? "server_lacks_items" : "server_lacks_resources";
}

// The first of the costs that he can't pay, together with the others of its kind.
const DevReward* Unpaid(DevPlayer& player, const DevRewards& costs) {
    for (const DevReward& cost : costs) {
        int64_t sum = 0;
        for (const DevReward& each : costs)
            if (each.Type == cost.Type && each.Id == cost.Id) sum += each.Count;
        if (cost.Count < 0 || player.Count(cost.Type, cost.Id) < sum) return &cost;
    }
    return nullptr;
}

}  // namespace

// ---- rewards ----

DevReward::DevReward(EnumWorldResourceType resource, int64_t count) : Type(R_UNKNOWN), Count(count) {
    for (EnumRewardType type : EnumValues<EnumRewardType>())
        if (RewardSpec::IsWorldResource(type) && RewardSpec::GetWorldResTypeByRewardType(type) == resource) Type = type;
    if (Type == R_UNKNOWN) throw std::invalid_argument(EnumText(resource) + " is no reward");
}

DevReward DevReward::ById(int32_t id, int64_t count) {
    const EnumRewardType type = RewardSpec::GetRewardType(id);
    return {type, count, static_cast<int32_t>(type) == id ? 0 : id};
}

DevValue AsRecords(const DevRewards& rewards) {
    DevValue records = DevValue::List();
    for (const DevReward& each : rewards)
        records.Add({{"type", each.Type}, {"value", RecordValue(each, each.Id != 0)}});
    return records;
}

// Gold and Joint Battle Coins are bare numbers in this form, too.
DevValue AsShortRecords(const DevRewards& rewards) {
    DevValue records = DevValue::List();
    for (const DevReward& each : rewards)
        records.Add(
            {{"type", each.Type}, {"value", RecordValue(each, each.Type != R_GOLD && each.Type != R_RTSJointCoin)}});
    return records;
}

DevRewards FromRecords(const DevValue& records) {
    DevRewards rewards;
    for (const DevValue& record : records) {
        const DevValue& value = record["value"];
        const auto first = [&](std::initializer_list<const char*> keys) {
            for (const char* key : keys)
                if (value.Has(key)) return value[key].Long();
            return int64_t{0};
        };
        rewards.emplace_back(static_cast<EnumRewardType>(record["type"].Int()),
                             value.IsObject() ? first({"rewardAdd", "num", "count", "c"}) : value.Long(),
                             static_cast<int32_t>(first({"itemId", "id", "item_id", "partId", "i"})));
    }
    return rewards;
}

void Append(DevRewards& rewards, const DevRewards& more) { rewards.insert(rewards.end(), more.begin(), more.end()); }

DevRewards Multiplied(DevRewards rewards, int64_t times) {
    for (DevReward& reward : rewards) reward.Count *= times;
    return rewards;
}

// ---- the player ----

DevPlayer::DevPlayer(DevServer& server, std::string gameUid, std::string kind, bool isNeighbour)
    : Server(server), GameUid(std::move(gameUid)), Kind(std::move(kind)), mIsNeighbour(isNeighbour) {}

// Several files may give him the same item or queue, and they needn't have a uuid.
void DevPlayer::Tidy() {
    Data["user"]["uid"] = GameUid;
    for (const DevValue& stack : std::exchange(Data["items"], DevValue::List())) {
        DevValue& total = Item(stack["itemId"].Int());
        total.Merge(stack.With({{"itemId", total["itemId"]}, {"count", total["count"].Int() + stack["count"].Int()}}));
    }
    for (const DevValue& queue : std::exchange(Data["queue"], DevValue::List()))
        Queue(queue["type"], std::max(queue["qid"].Int(), 1)).Merge(queue);
}

// His own, also while his city stands elsewhere (GroundOf in WorldHandlers.h).
DevValue& DevPlayer::Kingdom() {
    const int32_t home = Data["user"]["src_server_id"].Int();
    return Server.Kingdom(home > 0 ? home : KingdomId());
}

int64_t DevPlayer::NextMidnight() const {
    const int64_t first = Data["tomorrow"].Long() * 1000;
    return Now() < first ? first : first + ((Now() - first) / DateTime::Day + 1) * DateTime::Day;
}

int32_t DevPlayer::MainLevel() const {
    const DevValue* main = Data["building"].Find("itemId", EnumBuildingType::MAIN);
    return main ? (*main)["level"].Int() : 0;
}

int64_t DevPlayer::Now() const { return Server.Now(); }

std::string DevPlayer::NewUuid() { return GameUid + "-" + (Kept["uuids"] += 1).Text(); }

DevValue DevPlayer::Stored(std::string_view command) const { return Server.Read({"commands", command}, Kind); }

bool DevPlayer::IsOnline() const { return Server.IsOnline(*this); }

void DevPlayer::Push(const std::string& name, const DevValue& data) {
    Server.Push(name, data, [this](DevPlayer& each) { return &each == this; });
}

void DevPlayer::Raise(const std::string& event, const DevValue& data) {
    const DevServer::Turn turn(*this);
    for (const DevServer::Listener& listener : Server.ListenersTo(event)) {
        const auto tell = [&] { listener(*this, data); };
        if (event == "login")
            Guard("a listener of the login", tell);  // an error over old data must not lock the player out
        else
            tell();  // its error refuses the command that led to this
    }
}

std::string DevPlayer::Later(double seconds, const std::string& event, const DevValue& data) {
    return LaterAt(Now() + std::llround(seconds * 1000), event, data);
}

std::string DevPlayer::LaterAt(int64_t time, const std::string& event, const DevValue& data) {
    const std::string id = NewUuid();
    mLater.Add({{"id", id}, {"at", time}, {"event", event}, {"data", data}});
    mLater.Sort([](const DevValue& a, const DevValue& b) { return a["at"].Long() < b["at"].Long(); });
    return id;
}

void DevPlayer::CancelLater(const std::string& id) { mLater.RemoveWhere("id", id); }

void DevPlayer::RaiseWhatIsDue() {
    while (mLater.Size() > 0 && mLater.At(0)["at"].Long() <= Now()) {
        const DevValue firstTimer = mLater.At(0);
        CancelLater(firstTimer["id"].Text());
        Guard("what was due for a player", [&] { Raise(firstTimer["event"].Text(), firstTimer["data"]); });
    }
}

// A job that can't be finished any more is given up, or he could never log in again.
void DevPlayer::CatchUp() {
    RaiseWhatIsDue();
    for (DevValue& queue : Data["queue"])
        if (IsDue(queue) && !Guard("a job that was done", [&] { FinishQueue(queue); })) ClearQueue(queue);
}

void DevPlayer::RaiseAllDoneSoon() {
    if (std::exchange(mWillRaiseAllDone, true)) return;
    Server.After(0, [this] {
        mWillRaiseAllDone = false;
        Raise("all.done");
    });
}

DevValue DevPlayer::State() const {
    DevValue state;
    state["init"] = Data;
    state["init.ext"] = ExtData;
    state["kept"] = Kept;
    state["later"] = mLater;
    return state;
}

void DevPlayer::Restore(const DevValue& changes) {
    DevValue state = State();
    state.Apply(changes);
    Data = std::move(state["init"]);
    ExtData = std::move(state["init.ext"]);
    Kept = std::move(state["kept"]);
    mLater = std::move(state["later"]);
}

// ---- purse and bag ----

DevValue& DevPlayer::Amount(EnumRewardType type, int32_t id) {
    if (type == R_GOODS) return Item(id)["count"];
    for (const PursePlace& place : pursePlaces)
        if (place.type == type) return Data[place.object][place.key];
    return Kept["purse"][Format("{0} {1}", EnumText(type), id)];
}

int64_t DevPlayer::Count(EnumRewardType type, int32_t id) {
    const bool isUnknownItem = type == R_GOODS && !Data["items"].Find("itemId", id);
    return isUnknownItem ? 0 : Amount(type, id).Long();
}

bool DevPlayer::Has(const DevRewards& costs) { return !Unpaid(*this, costs); }

void DevPlayer::Take(const DevRewards& costs) {
    if (const DevReward* unpaid = Unpaid(*this, costs)) throw DevError(ErrorOfLack(unpaid->Type));
    for (const DevReward& cost : costs) {
        if (cost.Count <= 0) continue;
        Amount(cost.Type, cost.Id) -= cost.Count;
        if (cost.Type == R_GOLD) Raise("deed", {{"kind", "gold"}, {"count", cost.Count}});
    }
}

DevValue DevPlayer::Give(const DevRewards& rewards) {
    DevValue records = DevValue::List();
    for (const DevReward& each : rewards)
        if (each.Count > 0) records.Add(GiveOne(each).With({{"type", each.Type}}));
    return records;
}

DevValue DevPlayer::GiveOne(const DevReward& reward) {
    if (const DevServer::Giver& giver = Server.GiverOf(reward.Type)) return giver(*this, reward);
    const int64_t total = (Amount(reward.Type, reward.Id) += reward.Count).Long();
    DevValue value = RecordValue(reward, reward.Id != 0);
    if (reward.Type == R_GOODS) return {{"value", Item(reward.Id).With(value.Only({"rewardAdd"}))}};
    return {{"value", value}, {"total", total}};
}

DevValue& DevPlayer::Item(int32_t id) {
    if (DevValue* stack = Data["items"].Find("itemId", id)) return *stack;
    return Data["items"].Add({{"itemId", std::to_string(id)}, {"uuid", Format("item-{0}", id)}, {"count", 0}});
}

// The client reads gold under a key of its own.
DevValue DevPlayer::StockLeft(EnumRewardType type, int32_t id) {
    const char* countKey = type == R_GOLD ? "item_count_l" : "item_count";
    return {{"type", type}, {"item_id", id}, {countKey, Count(type, id)}};
}

void DevPlayer::PushPurse() {
    Push("push.user.update", {{"cityResource", Resources()}});  // push.city.refresh can't tell of points for research
    Push("push.city.refresh", Data.Only({"sand_arena"}));
    Push("player.info", {{"gold", Gold()}});
}

void DevPlayer::PushItem(int32_t id, bool flash) { Push("push.item.add", Item(id).With({{"flash", flash}})); }

// ---- queues ----

DevValue& DevPlayer::Queue(const DevValue& type, int32_t index) {
    for (DevValue& queue : Data["queue"])
        if (queue["type"] == type && queue["qid"] == index) return queue;
    DevValue& queue = Data["queue"].Add({{"uuid", Format("queue-{0}-{1}", type.Int(), index)},
                                         {"type", type.Int()},
                                         {"qid", index},
                                         {"endTime", int64_t{0}}});
    ClearQueue(queue);
    return queue;
}

// He owns the first one for good, any other until its "endTime".
DevValue& DevPlayer::FreeQueue(const DevValue& type) {
    if (DevValue& first = Queue(type); !IsBusy(first)) return first;
    for (DevValue& queue : Data["queue"])
        if (queue["type"] == type && !IsBusy(queue) && queue["endTime"].Long() > Now()) return queue;
    throw DevError("server_queue_busy");
}

DevValue& DevPlayer::StartQueue(DevValue& queue, double seconds, const DevValue& job) {
    if (IsBusy(queue)) throw DevError("server_queue_busy");
    return queue.Merge({{"startTime", Now()}, {"updateTime", Now() + static_cast<int64_t>(seconds * 1000)}}).Merge(job);
}

DevValue DevPlayer::FinishQueue(DevValue& queue) {
    if (!IsBusy(queue)) return {};
    queue["updateTime"] = std::min(queue["updateTime"].Long(), Now());
    if (std::ranges::count(collectedQueues, EnumQueueType{queue["type"].Int()})) return {};
    const DevServer::QueueRule& finish = Server.RulesOfQueue(queue["type"]).Finish;
    const DevValue result = finish ? finish(*this, queue) : DevValue();
    ClearQueue(queue);
    return result;
}

DevValue DevPlayer::CancelQueue(DevValue& queue) {
    if (!IsBusy(queue)) return {};
    const DevServer::QueueRule& cancel = Server.RulesOfQueue(queue["type"]).Cancel;
    const DevValue result = cancel ? cancel(*this, queue) : DevValue();
    DevValue goods;  // the rules see to resources; the items that a job has cost ("paidItems") all come back
    for (const DevReward& item : FromRecords(queue["paidItems"])) {
        Give({item});
        goods.Add(Item(item.Id).Only({"itemId", "count"}));
    }
    ClearQueue(queue);
    return result.With({{"goods", goods}});
}

void DevPlayer::ClearQueue(DevValue& queue) {
    queue = queue.Only({"uuid", "type", "qid", "endTime"})
                .With({{"startTime", int64_t{0}}, {"updateTime", int64_t{0}}, {"num", 0}, {"isHelped", 0}});
}

void DevPlayer::PushQueue(const DevValue& queue) { Push("push.add.queue", {{"queue", DevValue::List({queue})}}); }
