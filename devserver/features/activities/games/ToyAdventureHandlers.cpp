// The toy adventure's tower. Each of the team holds a cell at its foot, and climbs from there. Energy and wounded
// soldiers change with time, and his companions climb, too.
#include "devserver/features/activities/games/ToyAdventures.h"
#include "devserver/features/city/ItemHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"

namespace {
namespace ToyClimb {

using namespace DevToyAdventure;

constexpr const char* hasTasksToClaim = "toyadventure96";  // "Claim the rewards of all tasks first."

// ---- a cell ----

void Occupy(DevPlayer& player, DevValue& cell, const DevValue& lord) {
    // Until "oc" the cell brings its lord no energy, and OnCompanion starts nothing new for a
    // companion who holds it.
    const int64_t end = player.Now() + Rules(player)["occupy"].Long() * 1000;
    cell.Merge({{"of", lord}, {"blood", 0}, {"oc", end}});
    // A beaten monster must not recover: with "rt" left, UpdatedRun would later set the blood of
    // the occupied cell back to 100.
    cell.Remove("rt");
}

// Only sets the time. UpdatedRun removes the cell once "ac" has passed; until then it keeps its
// lord, so it counts for CheckReach and for the limit in CheckFight, but brings no energy.
void GiveUp(DevPlayer& player, DevValue& cell) { cell["ac"] = player.Now() + Rules(player)["giveUp"].Long() * 1000; }

// A cell is in reach if it has no lord and lies beside one that has. Whose cell that is doesn't
// matter: those of the companions open the way, too.
void CheckReach(DevValue& run, const CellRow& row) {
    const DevValue* cell = run["cells"].Find("id", row.Id);
    const bool isOccupied = cell && cell->Has("of");
    const auto touches = [&](const DevValue& each) {
        return each.Has("of") && AreNeighbours(*RowOf(each["id"].Int()), row);
    };
    if (isOccupied || std::ranges::none_of(run["cells"], touches)) throw DevError(isOutOfReach);
}

DevValue Scout(DevPlayer& player, const SFSObject& body) {
    DevValue& run = UpdatedRun(player);
    const auto row = RowOf(body.EnsureGetInt("id"));
    CheckReach(run, *row);
    if (const DevValue* cell = run["cells"].Find("id", row->Id); cell && (*cell)["scouted"].Bool())
        throw DevError("toyadventure_scouted");  // "The cell is scouted."
    const int32_t price = run["free"].Int() > 0 ? 0 : Rules(player)["scoutEnergy"].Int();
    if (run["energy"].Int() < price) throw DevError("adventure_energy_not_enough");
    if (price == 0) run["free"] -= 1;
    run["energy"] -= price;
    CellOf(run, row->Id)["scouted"] = true;
    CountDeed(player, run, "scout");
    return TellAll(player, run);
}

// Soldiers (0) beat planes (2), planes tanks (1), and tanks soldiers.
double ForceOf(const DevValue& army, int32_t monster, double bonus) {
    constexpr double advantage = 1.5;
    double force = 0;
    // (kind + 2) % kinds is the kind that this one beats. 100 soldiers (0) count as 150 against
    // planes (2), as (0 + 2) % 3 is 2, and as 100 against the others. A bonus of 0.1 turns the 150
    // into 165.
    for (int32_t kind = 0; kind < kinds; ++kind)
        force += army[std::to_string(kind)].Int() * ((kind + 2) % kinds == monster ? advantage : 1);
    return force * (1 + bonus);
}

// Checks just kinds and counts; whether he has so many soldiers is up to CheckFight and Adjust. A
// kind that is listed twice counts with its last number. An empty list gives an empty army, which
// CheckFight refuses, while Adjust turns all soldiers into plain ones.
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
    // The events come in turn, not by chance: of 8, the 3rd victory brings the one at index 1, the
    // 6th that at 2, and the 24th that at 0. Where HigherLevel was removed, those behind it move
    // up.
    const DevValue event = events.At(victories / victoriesPerEvent % events.Size());
    const int32_t value = event["p"].Int();
    switch (event["id"].Int()) {
        case CureAll: Heal(run, SumOf(run["hurt"])); break;
        case MoreArmy: run["army"]["0"] += value; break;
        case MoreEnergy: run["energy"] += value; break;
        case MoreScouting: run["free"] += 1; break;
        case FasterEnergy: run["moreEnergy"] += value; break;
        case HigherLevel: run["level"] += value; break;
        // Here the value is in hours. The end is set anew, so a second event replaces what is left
        // of the first.
        case MoreCells: run["moreCells"] = player.Now() + value * HourMs; break;
        // CureSpeed doubles it: the event's 100 % are only shown.
        case FasterCure: run["fastCure"] = player.Now() + HourMs; break;
    }
    run["events"].Add(event.With({{"t", Seconds(player.Now())}}));
    player.Push("push.adventure.random.event", {{"t", event["id"]}, {"v", std::to_string(value)}});
}

void CheckFight(DevPlayer& player, DevValue& run, const CellRow& row, const DevValue& army) {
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
        // Rounded down for each kind: of 7 sent at a share of 0.6, 4 are wounded and 3 come back
        // well, while a single soldier isn't hurt. Fight passes 0.6 at most.
        const int32_t sent = army[key].Int(), hurt = static_cast<int32_t>(sent * share);
        // Soldiers don't leave "army" for a fight. Wounding moves them to "hurt", and Heal moves
        // them back, so neither changes the sum of both.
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
    // The one bonus is told once for each attribute. It is rounded, as 0.29 * 100 is slightly
    // below 29 in floating point, and a plain cast would make it 28.
    for (const int32_t attribute : {3, 4, 5})  // attack, defence, life
        buffs.Add({{"id", attribute}, {"v", static_cast<int32_t>(std::lround(bonus * 100))}});
    return buffs;
}

DevValue Fight(DevPlayer& player, const SFSObject& body) {
    constexpr double shareLostByVictory = 0.4, shareLostByDefeat = 0.6;
    DevValue& run = UpdatedRun(player);
    const auto row = RowOf(body.EnsureGetInt("id"));
    const DevValue army = ArmyFrom(body), monster = MonsterOf(*row);
    CheckFight(player, run, *row, army);

    DevValue& cell = CellOf(run, row->Id);
    const auto level = Toy_Adventure_BuffConfig::GetDataById(run["level"].Int());
    const double bonus = level ? level->Buff : 0, force = ForceOf(army, monster["t"].Int(), bonus);
    // Blood is the percentage of the monster's soldiers that is left: 120 of them at blood 50
    // defend with 60.
    const double defence = monster["n"].Int() * cell["blood"].Double() / 100;
    const bool isWon = force >= defence;
    // The clearer the victory, the fewer are wounded: a defence of 60 against a force of 120 gives
    // 0.4 * 60 / 120 = 0.2, and a draw, which counts as won, gives 0.4. A defeat costs 0.6
    // whatever the force was.
    const double share = isWon ? shareLostByVictory * defence / force : shareLostByDefeat;

    const DevValue sentBack = Wound(run, army, share);
    cell["scouted"] = true;
    // After a defeat, the percentage of the full number that is left: 100 monsters at blood 80
    // defend with 80, a force of 30 leaves 50 of them, so the blood is 50. It is 1 at least, as
    // the monster isn't beaten. The next attack meets it weakened unless "rt" has passed.
    const int32_t blood = isWon ? 0 : std::max(static_cast<int32_t>(100 * (defence - force) / monster["n"].Int()), 1);
    if (isWon)
        Occupy(player, cell, player.GameUid);
    else
        cell.Merge({{"blood", blood}, {"rt", player.Now() + Rules(player)["recover"].Long() * 1000}});

    // Kept before the random event below, which might raise the level that the report names.
    KeepReport(run, {{"id", row->Id},
                     {"ml", run["level"]},
                     {"create_time", player.Now()},
                     {"m", {{"t", monster["t"]}, {"n", monster["n"].Int() * blood / 100}, {"blood", blood}}},
                     {"buff", TellBonus(bonus)},
                     {"army", sentBack}});
    if (isWon) {
        // Comes first, as RaiseRandomEvent reads the number of victories that this raises.
        CountDeed(player, run, "win");
        RaiseRandomEvent(player, run);
    }
    return TellAll(player, run);
}

DevValue Abandon(DevPlayer& player, const SFSObject& body) {
    DevValue& run = UpdatedRun(player);
    DevValue& cell = run["cells"].Get("id", body.EnsureGetInt("grid"));
    // Cells with "ac" are on their way out already. As they don't count, he can neither give one
    // up twice nor lose all his cells by giving them up in quick succession.
    const auto isKept = [&](const DevValue& each) { return each["of"] == DevValue(player.GameUid) && !each.Has("ac"); };
    // "You can't give up your last cell."
    if (!isKept(cell) || std::ranges::count_if(run["cells"], isKept) < 2) throw DevError("toyadventure104");
    GiveUp(player, cell);
    return TellMap(player, run);
}

// ---- his companions ----

// The highest open cell beside those of this lord. Cells that the player has scouted are left to him.
Ptr<const CellRow> NextCellOf(const DevValue& lord, const DevValue& run) {
    Ptr<const CellRow> next;
    for (const CellRow& row : Toy_Adventure_MapConfig::DataList()) {
        const auto touches = [&](const DevValue& cell) {
            return cell["of"] == lord && AreNeighbours(*RowOf(cell["id"].Int()), row);
        };
        // Any record rules a cell out, also that of a fight or of another lord. The stage that the
        // player has reached limits his companions, too.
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
    // Counted even if this companion then does nothing, so that one who waits doesn't hold up the
    // other: with two of them, turn 1 is index 1 and turn 2 is index 0.
    run["turns"] += 1;
    const DevValue lord = companions.At(run["turns"].Int() % companions.Size());
    // These point into the run, so that GiveUp changes the cell itself. They aren't used after
    // CellOf, which may add a cell to the list.
    std::vector<DevValue*> cells;
    for (DevValue& cell : run["cells"])
        if (cell["of"] == lord) cells.push_back(&cell);
    const auto isMoving = [&](const DevValue* cell) { return cell->Has("ac") || (*cell)["oc"].Long() > player.Now(); };
    if (std::ranges::any_of(cells, isMoving)) return;
    if (cells.size() > 1)
        GiveUp(player, *cells.front());
    else if (const auto row = NextCellOf(lord, run))
        Occupy(player, CellOf(run, row->Id), lord);
    player.Push("adventure.map.data.change", TellMap(player, run));
}

// ---- soldiers ----

DevValue TellWounded(DevPlayer& player, const DevValue& run) {
    const int32_t speed = CureSpeed(player, run), hurt = SumOf(run["hurt"]);
    // The speed is in soldiers per minute: 25 wounded at a speed of 10 take 25 * 60 / 10 = 150
    // seconds.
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
    // Taken only after each stack has passed the checks, and before anyone is healed: if this
    // throws, nobody gets well.
    player.Take(costs);
    for (const DevReward& cost : costs) player.PushItem(cost.Id);
    // Cut to the number of wounded before the cast. What the cures could heal beyond that is lost:
    // 500 for 320 wounded heals 320.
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
    // With 100 soldiers, and 40, 30 and 20 asked for, 10 are left over, so kind 0 ends up with 50.
    run["army"]["0"] += unassigned;
    return {{"army", TellArmy(run)}};
}

// ---- the stage ----

DevValue RaiseLevel(DevPlayer& player, const SFSObject&) {
    DevValue& run = UpdatedRun(player);
    // The row of the present level holds the price of the next one. A price below 1 means that the
    // level can't be raised, however much energy he has.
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
    // Noted before the reward is given. TellTasks then sets "r" for this task, so a second claim
    // fails in IsToClaim.
    run["taken"].Add((*task)["id"]);
    return {{"rwd", player.Give(FromRecords((*task)["t_rwd"]))}};
}

DevValue ClaimStage(DevPlayer& player, const SFSObject&) {
    DevValue& run = UpdatedRun(player);
    const int32_t stage = run["quality"].Int();
    if (!IsStageToClaim(run, TellTasks(player, run))) throw DevError(hasTasksToClaim);
    DevValue stages = Rules(player)["stages"];
    // With 3 stages, "quality" goes from 1 to 2 to 3 and then to -1, where all cells are open and
    // no tasks are left. The local stage keeps the old number, by which the reward is found below.
    run["quality"] = stage < stages.Size() ? stage + 1 : -1;
    return {{"rwd", player.Give(FromRecords(stages.At(stage - 1)["reward"]))}};
}

// What he hasn't claimed: for the tasks that he has done, and for the stage if these were all.
DevRewards LeftRewards(DevPlayer& player, const DevValue& run) {
    const DevValue tasks = TellTasks(player, run);
    DevRewards unclaimed = RewardsOf(tasks, "t_rwd", IsToClaim);
    // Unlike in IsStageToClaim, a task that is done but not claimed counts here, too, as its
    // reward is handed over along with that of the stage.
    const auto isDone = [](const DevValue& task) { return task["r"].Bool() || IsToClaim(task); };
    // After the last stage the list is empty: all_of would be true for it, and the index would be
    // -2.
    if (tasks.Size() > 0 && std::ranges::all_of(tasks, isDone))
        Append(unclaimed, FromRecords(Rules(player)["stages"].At(run["quality"].Int() - 1)["reward"]));
    return unclaimed;
}

void OnOver(DevPlayer& player, const DevValue& data) {
    const DevValue run = ActivityRecord(player, adventureId)["run"];
    // The timer of a run that he has ended himself still fires. By then "since" is gone or belongs
    // to a later run, so he isn't rewarded twice.
    if (run["since"] != data["since"]) return;
    AsIfRunning(player, adventureId, [&] { LeaveTeam(player); });
    DevRewards rewards = FromRecords(Rules(player)["farewell"]);
    Append(rewards, LeftRewards(player, run));
    if (MailIfOffline(player, adventureId, rewards, "toyadventure82")) return;  // "The adventure is over. These are..."
    player.Push("push.adventure.reward", {{"ra", player.Give(rewards)}});
}

DevValue ListReports(DevPlayer& player, const SFSObject&) {
    DevValue& run = UpdatedRun(player);
    run["unread"] = false;
    // Turned round in a copy, newest first: in the run the oldest must stay in front, where
    // KeepReport drops it.
    std::vector<DevValue> reports(run["reports"].begin(), run["reports"].end());
    std::ranges::reverse(reports);
    return {{"list", DevValue::List(reports)}, {"mail", false}};
}

}  // namespace ToyClimb
}  // namespace

void AddToyAdventureHandlers(DevServer& server) {
    using namespace ToyClimb;
    server.Handle("get.adventure.map.data", [](DevPlayer& player, const SFSObject&) {
        const DevValue& state = AdventureState(player);
        // A leader sets out by opening the map with a full team, a member through
        // "adventure.begins". Whoever isn't away after this gets the error of UpdatedRun.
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
    OnActivityLogin(server, adventureId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        element["status"] = state["status"].Int();
        DevNeighbours::KeepBusy(player, adventureId, "adventure.companion", 45);
        // "called" lies beside the run, not in it, so LeaveTeam keeps it, and leaving a team
        // doesn't bring another call.
        if (!state["called"].Bool())
            DevNeighbours::Act(player, adventureId, "adventure.calls", {.after = 30, .areAllies = true});
    });
}
