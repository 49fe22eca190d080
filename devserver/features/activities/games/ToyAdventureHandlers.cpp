// The toy adventure. Allies join his team by themselves, or he joins theirs. Then each holds a cell at the foot of the
// tower. Energy and wounded soldiers change with time, and his companions climb, too.
#include "config/combat/MiniGameTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/ItemHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace ToyTower {

constexpr int32_t adventureId = 57209, teamSize = 3, kinds = 3;
enum Status { NoTeam, Leader, Member, Away };

constexpr const char* hasTeamAlready = "toyadventure97";   // "You have a team already."
constexpr const char* isOutOfReach = "toyadventure78";     // "You can't reach this cell yet. Take one beside..."
constexpr const char* hasTasksToClaim = "toyadventure96";  // "Claim the rewards of all tasks first."

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["toyAdventure"]; }
DevValue& AdventureState(DevPlayer& player) { return ActivityState(player, adventureId); }
// Rounded up, so that the time has also passed on the server when the client's countdown ends.
int32_t Seconds(int64_t milliseconds) { return static_cast<int32_t>((milliseconds + 999) / 1000); }

// ---- the team: "status", and of the team "uid" and "members" ----

DevValue AsMember(DevPlayer& lord) {
    return {{"uid", lord.GameUid},
            {"name", lord["user"]["name"]},
            {"pic_ver", lord["user"]["picVer"]},
            {"mv", lord.MainLevel()}};
}

DevValue TellTeam(DevPlayer& player, const DevValue& team) {
    DevValue members = DevValue::List();
    for (const DevValue& uid : team["members"]) members.Add(AsMember(player.Server.Player(uid.Text())));
    return {{"uid", team["uid"].Text()}, {"l", members}};
}

std::vector<DevPlayer*> Allies(DevPlayer& player) {
    std::vector<DevPlayer*> allies = DevAlliances::Players(player.Server, DevAlliances::Own(player));
    std::erase(allies, &player);
    return allies;
}

// The team of two allies who look for a third member.
DevValue TeamsWithRoom(DevPlayer& player) {
    const std::vector<DevPlayer*> allies = Allies(player);
    DevValue teams = DevValue::List();
    if (allies.size() >= 2)
        teams.Add({{"uid", allies[0]->GameUid}, {"members", DevValue::List({allies[0]->GameUid, allies[1]->GameUid})}});
    return teams;
}

void SetTeam(DevPlayer& player, Status status, const DevValue& team) {
    AdventureState(player)["status"] = status;
    AdventureState(player)["team"] = team;
}

void LeaveTeam(DevPlayer& player) {
    SetTeam(player, NoTeam, {});
    AdventureState(player)["run"] = {};
}

// A team consists of allies. One that has set out stays together.
void OnAllianceLeft(DevPlayer& player, const DevValue&) {
    if (!IsActivityRunning(player, adventureId)) return;
    const int32_t status = AdventureState(player)["status"].Int();
    if (status != Leader && status != Member) return;
    LeaveTeam(player);
    player.Push("team.status.change", {{"status", NoTeam}});
}

// In a small alliance players from outside join his team, too.
void CallMembers(DevPlayer& player, int32_t count) {
    const bool areAllies = Allies(player).size() >= teamSize - 1;
    DevNeighbours::Act(player, adventureId, "adventure.joins",
                       {.count = count, .after = 5, .pause = 5, .areAllies = areAllies});
}

DevValue CreateTeam(DevPlayer& player, const SFSObject&) {
    if (AdventureState(player)["status"].Int() != NoTeam) throw DevError(hasTeamAlready);
    SetTeam(player, Leader, {{"uid", player.GameUid}, {"members", DevValue::List({player.GameUid})}});
    CallMembers(player, teamSize - 1);
    return TellTeam(player, AdventureState(player)["team"]);
}

void OnJoins(DevPlayer& player, const DevValue& data) {
    DevValue& state = AdventureState(player);
    DevValue& members = state["team"]["members"];
    if (state["status"].Int() != Leader || members.Size() >= teamSize || members.Contains(data["by"])) return;
    members.Add(data["by"]);
    player.Push("team.member.status.change", DevValue::Object());
}

