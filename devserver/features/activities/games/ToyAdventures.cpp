/*
 * Keeps the state of a climb and works out what time has changed in it. BeginAdventure fills the
 * run in the player's activity state, and LeaveTeam removes it. In between no timer updates it:
 * UpdatedRun adds the energy, cures and recoveries since the last call, so it has to come before
 * the run is read or changed. Cells have a record only once something has happened to them; their
 * place and their monster come from the map's table. The Tell functions turn all this into data
 * for the client, with times in seconds instead of milliseconds.
 */
#include "devserver/features/activities/games/ToyAdventures.h"

namespace DevToyAdventure {

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["toyAdventure"]; }
DevValue& AdventureState(DevPlayer& player) { return ActivityState(player, adventureId); }

void LeaveTeam(DevPlayer& player) {
    DevValue& state = AdventureState(player);
    state["status"] = NoTeam;
    for (const char* key : {"team", "run"}) state.Remove(key);
}

// ---- cells ----

Ptr<const CellRow> RowOf(int32_t id) {
    // Throws rather than returning null, so callers use the result without a check.
    const auto row = Toy_Adventure_MapConfig::GetDataById(id);
    if (!row) throw DevError(isOutOfReach);
    return row;
}

// The tower's cells lie like bricks: each stands on two of the floor below.
bool AreNeighbours(const CellRow& a, const CellRow& b) {
    if (a.Floor == b.Floor) return std::abs(a.Seq - b.Seq) == 1;
    const auto& low = a.Floor < b.Floor ? a : b;
    const auto& high = a.Floor < b.Floor ? b : a;
    // Seq 3 on floor 2 stands on Seq 3 and 4 of floor 1.
    return high.Floor - low.Floor == 1 && (low.Seq == high.Seq || low.Seq == high.Seq + 1);
}

DevValue MonsterOf(const CellRow& row) {
    constexpr int32_t soldiersPerFloor = 20;
    // Multiplied before it is halved, as these are whole numbers: floor 3 has 3 * 20 * 2 / 2 = 60,
    // and a boss there 3 * 20 * 3 / 2 = 90.
    return {{"t", row.Id % kinds}, {"n", row.Floor * soldiersPerFloor * (row.Boss == 1 ? 3 : 2) / 2}};
}

bool IsOpen(const CellRow& row, const DevValue& run) {
    const int32_t stage = run["quality"].Int();
    return stage < 0 || stage >= row.Quality;
}

DevValue& CellOf(DevValue& run, int32_t id) {
    DevValue& cell = run["cells"].Ensure("id", id);
    if (!cell.Has("blood")) cell["blood"] = 100;
    return cell;
}

// ---- what changes with time ----

namespace {

int32_t CellAt(int32_t floor, int32_t seq) {
    for (const auto* row : Toy_Adventure_MapConfig::AllBy<&CellRow::Floor>(floor))
        if (row->Seq == seq) return row->Id;
    return 0;
}

bool IsProducing(DevPlayer& player, const DevValue& cell) {
    // BeginAdventure sets no "oc" on the first cells, so they bring energy at once.
    return cell["of"] == DevValue(player.GameUid) && cell["oc"].Long() <= player.Now() && !cell.Has("ac");
}

int32_t EnergySpeed(DevPlayer& player, const DevValue& run) {
    int32_t speed = 0;
    for (const DevValue& cell : run["cells"])
        if (IsProducing(player, cell)) speed += RowOf(cell["id"].Int())->Produce_Minutes;
    // 15 a minute with 50 % more are 15 * 150 / 100 = 22, rounded down.
    return speed * (100 + run["moreEnergy"].Int()) / 100;
}

}  // namespace

void BeginAdventure(DevPlayer& player) {
    constexpr int32_t firstSeqs[] = {9, 5, 2};  // the team's cells on the first floor
    DevValue& state = AdventureState(player);
    state["status"] = Away;
    // "since" tells this run from others; "at" is the time up to which UpdatedRun has counted.
    state["run"] = DevValue(Rules(player)["run"]).With({{"since", player.Now()}, {"at", player.Now()}});
    std::vector<DevValue> lords(state["team"]["members"].begin(), state["team"]["members"].end());
    // He gets the last of them, whichever his seat in the team is: ToyAdventureTest begins there.
    std::ranges::stable_sort(lords, {}, [&](const DevValue& uid) { return uid.Text() == player.GameUid ? 1 : 0; });
    // If he leads a team with A and B, the order is now A, B, he: A gets Seq 9, B gets 5, and he
    // gets 2.
    for (size_t i = 0; i < lords.size() && i < std::size(firstSeqs); ++i)
        CellOf(state["run"], CellAt(1, firstSeqs[i]))["of"] = lords[i];
    // It ends with the event at the latest.
    const int64_t end = std::min(player.Now() + Rules(player)["seconds"].Long() * 1000,
                                 RunningActivity(player, adventureId)["endTime"].Long());
    player.LaterAt(end, "adventure.over", {{"since", state["run"]["since"]}});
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
        // The kinds get well one after the other: a count of 10 for 4, 8 and 5 wounded heals 4, 6
        // and 0. A count beyond the wounded has no effect.
        const int32_t healed = std::min(count, run["hurt"][key].Int());
        run["hurt"][key] -= healed;
        run["army"][key] += healed;
        count -= healed;
    }
}

