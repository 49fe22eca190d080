// Research. The tree is in research.json, and a player's levels are in "science" of his kept data. A level counts the
// moment its queue ends; then "research.done" is raised with "itemId" and "level".

#include "devserver/features/city/ResearchHandlers.h"

#include <cmath>

#include "city/queues/QueueModel.h"
#include "city/research/ScienceRootCfg.h"
#include "city/troops/TroopClass.h"
#include "config/general/ResearchTables.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "effects/EffectValue.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {
namespace Research {

constexpr EnumQueueType queueType = EnumQueueType::SCIENCE;
constexpr int32_t powerOfALevel = 150;  // of the first; the second brings twice as much, and so on

DevValue Tree(DevPlayer& player) { return player.Server.Read({"research"})["tree"]; }
DevValue ResearchById(DevPlayer& player, int32_t id) { return Tree(player).Get("id", id); }
// NextLevel relies on this being 0 for a research that has no entry yet.
int32_t LevelOf(DevPlayer& player, int32_t id) {
    return std::as_const(player.Kept)["science"][std::to_string(id)].Int();
}
int32_t NextLevel(DevPlayer& player, const DevValue& research) { return LevelOf(player, research["id"].Int()) + 1; }

// Without the building the level is 0, which RequestedResearch refuses for every research.
int32_t InstituteLevel(DevPlayer& player) {
    const DevValue* institute = player["building"].Find("itemId", EnumBuildingType::SCIENCE);
    return institute ? (*institute)["level"].Int() : 0;
}

// Finds the running job of this research, or null. The pointer leads into the player's own queue
// list.
DevValue* QueueOf(DevPlayer& player, int32_t id) {
    for (DevValue& queue : player["queue"])
        if (queue["type"] == queueType && DevPlayer::IsBusy(queue) && queue["itemId"] == id) return &queue;
    return nullptr;
}

// ---- data for the client ----

std::string ValuesAt(const DevValue& research, int32_t level) {
    // Each effect gets the same value, so the text has as many parts as "effects" has: with two
    // effects, a step of 5 and level 3 it is "15|15".
    const std::string effects = research["effects"].Text(), value = std::to_string(research["step"].Int() * level);
    std::string values = value;
    for (auto effectsLeft = std::ranges::count(effects, '|'); effectsLeft > 0; --effectsLeft) values += "|" + value;
    return values;
}

// Costs and times are those of the next level, which are the table's numbers times that level.
// With level 2 reached, needs of 100 of type 1 and 50 of type 2 become "1;300|2;150".
DevValue RecordOf(DevPlayer& player, const DevValue& research) {
    const int32_t nextLevel = NextLevel(player, research), institute = research["institute"].Int();
    const auto times = [&](const char* key) { return std::to_string(research[key].Int() * nextLevel); };
    std::string need;
    for (const auto& [type, amount] : ParsePairs(research["need"].Text()))
        need += Format(need.empty() ? "{0};{1}" : "|{0};{1}", type, amount * nextLevel);
    const DevValue* queue = QueueOf(player, research["id"].Int());
    // Both conditions are written as an id plus the level that it needs.
    return {{"itemId", research["id"].Text()},
            {"max_lv", research["max"].Text()},
            {"time_research", times("time")},
            {"cd", queue ? (*queue)["updateTime"].Long() : 0},
            {"level", nextLevel - 1},
            {"para1", research["effects"]},
            {"para2", ValuesAt(research, nextLevel - 1)},
            {"nextPara2", ValuesAt(research, nextLevel)},
            {"points1_research", times("points1")},
            {"points2_research", times("points2")},
            {"research_need", need},
            {"science_condition", research["after"].Text()},
            {"building_condition", institute ? Format("{0}", int32_t(EnumBuildingType::SCIENCE) + institute) : ""}};
}

DevValue TellAll(DevPlayer& player) {
    DevValue records = DevValue::List();
    for (const DevValue& research : Tree(player)) records.Add(RecordOf(player, research));
    return {{"science", records}};
}

// Call it after the level and its effects are stored: both the records and the power are read from
// the player's data here.
DevValue ReplyAfter(DevPlayer& player, int32_t id) {
    return TellAll(player).With(
        {{"itemId", std::to_string(id)}, {"sciencePower", player["playerInfo"]["sciencePower"]}});
}

// Reads the stock when it is called, so payment and rewards must be over by then. Callers that
// pass RaiseLevel as the argument get this order, because arguments are evaluated first.
DevValue WithStock(DevPlayer& player, const DevValue& reply) {
    return reply.With({{"resource", player.Resources()}, {"gold", player.Gold()}});
}

// ---- effects of a level ----

bool IsEarned(DevPlayer& player, const Science_Root_EffectConfigLine& bonus) {
    const DevValue tree = Tree(player);
    const auto isDone = [&](int32_t id) {
        const DevValue* research = tree.Find("id", id);
        return !research ||  // nobody could do it
               LevelOf(player, id) >= (*research)["max"].Int();
    };
    int32_t classes = 0, done = 0;
    for (const Science_RootConfigLine& row : Science_Root_NewConfig::DataList()) {
        if (row.Tab != ScienceRootCfg_V2::CommonTab || row.Lv != bonus.Lv) continue;
        ++classes;
        done += std::ranges::all_of(ParseNumbers(Format("{0}|{1}", row.Base_Id, row.Final_Id)), isDone);
    }
    return done >= (bonus.Need_Light ? bonus.Need_Light : classes);
}

// Safe to repeat after each level, because "science_stages" keeps the Lv of what was given. A
// further bonus row with the same Lv is therefore skipped.
void GiveStageBonuses(DevPlayer& player) {
    for (const Science_Root_EffectConfigLine& bonus : Science_Root_Effect_NewConfig::DataList()) {
        if (player.Kept["science_stages"].Contains(bonus.Lv) || !IsEarned(player, bonus)) continue;
        player.Kept["science_stages"].Add(bonus.Lv);
        TellEffect(player, bonus.Effect_Id, bonus.Effect_Value, GESourceType::SCIENCE_ROOT);
    }
}

// What the levels after `before` bring, up to `level`.
void GiveEffects(DevPlayer& player, const DevValue& research, int32_t before, int32_t level) {
    // Effects grow by the same step each level, so several levels can be added in one go: from 1
    // to 3 with a step of 5 adds 10.
    for (int32_t effect : ParseNumbers(research["effects"].Text()))
        AddEffect(player, effect, research["step"].Int() * (level - before), GESourceType::SCIENCE);
    if (const TroopClass* troops = TroopClass::By(&TroopClass::Level11Research, research["id"].Int()))
        TellEffect(player, static_cast<int32_t>(troops->Level11Unlock), 1, GESourceType::SCIENCE);
    // Power grows with the level, so each one is added separately: going from 1 to 3 adds 300 +
    // 450 = 750.
    for (int32_t each = before + 1; each <= level; ++each) player["playerInfo"]["sciencePower"] += powerOfALevel * each;
}

// The files tell only the levels of what he has researched so far.
void CountThePast(DevPlayer& player, const DevValue&) {
    // All levels are in the kept data already, so only what they bring is added, counted from
    // level 0. The stage bonuses come last and once, as they depend on several researches
    // together.
    const DevValue levels = std::as_const(player.Kept)["science"];
    if (levels.Size() == 0) return;
    for (const std::string& id : levels.Keys())
        GiveEffects(player, ResearchById(player, *ParseNumber<int32_t>(id)), 0, levels[id].Int());
    GiveStageBonuses(player);
}

// Older versions counted the beds that a research adds as percent. Nothing else gives him that percent: if something is
// to, this must go first.
void CorrectBeds(DevPlayer& player, const DevValue&) {
    constexpr const char *percent = "57", *beds = "73";
    DevValue& effects = player["effect"];
    // Runs at each login, but the old entry is removed below, so the beds are moved over just
    // once.
    if (!effects.Has(percent)) return;
    effects[beds] = effects[beds].Int() + effects[percent].Int();
    effects.Remove(percent);
}

// The one way in which a level rises, whether by queue, gold or points. The level is stored before
// the bonuses are checked, since IsEarned reads the stored levels, and the reply is built last to
// show the result.
DevValue RaiseLevel(DevPlayer& player, const DevValue& research) {
    const int32_t id = research["id"].Int(), level = NextLevel(player, research);
    player.Kept["science"][std::to_string(id)] = level;
    GiveEffects(player, research, level - 1, level);
    GiveStageBonuses(player);
    player.Raise("research.done", {{"itemId", id}, {"level", level}});
    return ReplyAfter(player, id);
}

// ---- what it takes ----

DevValue RequestedResearch(DevPlayer& player, const SFSObject& body) {
    // Everything that doesn't depend on the means of payment is checked here, before the callers
    // take anything.
    const DevValue research = ResearchById(player, body.EnsureGetInt("itemId"));
    if (NextLevel(player, research) > research["max"].Int()) throw DevError("server_research_highest");
    if (QueueOf(player, research["id"].Int())) throw DevError("server_research_running");
    const auto isMet = [&](int32_t code) { return LevelOf(player, NeededLevel(code).Id) >= NeededLevel(code).Level; };
    // Each code in "after" holds a research and the level it must have. The institute has to be at
    // least level 1 even if the research names no level.
    if (!std::ranges::all_of(ParseNumbers(research["after"].Text(), ';'), isMet) ||
        InstituteLevel(player) < std::max(research["institute"].Int(), 1))
        throw DevError("server_research_locked");
    return research;
}

// A bonus of 100 percent halves the time, and a fraction is rounded up: 75 seconds for the third
// level are 225 / 2, so 113.
int32_t SecondsFor(DevPlayer& player, const DevValue& research) {
    const double speed = 1 + PercentOn(player, AttributeType::TechResearchSpeed) / 100;
    return static_cast<int32_t>(std::ceil(research["time"].Int() * NextLevel(player, research) / speed));
}

// The client's price in gold is accepted, unless it is too low for the missing resources and the least paid time.
void PayResearch(DevPlayer& player, const DevValue& research, int32_t gold, int32_t skippedSeconds) {
    if (!research.Has("time")) throw DevError("server_research_locked");  // only points buy it
    int32_t minGold = LeastGoldForTime(player, skippedSeconds);
    DevRewards price{{EnumRewardType::R_GOLD, gold}};
    for (const auto& [id, amount] : ParsePairs(research["need"].Text())) {
        const EnumWorldResourceType type{id};
        DevReward& part = price.emplace_back(type, int64_t{amount} * NextLevel(player, research));
        // If 1000 are needed and 700 are there, the 700 are taken and the least price rises by
        // what the other 300 cost in gold.
        if (const int64_t lacking = part.Count - player.Count(part.Type); lacking > 0) {
            minGold += GoldForResource(player, type, lacking);
            part.Count -= lacking;
        }
    }
    // Checked before Take, so a refused order costs nothing. If it passes, the gold that the
    // client offered is taken in full, not just the minimum.
    if (gold < minGold) throw DevError("server_research_price");
    player.Take(price);
}

DevValue BeginResearch(DevPlayer& player, const SFSObject& body) {
    const DevValue research = RequestedResearch(player, body);
    // Fetched before the payment, so that nothing has been taken if there is no queue to be had.
    DevValue& queue = player.FreeQueue(queueType);
    PayResearch(player, research, body.GetInt("gold"), 0);
    player.StartQueue(queue, SecondsFor(player, research), {{"itemId", research["id"].Text()}});
    return WithStock(player, {{"queue", queue}});
}

DevValue ResearchAtOnce(DevPlayer& player, const SFSObject& body) {
    const DevValue research = RequestedResearch(player, body);
    // The price depends on the next level, so it must be paid before RaiseLevel moves that on. No
    // queue is involved, and the time skipped is paid for in gold.
    PayResearch(player, research, body.GetInt("show_gold"), SecondsFor(player, research));
    return WithStock(player, RaiseLevel(player, research));
}

DevValue ResearchForPoints(DevPlayer& player, const SFSObject& body) {
    const DevValue research = RequestedResearch(player, body);
    const int64_t level = NextLevel(player, research);
    // Points replace both resources and time, so this also serves the researches without a "time",
    // which PayResearch refuses.
    player.Take({{EnumRewardType::R_SciencePoint1, research["points1"].Int() * level},
                 {EnumRewardType::R_SciencePoint2, research["points2"].Int() * level}});
    return WithStock(player, RaiseLevel(player, research));
}

// The queue forgets its job first, or the reply would list the research as still running.
DevValue Finish(DevPlayer& player, DevValue& queue) {
    return {{"itemObj", RaiseLevel(player, ResearchById(player, std::exchange(queue["itemId"], {}).Int()))}};
}

// Half of the price is refunded, as for buildings.
DevValue Cancel(DevPlayer& player, DevValue& queue) {
    const DevValue research = ResearchById(player, queue["itemId"].Int());
    DevRewards refund;
    // The level rises only when a job ends, so NextLevel is still the one that was paid for. An
    // odd amount is rounded down: 101 for the third level gives back 151 of 303.
    for (const auto& [id, amount] : ParsePairs(research["need"].Text()))
        refund.emplace_back(EnumWorldResourceType{id}, int64_t{amount} * NextLevel(player, research) / 2);
    player.Give(refund);
    return {};
}

struct Progress {
    int32_t id = 0;
    int64_t level = 0, maxLevel = 0;
};

// Gives the base research first and then the final one, leaving out those that the tree lacks. An
// unknown class gives an empty list.
std::vector<Progress> InClass(DevPlayer& player, int32_t classId) {
    const auto row = Science_Root_NewConfig::GetDataById(classId);
    if (!row) return {};
    std::vector<Progress> all;
    // Kept in a variable because Find returns pointers into it.
    const DevValue tree = Tree(player);
    for (const int32_t id : ParseNumbers(Format("{0}|{1}", row->Base_Id, row->Final_Id)))
        if (const DevValue* research = tree.Find("id", id))
            all.push_back({id, LevelOf(player, id), (*research)["max"].Long()});
    return all;
}

}  // namespace Research
}  // namespace