// An ally whose team has room looks for him in the chat, once.
void CallHim(DevPlayer& player, const DevValue&) {
    DevValue& state = AdventureState(player);
    if (!DevAlliances::Of(player) || state["status"].Int() != NoTeam || state["called"].Bool()) return;
    for (const DevValue& team : TeamsWithRoom(player)) {
        state["called"] = true;
        player.Raise("chat.answer", {{"type", Chat::EnumChannelType::Alliance},
                                     {"uid", team["uid"]},
                                     {"msg", Rules(player)["call"]},
                                     {"post", Chat::POST_TYPE_TOY_ADVENTURE},
                                     {"msgarr", DevValue::List({{{"TeamUid", team["uid"]}}})}});
    }
}

DevValue KickOut(DevPlayer& player, const SFSObject& body) {
    DevValue& state = AdventureState(player);
    const DevValue uid = body.GetUtfString("uid");
    // "Only the leader of your troop can do that."
    if (state["status"].Int() != Leader || uid == DevValue(player.GameUid)) throw DevError("pve_event_23");
    state["team"]["members"].RemoveItem(uid);
    CallMembers(player, 1);
    return TellTeam(player, state["team"]);
}

// ---- the tower ----

Ptr<const Toy_Adventure_MapConfigLine> CellRow(int32_t id) {
    const auto row = Toy_Adventure_MapConfig::GetDataById(id);
    if (!row) throw DevError(isOutOfReach);
    return row;
}

int32_t CellAt(int32_t floor, int32_t seq) {
    for (const auto* row : Toy_Adventure_MapConfig::AllBy<&Toy_Adventure_MapConfigLine::Floor>(floor))
        if (row->Seq == seq) return row->Id;
    return 0;
}

// The tower's cells lie like bricks: each stands on two of the floor below.
bool AreNeighbours(const Toy_Adventure_MapConfigLine& a, const Toy_Adventure_MapConfigLine& b) {
    if (a.Floor == b.Floor) return std::abs(a.Seq - b.Seq) == 1;
    const auto& low = a.Floor < b.Floor ? a : b;
    const auto& high = a.Floor < b.Floor ? b : a;
    return high.Floor - low.Floor == 1 && (low.Seq == high.Seq || low.Seq == high.Seq + 1);
}

// The monster of a cell: its kind ("t"), and how many there are ("n").
DevValue MonsterOf(const Toy_Adventure_MapConfigLine& row) {
    constexpr int32_t soldiersPerFloor = 20;
    return {{"t", row.Id % kinds}, {"n", row.Floor * soldiersPerFloor * (row.Boss == 1 ? 3 : 2) / 2}};
}

// Higher cells open with the stages, and all once these are done ("quality" is -1).
bool IsOpen(const Toy_Adventure_MapConfigLine& row, const DevValue& run) {
    const int32_t stage = run["quality"].Int();
    return stage < 0 || stage >= row.Quality;
}

// "of" is who has it, "blood" its monster's health in percent. It produces from "oc" on, is given up at "ac", and its
// monster is healthy again at "rt".
DevValue& Cell(DevValue& run, int32_t id) {
    DevValue& cell = run["cells"].Ensure("id", id);
    if (!cell.Has("blood")) cell["blood"] = 100;
    return cell;
}

// "army" and "hurt" by kind; "cells" that were scouted, fought for or taken;
// "quality" is the stage, -1 once all are done.
void BeginAdventure(DevPlayer& player) {
    constexpr int32_t firstSeqs[] = {9, 5, 2};
    DevValue& state = AdventureState(player);
    state["status"] = Away;
    state["run"] = DevValue(Rules(player)["run"]).With({{"since", player.Now()}, {"at", player.Now()}});
    std::vector<DevValue> lords(state["team"]["members"].begin(), state["team"]["members"].end());
    // He gets the last of them, whichever his seat in the team is: ToyAdventureTest begins there.
    std::ranges::stable_sort(lords, {}, [&](const DevValue& uid) { return uid.Text() == player.GameUid ? 1 : 0; });
    for (size_t i = 0; i < lords.size() && i < std::size(firstSeqs); ++i)
        Cell(state["run"], CellAt(1, firstSeqs[i]))["of"] = lords[i];
    // It ends with the event at the latest.
    const int64_t end = std::min(player.Now() + Rules(player)["seconds"].Long() * 1000,
                                 RunningActivity(player, adventureId)["endTime"].Long());
    player.LaterAt(end, "adventure.over", {{"since", state["run"]["since"]}});
}

bool IsProducing(DevPlayer& player, const DevValue& cell) {
    return cell["of"] == DevValue(player.GameUid) && cell["oc"].Long() <= player.Now() && !cell.Has("ac");
}