// Only full minutes are counted, the rest next time.
DevValue& UpdatedRun(DevPlayer& player) {
    DevValue& run = AdventureState(player)["run"];
    if (AdventureState(player)["status"].Int() != Away)
        throw DevError("toyadventure12");  // "Your team isn't complete. Three..."
    const auto isGivenUp = [&](const DevValue& cell) { return cell.Has("ac") && cell["ac"].Long() <= player.Now(); };
    const int32_t minutes = static_cast<int32_t>((player.Now() - run["at"].Long()) / MinuteMs);
    const int32_t energy = run["energy"].Int() + minutes * EnergySpeed(player, run);
    run["energy"] = std::min(energy, Rules(player)["mostEnergy"].Int());
    // After 150 seconds 2 minutes count, and "at" moves on by 120 seconds, not to the present:
    // otherwise frequent calls would lose the rest each time and bring nothing.
    run["at"] += minutes * MinuteMs;
    Heal(run, minutes * CureSpeed(player, run));
    // With the record goes all that was known of the cell. CellOf later makes a new one, unscouted
    // and with blood 100.
    run["cells"].RemoveIf(isGivenUp);
    for (DevValue& cell : run["cells"]) {
        if (!cell.Has("rt") || cell["rt"].Long() > player.Now()) continue;
        cell["blood"] = 100;
        cell.Remove("rt");
    }
    return run;
}

// ---- tasks of the present stage ----

DevValue TellTasks(DevPlayer& player, const DevValue& run) {
    DevValue tasks = DevValue::List();
    const int32_t stage = run["quality"].Int();
    if (stage < 1) return tasks;
    DevValue stages = Rules(player)["stages"];
    // Deeds are counted from the start of the run, not of the stage, so earlier ones count here,
    // too. "of" is the name that CountDeed gets for the deed, and "c" stops at the number asked
    // for.
    for (const DevValue& task : stages.At(stage - 1)["tasks"])
        tasks.Add(task.With({{"c", std::min(run["deeds"][task["of"].Text()].Int(), task["a"].Int())},
                             {"r", run["taken"].Contains(task["id"])}}));
    return tasks;
}

bool IsToClaim(const DevValue& task) { return !task["r"].Bool() && task["c"].Int() >= task["a"].Int(); }

bool IsStageToClaim(const DevValue& run, const DevValue& tasks) {
    // After the last stage the list is empty and all_of would be true, so the stage is checked
    // first.
    return run["quality"].Int() > 0 &&
           std::ranges::all_of(tasks, [](const DevValue& task) { return task["r"].Bool(); });
}

void CountDeed(DevPlayer& player, DevValue& run, const char* deed) {
    // Counted before and after the deed, so that the push goes out just when a task gets done: if
    // it asks for 3 victories, the third raises the count, the fourth doesn't.
    const auto toClaim = [&] { return std::ranges::count_if(TellTasks(player, run), IsToClaim); };
    const auto before = toClaim();
    run["deeds"][deed] += 1;
    if (toClaim() > before) player.Push("push.adventure.task.complete", DevValue::Object());
}

// ---- data for the client ----

// Rounded up, so that the time has also passed on the server when the client's countdown ends.
int32_t Seconds(int64_t milliseconds) { return static_cast<int32_t>((milliseconds + 999) / 1000); }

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
        // The monster of a cell that isn't scouted is left out, so the client can't show it.
        if (cell["scouted"].Bool()) record.Merge(MonsterOf(*RowOf(cell["id"].Int())));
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

namespace {

DevValue TellStage(DevPlayer& player, const DevValue& run) {
    const DevValue& rules = Rules(player);
    const DevValue tasks = TellTasks(player, run);
    return {{"quality", run["quality"]},
            {"m_lv", run["level"]},
            {"spd", EnergySpeed(player, run)},
            {"cur_energy", run["energy"].Int()},
            {"max_energy", rules["mostEnergy"]},
            {"scout_energy", rules["scoutEnergy"]},
            {"freeScout", run["free"].Int()},
            {"mail", run["unread"].Bool()},
            {"u_t_b",  // the red dot of the tasks
             std::ranges::any_of(tasks, IsToClaim) || IsStageToClaim(run, tasks)}};
}

}  // namespace

DevValue TellAll(DevPlayer& player, const DevValue& run) {
    return TellStage(player, run).With(TellMap(player, run)).With({{"army", TellArmy(run)}});
}

}  // namespace DevToyAdventure