// Levels are added up before dividing, so a longer research weighs more: 3 of 10 and 5 of 5 make 8
// of 15, which is 53. A class without researches gives 0.
int64_t ResearchedPercent(DevPlayer& player, int32_t classId) {
    int64_t levels = 0, maxLevels = 0;
    for (const Research::Progress& research : Research::InClass(player, classId)) {
        levels += research.level;
        maxLevels += research.maxLevel;
    }
    return maxLevels > 0 ? levels * 100 / maxLevels : 0;
}

// The first in the order of InClass that isn't at its highest level, whether or not it can be
// started yet. 0 means that nothing is left.
int32_t NextResearch(DevPlayer& player, int32_t classId) {
    for (const Research::Progress& research : Research::InClass(player, classId))
        if (research.level < research.maxLevel) return research.id;
    return 0;
}

void AddResearchHandlers(DevServer& server) {
    server.On("made", Research::CountThePast);
    server.On("login", Research::CorrectBeds);
    // Jobs begun by BeginResearch end here: the general queue commands reach Finish and Cancel
    // through this type.
    server.OnQueue(Research::queueType, {Research::Finish, Research::Cancel});
    server.Handle("science.data.init", [](DevPlayer& player, const SFSObject&) { return Research::TellAll(player); });
    server.Handle("science.research", Research::BeginResearch);
    server.Handle("science.directly", Research::ResearchAtOnce);
    server.Handle("science.directly.use.point", Research::ResearchForPoints);
    // Asked when a queue has ended, which has raised the level already.
    server.Handle("science.upgrade", [](DevPlayer& player, const SFSObject& body) {
        return Research::ReplyAfter(player, body.EnsureGetInt("itemId"));
    });
}