int32_t EnergySpeed(DevPlayer& player, const DevValue& run) {
    int32_t speed = 0;
    for (const DevValue& cell : run["cells"])
        if (IsProducing(player, cell)) speed += CellRow(cell["id"].Int())->Produce_Minutes;
    return speed * (100 + run["moreEnergy"].Int()) / 100;
}

int32_t CureSpeed(DevPlayer& player, const DevValue& run) {
    return Rules(player)["cure"].Int() * (player.Now() < run["fastCure"].Long() ? 2 : 1);
}

int32_t SumOf(const DevValue& army) {
    int32_t sum = 0;
    for (int32_t kind = 0; kind < kinds; ++kind) sum += army[std::to_string(kind)].Int();
    return sum;
}

void Heal(DevValue& run, int32_t count) {
    for (int32_t kind = 0; kind < kinds; ++kind) {
        const std::string key = std::to_string(kind);
        const int32_t healed = std::min(count, run["hurt"][key].Int());
        run["hurt"][key] -= healed;
        run["army"][key] += healed;
        count -= healed;
    }
}

// The adventure as it is now; refused while there is none. Only full minutes are counted, the rest next time.
DevValue& UpdatedRun(DevPlayer& player) {
    DevValue& run = AdventureState(player)["run"];
    if (AdventureState(player)["status"].Int() != Away)
        throw DevError("toyadventure12");  // "Your team isn't complete. Three..."
    const auto isGivenUp = [&](const DevValue& cell) { return cell.Has("ac") && cell["ac"].Long() <= player.Now(); };
    const int32_t minutes = static_cast<int32_t>((player.Now() - run["at"].Long()) / MinuteMs);
    const int32_t energy = run["energy"].Int() + minutes * EnergySpeed(player, run);
    run["energy"] = std::min(energy, Rules(player)["mostEnergy"].Int());
    run["at"] += minutes * MinuteMs;
    Heal(run, minutes * CureSpeed(player, run));
    run["cells"].RemoveIf(isGivenUp);
    for (DevValue& cell : run["cells"]) {
        if (!cell.Has("rt") || cell["rt"].Long() > player.Now()) continue;
        cell["blood"] = 100;
        cell.Remove("rt");
    }
    return run;
}

// ---- data for the client ----

DevValue TellArmy(const DevValue& run) {
    DevValue army = DevValue::List();
    for (int32_t kind = 0; kind < kinds; ++kind) {
        const std::string key = std::to_string(kind);
        army.Add({{"t", kind}, {"n", run["army"][key].Int()}, {"hn", run["hurt"][key].Int()}});
    }
    return army;
}

DevValue TellMap(DevPlayer& player, const DevValue& run) {
    DevValue active = DevValue::List(), occupied = DevValue::List();
    for (const DevValue& cell : run["cells"]) {
        DevValue record{{"id", cell["id"]}, {"blood", cell["blood"]}};
        if (cell["scouted"].Bool()) record.Merge(MonsterOf(*CellRow(cell["id"].Int())));
        for (const char* time : {"oc", "ac", "rt"})
            if (cell.Has(time)) record[time] = Seconds(cell[time].Long());
        if (!cell.Has("of")) {
            active.Add(record);
            continue;
        }
        record["im"] = cell["of"] == DevValue(player.GameUid);
        record["name"] = player.Server.Player(cell["of"].Text())["user"]["name"];
        occupied.Add(record);
    }
    return {{"active_info", active}, {"occupy_info", occupied}, {"occupy_add_et", Seconds(run["moreCells"].Long())}};
}

DevValue TellTasks(DevPlayer& player, const DevValue& run) {
    DevValue tasks = DevValue::List();
    const int32_t stage = run["quality"].Int();
    if (stage < 1) return tasks;
    DevValue stages = Rules(player)["stages"];
    for (const DevValue& task : stages.At(stage - 1)["tasks"])
        tasks.Add(task.With({{"c", std::min(run["deeds"][task["of"].Text()].Int(), task["a"].Int())},
                             {"r", run["taken"].Contains(task["id"])}}));
    return tasks;
}

bool IsToClaim(const DevValue& task) { return !task["r"].Bool() && task["c"].Int() >= task["a"].Int(); }

DevValue TellStage(DevPlayer& player, const DevValue& run) {
    const DevValue& rules = Rules(player);
    const DevValue tasks = TellTasks(player, run);
    const bool isAllTaken = std::ranges::all_of(tasks, [](const DevValue& task) { return task["r"].Bool(); });
    return {{"quality", run["quality"]},
            {"m_lv", run["level"]},
            {"spd", EnergySpeed(player, run)},
            {"cur_energy", run["energy"].Int()},
            {"max_energy", rules["mostEnergy"]},
            {"scout_energy", rules["scoutEnergy"]},
            {"freeScout", run["free"].Int()},
            {"mail", run["unread"].Bool()},
            {"u_t_b", std::ranges::any_of(tasks, IsToClaim) || (isAllTaken && run["quality"].Int() > 0)}};
}

DevValue TellAll(DevPlayer& player, const DevValue& run) {
    return TellStage(player, run).With(TellMap(player, run)).With({{"army", TellArmy(run)}});
}

void CountDeed(DevPlayer& player, DevValue& run, const char* deed, int32_t count = 1) {
    const auto toClaim = [&] { return std::ranges::count_if(TellTasks(player, run), IsToClaim); };
    const auto before = toClaim();
    run["deeds"][deed] += count;
    if (toClaim() > before) player.Push("push.adventure.task.complete", DevValue::Object());
}

// ---- a cell ----

void Occupy(DevPlayer& player, DevValue& cell, const DevValue& lord) {
    const int64_t end = player.Now() + Rules(player)["occupy"].Long() * 1000;
    cell.Merge({{"of", lord}, {"blood", 0}, {"oc", end}});
    cell.Remove("rt");
}

void GiveUp(DevPlayer& player, DevValue& cell) { cell["ac"] = player.Now() + Rules(player)["giveUp"].Long() * 1000; }

void CheckReach(DevValue& run, const Toy_Adventure_MapConfigLine& row) {
    const DevValue* cell = run["cells"].Find("id", row.Id);
    const bool isOccupied = cell && cell->Has("of");
    const auto touches = [&](const DevValue& cell) {
        return cell.Has("of") && AreNeighbours(*CellRow(cell["id"].Int()), row);
    };
    if (isOccupied || std::ranges::none_of(run["cells"], touches)) throw DevError(isOutOfReach);
}

DevValue Scout(DevPlayer& player, const SFSObject& body) {
    DevValue& run = UpdatedRun(player);
    const auto row = CellRow(body.EnsureGetInt("id"));
    CheckReach(run, *row);
    if (const DevValue* cell = run["cells"].Find("id", row->Id); cell && (*cell)["scouted"].Bool())
        throw DevError("toyadventure_scouted");  // "The cell is scouted."
    const int32_t price = run["free"].Int() > 0 ? 0 : Rules(player)["scoutEnergy"].Int();
    if (run["energy"].Int() < price) throw DevError("adventure_energy_not_enough");
    if (price == 0) run["free"] -= 1;
    run["energy"] -= price;
    Cell(run, row->Id)["scouted"] = true;
    CountDeed(player, run, "scout");
    return TellAll(player, run);
}

// Soldiers (0) beat planes (2), planes tanks (1), and tanks soldiers.
double ForceOf(const DevValue& army, int32_t monster, double bonus) {
    constexpr double advantage = 1.5;
    double force = 0;
    for (int32_t kind = 0; kind < kinds; ++kind)
        force += army[std::to_string(kind)].Int() * ((kind + 2) % kinds == monster ? advantage : 1);
    return force * (1 + bonus);
}

DevValue ArmyFrom(const SFSObject& body) {
    DevValue army = DevValue::Object();
    const DevValue request = body;
    for (const DevValue& troop : request["army"]) {
        const int32_t kind = troop["t"].Int(), count = troop["n"].Int();
        if (kind < 0 || kind >= kinds || count < 1) throw DevError("battle_choose_soldier_text");
        army[std::to_string(kind)] = count;
    }
    return army;
}

// Every third victory brings a random event.
void RaiseRandomEvent(DevPlayer& player, DevValue& run) {
    enum { CureAll, MoreArmy, MoreEnergy, MoreScouting, FasterEnergy, HigherLevel, MoreCells, FasterCure };
    constexpr int32_t victoriesPerEvent = 3;
    const int32_t victories = run["deeds"]["win"].Int();
    if (victories % victoriesPerEvent != 0) return;
    DevValue events = Rules(player)["events"];
    if (!Toy_Adventure_BuffConfig::GetDataById(run["level"].Int() + 1)) events.RemoveWhere("id", HigherLevel);
    const DevValue event = events.At(victories / victoriesPerEvent % events.Size());
    const int32_t value = event["p"].Int();
    switch (event["id"].Int()) {
        case CureAll: Heal(run, SumOf(run["hurt"])); break;
        case MoreArmy: run["army"]["0"] += value; break;
        case MoreEnergy: run["energy"] += value; break;
        case MoreScouting: run["free"] += 1; break;
        case FasterEnergy: run["moreEnergy"] += value; break;
        case HigherLevel: run["level"] += value; break;
        case MoreCells: run["moreCells"] = player.Now() + value * HourMs; break;
        // CureSpeed doubles it: the event's 100 % are only shown.
        case FasterCure: run["fastCure"] = player.Now() + HourMs; break;
    }
    run["events"].Add(event.With({{"t", Seconds(player.Now())}}));
    player.Push("push.adventure.random.event", {{"t", event["id"]}, {"v", std::to_string(value)}});
}

void CheckFight(DevPlayer& player, DevValue& run, const Toy_Adventure_MapConfigLine& row, const DevValue& army) {
    constexpr int32_t basicCells = 2;
    CheckReach(run, row);
    const auto isOwn = [&](const DevValue& cell) { return cell["of"] == DevValue(player.GameUid); };
    const int32_t maxCells = player.Now() < run["moreCells"].Long() ? basicCells + 1 : basicCells;
    // "You can't hold more cells. Give one up first."
    if (std::ranges::count_if(run["cells"], isOwn) >= maxCells) throw DevError("toyadventure76");
    if (!IsOpen(row, run)) throw DevError("toyadventure_too_early");
    if (SumOf(army) < 1) throw DevError("battle_choose_soldier_text");
    for (int32_t kind = 0; kind < kinds; ++kind)
        if (army[std::to_string(kind)].Int() > run["army"][std::to_string(kind)].Int())
            throw DevError("battle_choose_soldier_text");
}

// Wounds this share of the soldiers that he has sent. Returns how many of each kind came back well ("n") and wounded
// ("hn").
DevValue Wound(DevValue& run, const DevValue& army, double share) {
    DevValue sentBack = DevValue::List();
    for (int32_t kind = 0; kind < kinds; ++kind) {
        const std::string key = std::to_string(kind);
        const int32_t sent = army[key].Int(), hurt = static_cast<int32_t>(sent * share);
        run["army"][key] -= hurt;
        run["hurt"][key] += hurt;
        sentBack.Add({{"t", kind}, {"n", sent - hurt}, {"hn", hurt}});
    }
    return sentBack;
}

void KeepReport(DevValue& run, const DevValue& report) {
    constexpr int32_t maxReports = 30;
    DevValue& reports = run["reports"];
    reports.Add(report);
    if (reports.Size() > maxReports) reports.TakeFirst();
    run["unread"] = true;
}

DevValue TellBonus(double bonus) {
    DevValue buffs = DevValue::List();
    for (const int32_t attribute : {3, 4, 5})  // attack, defence, life
        buffs.Add({{"id", attribute}, {"v", static_cast<int32_t>(std::lround(bonus * 100))}});
    return buffs;
}

DevValue Fight(DevPlayer& player, const SFSObject& body) {
    constexpr double shareLostByVictory = 0.4, shareLostByDefeat = 0.6;
    DevValue& run = UpdatedRun(player);
    const auto row = CellRow(body.EnsureGetInt("id"));
    const DevValue army = ArmyFrom(body), monster = MonsterOf(*row);
    CheckFight(player, run, *row, army);

    DevValue& cell = Cell(run, row->Id);
    const auto level = Toy_Adventure_BuffConfig::GetDataById(run["level"].Int());
    const double bonus = level ? level->Buff : 0, force = ForceOf(army, monster["t"].Int(), bonus);
    const double defence = monster["n"].Int() * cell["blood"].Double() / 100;
    const bool isWon = force >= defence;
    const double share = isWon ? shareLostByVictory * defence / force : shareLostByDefeat;

    const DevValue sentBack = Wound(run, army, share);
    cell["scouted"] = true;
    const int32_t blood = isWon ? 0 : std::max(static_cast<int32_t>(100 * (defence - force) / monster["n"].Int()), 1);
    if (isWon)
        Occupy(player, cell, player.GameUid);
    else
        cell.Merge({{"blood", blood}, {"rt", player.Now() + Rules(player)["recover"].Long() * 1000}});

    KeepReport(run, {{"id", row->Id},
                     {"ml", run["level"]},
                     {"create_time", player.Now()},
                     {"m", {{"t", monster["t"]}, {"n", monster["n"].Int() * blood / 100}, {"blood", blood}}},
                     {"buff", TellBonus(bonus)},
                     {"army", sentBack}});
    if (isWon) {
        CountDeed(player, run, "win");
        RaiseRandomEvent(player, run);
    }
    return TellAll(player, run);
}

DevValue Abandon(DevPlayer& player, const SFSObject& body) {
    DevValue& run = UpdatedRun(player);
    DevValue& cell = run["cells"].Get("id", body.EnsureGetInt("grid"));
    const auto isKept = [&](const DevValue& each) { return each["of"] == DevValue(player.GameUid) && !each.Has("ac"); };
    // "You can't give up your last cell."
    if (!isKept(cell) || std::ranges::count_if(run["cells"], isKept) < 2) throw DevError("toyadventure104");
    GiveUp(player, cell);
    return TellMap(player, run);
}

// ---- his companions ----

// The highest open cell beside those of this lord. Cells that the player has scouted are left to him.
Ptr<const Toy_Adventure_MapConfigLine> NextCellOf(const DevValue& lord, const DevValue& run) {
    Ptr<const Toy_Adventure_MapConfigLine> next;
    for (const Toy_Adventure_MapConfigLine& row : Toy_Adventure_MapConfig::DataList()) {
        const auto touches = [&](const DevValue& cell) {
            return cell["of"] == lord && AreNeighbours(*CellRow(cell["id"].Int()), row);
        };
        const bool isFree = IsOpen(row, run) && !run["cells"].Find("id", row.Id);
        const bool isHigher = !next || next->Floor < row.Floor;
        if (isFree && isHigher && std::ranges::any_of(run["cells"], touches)) next = &row;
    }
    return next;
}

// The companions take turns: each takes another cell, or leaves the first of his two.
void OnCompanion(DevPlayer& player, const DevValue&) {
    if (AdventureState(player)["status"].Int() != Away) return;
    DevValue& run = UpdatedRun(player);
    DevValue companions = AdventureState(player)["team"]["members"];
    companions.RemoveItem(DevValue(player.GameUid));
    run["turns"] += 1;
    const DevValue lord = companions.At(run["turns"].Int() % companions.Size());
    std::vector<DevValue*> cells;
    for (DevValue& cell : run["cells"])
        if (cell["of"] == lord) cells.push_back(&cell);
    const auto isMoving = [&](const DevValue* cell) { return cell->Has("ac") || (*cell)["oc"].Long() > player.Now(); };
    if (std::ranges::any_of(cells, isMoving)) return;
    if (cells.size() > 1)
        GiveUp(player, *cells.front());
    else if (const auto row = NextCellOf(lord, run))
        Occupy(player, Cell(run, row->Id), lord);
    player.Push("adventure.map.data.change", TellMap(player, run));
}

// ---- soldiers ----

DevValue TellWounded(DevPlayer& player, const DevValue& run) {
    const int32_t speed = CureSpeed(player, run), hurt = SumOf(run["hurt"]);
    return {{"m_n", speed},
            {"c_t", Seconds(player.Now()) + hurt * 60 / std::max(speed, 1)},
            {"b_t", Seconds(run["fastCure"].Long())},
            {"a", TellArmy(run)},  // where the client looks for the wounded, and for the others in "army"
            {"army", TellArmy(run)}};
}

DevValue HealFaster(DevPlayer& player, const SFSObject& body) {
    DevValue& run = UpdatedRun(player);
    if (SumOf(run["hurt"]) == 0) throw DevError("hospital_no_wounded");  // they got well meanwhile
    int64_t healed = 0;
    DevRewards costs;
    const DevValue request = body;
    for (const DevValue& stack : request["item"]) {
        const int32_t id = player.ItemByUuid(stack["uuid"].Text())["itemId"].Int(), count = stack["n"].Int();
        constexpr int32_t plaster = 213728, toyHospital = 213732;  // cures, from the weakest to the strongest
        if (id < plaster || id > toyHospital || count < 1) throw DevError("item_use_error");
        healed += int64_t{GoodsRow(id).Para2Num()} * count;
        costs.push_back(DevReward::Goods(id, count));
    }
    player.Take(costs);
    for (const DevReward& cost : costs) player.PushItem(cost.Id);
    Heal(run, static_cast<int32_t>(std::min<int64_t>(healed, SumOf(run["hurt"]))));
    return TellWounded(player, run);
}

// Wounded soldiers may have got well while he chose kinds for the others: they become plain soldiers.
DevValue Adjust(DevPlayer& player, const SFSObject& body) {
    DevValue& run = UpdatedRun(player);
    const DevValue army = ArmyFrom(body);
    int32_t unassigned = SumOf(run["army"]);
    for (int32_t kind = 0; kind < kinds; ++kind) {  // one by one, as the sum of what is asked might overflow
        unassigned -= army[std::to_string(kind)].Int();
        if (unassigned < 0) throw DevError("toyadventure103");  // "Choose a kind for each of your soldiers first."
    }
    for (int32_t kind = 0; kind < kinds; ++kind) run["army"][std::to_string(kind)] = army[std::to_string(kind)].Int();
    run["army"]["0"] += unassigned;
    return {{"army", TellArmy(run)}};
}

// ---- the stage ----

DevValue RaiseLevel(DevPlayer& player, const SFSObject&) {
    DevValue& run = UpdatedRun(player);
    const auto row = Toy_Adventure_BuffConfig::GetDataById(run["level"].Int());
    if (!row || row->Need_Exp < 1 || run["energy"].Int() < row->Need_Exp) throw DevError("adventure_energy_not_enough");
    run["energy"] -= row->Need_Exp;
    run["level"] += 1;
    CountDeed(player, run, "level");
    return {{"lv", run["level"]}, {"e", run["energy"]}};
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    const DevValue& run = UpdatedRun(player);
    const int32_t stage = run["quality"].Int();
    const DevValue reward = stage < 1 ? DevValue::List() : Rules(player)["stages"].At(stage - 1)["reward"];
    return {{"c_lv", stage}, {"q_rwd", reward}, {"t_a", TellTasks(player, run)}};
}

DevValue ClaimTask(DevPlayer& player, const SFSObject& body) {
    DevValue& run = UpdatedRun(player);
    const DevValue tasks = TellTasks(player, run);
    const DevValue* task = tasks.Find("id", body.GetUtfString("id"));
    if (!task || !IsToClaim(*task)) throw DevError("quest_not_complete");
    run["taken"].Add((*task)["id"]);
    return {{"rwd", player.Give(FromRecords((*task)["t_rwd"]))}};
}

DevValue ClaimStage(DevPlayer& player, const SFSObject&) {
    DevValue& run = UpdatedRun(player);
    const int32_t stage = run["quality"].Int();
    const DevValue tasks = TellTasks(player, run);
    if (stage < 1 || !std::ranges::all_of(tasks, [](const DevValue& task) { return task["r"].Bool(); }))
        throw DevError(hasTasksToClaim);
    DevValue stages = Rules(player)["stages"];
    run["quality"] = stage < stages.Size() ? stage + 1 : -1;
    return {{"rwd", player.Give(FromRecords(stages.At(stage - 1)["reward"]))}};
}

// What he hasn't claimed: for the tasks that he has done, and for the stage if these were all.
DevRewards LeftRewards(DevPlayer& player, const DevValue& run) {
    const DevValue tasks = TellTasks(player, run);
    DevRewards unclaimed = RewardsOf(tasks, "t_rwd", IsToClaim);
    const auto isDone = [](const DevValue& task) { return task["r"].Bool() || IsToClaim(task); };
    if (tasks.Size() > 0 && std::ranges::all_of(tasks, isDone))
        Append(unclaimed, FromRecords(Rules(player)["stages"].At(run["quality"].Int() - 1)["reward"]));
    return unclaimed;
}

void OnOver(DevPlayer& player, const DevValue& data) {
    const DevValue run = ActivityRecord(player, adventureId)["run"];
    if (run["since"] != data["since"]) return;
    AsIfRunning(player, adventureId, [&] { LeaveTeam(player); });
    DevRewards rewards = FromRecords(Rules(player)["farewell"]);
    Append(rewards, LeftRewards(player, run));
    if (MailIfOffline(player, adventureId, rewards, "toyadventure82")) return;  // "The adventure is over. These are..."
    player.Push("push.adventure.reward", {{"ra", player.Give(rewards)}});
}

DevValue JoinTeam(DevPlayer& player, const SFSObject& body) {
    constexpr double secondsToBegin = 8;
    if (AdventureState(player)["status"].Int() != NoTeam) throw DevError(hasTeamAlready);
    DevValue teams = TeamsWithRoom(player);
    DevValue* team = teams.Find("uid", body.GetUtfString("uid"));
    if (!team) throw DevError("toyadventure101");  // "No team of your alliance has a free place now..."
    (*team)["members"].Add(player.GameUid);
    SetTeam(player, Member, *team);
    player.Later(secondsToBegin, "adventure.begins");
    return DevValue::Object();
}

DevValue ListReports(DevPlayer& player, const SFSObject&) {
    DevValue& run = UpdatedRun(player);
    run["unread"] = false;
    std::vector<DevValue> reports(run["reports"].begin(), run["reports"].end());
    std::ranges::reverse(reports);
    return {{"list", DevValue::List(reports)}, {"mail", false}};
}

void AddTeams(DevServer& server) {
    server.Handle("create.adventure.team", CreateTeam);
    server.Handle("kick.out.adventure.team", KickOut);
    server.Handle("get.adventure.team.info",
                  [](DevPlayer& player, const SFSObject&) { return TellTeam(player, AdventureState(player)["team"]); });
    server.Handle("alliance.adventure.team", [](DevPlayer& player, const SFSObject&) -> DevValue {
        DevValue teams = DevValue::List();
        for (const DevValue& team : TeamsWithRoom(player)) teams.Add(TellTeam(player, team));
        return {{"list", teams}};
    });
    for (const char* leave : {"dismiss.adventure.team", "quit.adventure.team"})
        server.Handle(leave, [](DevPlayer& player, const SFSObject&) {
            if (AdventureState(player)["status"].Int() == Away) throw DevError(hasTeamAlready);
            LeaveTeam(player);
            return DevValue::Object();
        });
    server.Handle("join.adventure.team", JoinTeam);
    server.On("alliance.left", OnAllianceLeft);
    server.On("adventure.joins", OnJoins);
    server.On("adventure.calls", CallHim);
    server.On("adventure.begins", [](DevPlayer& player, const DevValue&) {
        if (!IsActivityRunning(player, adventureId) || AdventureState(player)["status"].Int() != Member) return;
        BeginAdventure(player);
        player.Push("team.status.change", {{"status", Away}});
    });
    DevNeighbours::AnswerCalls(server, adventureId, Chat::POST_TYPE_TOY_ADVENTURE, "adventure.joins", {.after = 3});
}

void AddTower(DevServer& server) {
    server.Handle("get.adventure.map.data", [](DevPlayer& player, const SFSObject&) {
        const DevValue& state = AdventureState(player);
        if (state["status"].Int() == Leader && state["team"]["members"].Size() >= teamSize) BeginAdventure(player);
        return TellAll(player, UpdatedRun(player));
    });
    server.Handle("adventure.scout", Scout);
    server.Handle("adventure.fight", Fight);
    server.Handle("adventure.abandon", Abandon);
    server.Handle("adventure.mail.list", ListReports);
    server.Handle("adventure.random.event.history.get", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"r_s", UpdatedRun(player)["events"]}};
    });
    server.Handle("adventure.hurt.army.panel.get",
                  [](DevPlayer& player, const SFSObject&) { return TellWounded(player, UpdatedRun(player)); });
    server.Handle("adventure.hurt.speed", HealFaster);
    server.Handle("adventure.adjust.soldier", Adjust);
    server.Handle("adventure.level.upgrade", RaiseLevel);
    server.Handle("adventure.task.panel", TellPanel);
    server.Handle("adventure.task.rwd.get", ClaimTask);
    server.Handle("adventure.quality.rwd.get", ClaimStage);
    server.Handle("adventure.terminate", [](DevPlayer& player, const SFSObject&) {
        const DevValue& run = UpdatedRun(player);
        if (run["quality"].Int() > 0) throw DevError(hasTasksToClaim);
        OnOver(player, {{"since", run["since"]}});  // it brings the same as when its time is up
        return DevValue::Object();
    });
    server.On("adventure.over", OnOver);
    server.On("adventure.companion", OnCompanion);
}

}  // namespace ToyTower
}  // namespace

void AddToyAdventureHandlers(DevServer& server) {
    ToyTower::AddTeams(server);
    ToyTower::AddTower(server);
    OnActivityLogin(server, ToyTower::adventureId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        element["status"] = state["status"].Int();
        DevNeighbours::KeepBusy(player, ToyTower::adventureId, "adventure.companion", 45);
        if (!state["called"].Bool())
            DevNeighbours::Act(player, ToyTower::adventureId, "adventure.calls", {.after = 30, .areAllies = true});
    });
}
