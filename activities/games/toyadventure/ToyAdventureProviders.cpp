/*
 * Turns the replies of the server into the state that the views show, and answers questions about
 * it. The stage provider copies fields and works out its red dot from them. The map provider
 * rebuilds its cells, derives which ones he can reach from who holds what, and only then tells its
 * listeners. The soldier provider keeps one model for each config row, and the place of a model in
 * the list is its type, so the replies can address it by index.
 */
#include "activities/games/toyadventure/ToyAdventureProviders.h"

#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"

namespace ToyAdventure {

// ---- the stage ----

void ToyAdventureDataProvider::ParseFrom(const SFSObject& data) {
    data.Take("mail", MailRedPoint).Take("u_t_b", TaskRedPoint).Take("quality", Quality).Take("m_lv", Level);
    data.Take("max_energy", MaxEnergy).Take("spd", Spd).Take("cur_energy", CurEnergy);
    data.Take("scout_energy", ScoutEnergy).Take("freeScout", FreeScoutNum).Take("list", BattleReportModels);
    data.Take("r_s", BuffModels);
    // The times are negated to sort downwards: 100, 300 and 200 become -100, -300 and -200, which
    // puts 300 first.
    SortByKey(BuffModels, [](const Ref<ToyAdventureBuffModel>& event) { return -event->Time; });
    // Must follow the reading of the fields, because the dot depends on both Level and CurEnergy.
    RefreshStageRedPoint();
}

Ptr<const Toy_Adventure_BuffConfigLine> ToyAdventureDataProvider::GetCurLevelCfg() const {
    return Toy_Adventure_BuffConfig::GetDataById(Level);
}

void ToyAdventureDataProvider::RefreshStageRedPoint() {
    const auto row = GetCurLevelCfg();
    // The dot is lit when the energy covers the need: with Need_Exp 50 it is lit at 50 but not at
    // 49. A level without a row, or one whose need is below 1, leaves it dark.
    StageRedPoint.SetValue(row && row->Need_Exp >= 1 && CurEnergy.Value() >= row->Need_Exp);
}

// ---- the map ----

// The server sends all cells each time: without "occupy_info" nobody holds any, and what he can reach stays as it was.
void ToyAdventureMonsterDataProvider::ParseFrom(const SFSObject& data) {
    const auto take = [this](const SFSArray& cells) {
        for (const SFSObject& each : cells.Objects()) {
            const Ref<ToyAdventureMonsterModel> cell = Make<ToyAdventureMonsterModel>();
            cell->ParseFrom(each);
            // Ids that the config doesn't know are dropped, so the cells stored here have a row. A
            // later entry with the same id replaces the earlier one.
            if (Toy_Adventure_MapConfig::GetDataById(cell->Id)) mMonsterModels[cell->Id] = cell;
        }
    };
    mMonsterModels.clear();
    data.Take("occupy_add_et", mExtraCellUntil);
    take(data.GetSFSArray("active_info"));
    if (data.ContainsKey("occupy_info")) {
        // Read after "active_info", so a cell that appears in both lists ends up as the occupied
        // one.
        take(data.GetSFSArray("occupy_info"));
        // Needs both lists in place, since it looks for the holders among the stored models and
        // changes the states of the cells around them.
        OpenReachableCells();
    }
    // Comes last, because the listeners read the cells and the reachable ones at once.
    Changed.OnNext();
}

std::vector<Ptr<const Toy_Adventure_MapConfigLine>> ToyAdventureMonsterDataProvider::GetFloorCellList(int32_t floor) {
    std::vector<Ptr<const Toy_Adventure_MapConfigLine>> cells;
    for (const auto* row : Toy_Adventure_MapConfig::AllBy<&Toy_Adventure_MapConfigLine::Floor>(floor))
        cells.push_back(row);
    // Puts the cells in the order of their Seq, which the views show from the first item on.
    SortByKey(cells, [](const auto& row) { return row->Seq; });
    return cells;
}

// Each floor is shifted against the one below it, so a cell touches two cells below, two beside it
// and two above. Cell 3-2 has 2-2 and 2-3 below, 3-1 and 3-3 beside it, 4-1 and 4-2 above. The
// relation holds both ways: 4-1 lists 3-1 and 3-2 in turn.
std::vector<int32_t> ToyAdventureMonsterDataProvider::GetNeighorList(int32_t id) {
    const auto cell = Toy_Adventure_MapConfig::GetDataById(id);
    if (!cell) return {};
    std::vector<int32_t> neighbours;
    const auto add = [&](int32_t floor, int32_t first, int32_t second) {
        // Neighbours are looked up among the rows that exist, so positions beyond the edge of the
        // tower or on a floor without cells just find nothing.
        for (const auto& row : GetFloorCellList(floor))
            if (row->Seq == first || row->Seq == second) neighbours.push_back(row->Id);
    };
    add(cell->Floor - 1, cell->Seq, cell->Seq + 1);
    add(cell->Floor, cell->Seq - 1, cell->Seq + 1);
    add(cell->Floor + 1, cell->Seq - 1, cell->Seq);
    return neighbours;
}

// A cell that the server hasn't sent is an empty one.
Ref<ToyAdventureMonsterModel> ToyAdventureMonsterDataProvider::GetMonsterModel(int32_t id) {
    // The lookup inserts a null entry for an unknown id, and the reference lets the code below
    // fill that entry in place. Asking for a cell can therefore make the map grow, which is why
    // this method isn't const.
    Ref<ToyAdventureMonsterModel>& model = mMonsterModels[id];
    if (!model) {
        model = Make<ToyAdventureMonsterModel>();
        model->Id = id;
    }
    return model;
}

void ToyAdventureMonsterDataProvider::OpenAround(int32_t id) {
    for (const int32_t neighbour : GetNeighorList(id)) {
        const Ref<ToyAdventureMonsterModel> model = GetMonsterModel(neighbour);
        // A held cell keeps its state and doesn't enter the reachable set, so IsSelfRange is false
        // for his own cells too.
        if (model->IsHeld()) continue;
        model->State = EnumToyAdventureMonsterCellState::Unlock;
        mReachableCells.insert(neighbour);
    }
}

namespace {

bool DoCellsTouch(const std::set<int32_t>& cells, const std::set<int32_t>& others) {
    return std::ranges::any_of(cells, [&](int32_t cell) {
        // Stops at the first cell with a neighbour among the others. If either set is empty, the
        // answer is false.
        const std::vector<int32_t> neighbours = ToyAdventureMonsterDataProvider::GetNeighorList(cell);
        return std::ranges::find_first_of(neighbours, others) != neighbours.end();
    });
}

}  // namespace

// He reaches what lies beside his own cells, and beside those of each ally whose cells touch his.
void ToyAdventureMonsterDataProvider::OpenReachableCells() {
    // The ids are gathered before anything is opened, because OpenAround can add models to the map
    // that this loop walks through.
    std::set<int32_t> ownCells;
    std::map<std::string, std::set<int32_t>> cellsOfAllies;
    for (const auto& [id, model] : mMonsterModels) {
        if (model->Owner == EnumToyAdventureMonsterCellOwner::Self) ownCells.insert(id);
        if (model->Owner == EnumToyAdventureMonsterCellOwner::Alliance) cellsOfAllies[model->Name].insert(id);
    }
    // Built afresh from the current holders, so cells beside a holding that was lost drop out.
    mReachableCells.clear();
    for (const int32_t id : ownCells) OpenAround(id);
    for (const auto& [name, cells] : cellsOfAllies) {
        // One touching cell opens the surroundings of the ally's whole holding. If he holds 3-3
        // and an ally holds 3-1 and 3-2, the touch at 3-2 also opens 2-1 beside 3-1. An ally who
        // touches only another ally doesn't count.
        if (!DoCellsTouch(cells, ownCells)) continue;
        for (const int32_t id : cells) OpenAround(id);
    }
}

int32_t ToyAdventureMonsterDataProvider::GetMaxCellCount() const {
    // The extra cell raises the limit from 2 to 3, and it ends at the very second stored in
    // mExtraCellUntil.
    return TimeHelper::GetWorldTimestampInSec() < mExtraCellUntil ? MaxCellCount + 1 : MaxCellCount;
}

// The cells that he holds, whose states are in the order of the enumeration: being occupied, occupied, being given up.
int32_t ToyAdventureMonsterDataProvider::CountOwn(EnumToyAdventureMonsterCellState lastState) const {
    return static_cast<int32_t>(std::ranges::count_if(mMonsterModels, [lastState](const auto& entry) {
        const ToyAdventureMonsterModel& cell = *entry.second;
        // The comparison relies on the order of the enumeration, so a state inserted or moved
        // there changes both limits below.
        return cell.Owner == EnumToyAdventureMonsterCellOwner::Self && cell.IsHeld() && cell.GetState() <= lastState;
    }));
}

bool ToyAdventureMonsterDataProvider::IsMaxCellLimit() const {
    // A cell that is being given up still takes a place: one occupied and one on its way out make
    // 2, which reaches the usual limit.
    return CountOwn(EnumToyAdventureMonsterCellState::GivingUp) >= GetMaxCellCount();
}

bool ToyAdventureMonsterDataProvider::IsMinCellLimit() const {
    // Cells being given up are left out here. With one occupied and one already on its way out the
    // count is 1, so the last one is kept.
    return CountOwn(EnumToyAdventureMonsterCellState::Occupied) < 2;
}

bool ToyAdventureMonsterDataProvider::IsVictory(int32_t id) {
    const Ref<ToyAdventureMonsterModel> cell = GetMonsterModel(id);
    // Either sign is enough: the cell is his already, or its Blood has fallen below 1.
    return cell->Owner == EnumToyAdventureMonsterCellOwner::Self || cell->Blood < 1;
}

int32_t ToyAdventureMonsterDataProvider::NextChange() const {
    int32_t next = 0;
    for (const auto& [id, cell] : mMonsterModels) {
        const bool isAllyOccupying = cell->GetState() == EnumToyAdventureMonsterCellState::UnderOccupation &&
                                     cell->Owner != EnumToyAdventureMonsterCellOwner::Self;
        const int32_t end = cell->PhaseEnd();
        if (isAllyOccupying || end == 0) continue;
        // The first end is taken as it is, because a minimum with the starting 0 would stay 0.
        // Ends of 500 and 300 give 300.
        next = next == 0 ? end : std::min(next, end);
    }
    return next;
}

// ---- soldiers ----

ToyAdventureSoliderDataProvider::ToyAdventureSoliderDataProvider() {
    // The size of the list before the insertion serves as the type: the first row gets 0, the
    // second 1. SetArmy, SetWoundArmy and the soldier screen rely on this match of type and index.
    // Config points to the row itself, so the table must outlive the models.
    for (const Toy_Adventure_ArmyConfigLine& row : Toy_Adventure_ArmyConfig::DataList())
        SoliderModels.push_back(
            {.Id = EnumToyAdventureSoliderType{static_cast<int32_t>(SoliderModels.size())}, .Config = &row});
}

void ToyAdventureSoliderDataProvider::SetArmy(const SFSObject& data) {
    // The reply names only the kinds that he has, so the others must be set to zero first.
    for (ToyAdventureSoliderModel& model : SoliderModels) model.CurSolider = 0;
    for (const SFSObject& army : data.GetSFSArray("army").Objects()) {
        // The cast turns a negative type into a huge number, so the one comparison below rejects
        // it as well as a type that is too high.
        const size_t type = static_cast<size_t>(army.EnsureGetInt("t"));
        if (type < SoliderModels.size()) SoliderModels[type].CurSolider = army.EnsureGetInt("n");
    }
}

// Kinds that the server leaves out keep their wounded.
void ToyAdventureSoliderDataProvider::SetWoundArmy(const SFSObject& data) {
    // BuffEndTime is reactive, so a new value reaches the soldier screen from here, before the
    // wounded below are read.
    data.Take("m_n", CureSpeed).Take("c_t", CureEndTime).Take("b_t", BuffEndTime);
    for (const SFSObject& army : data.GetSFSArray("a").Objects()) {
        const size_t type = static_cast<size_t>(army.EnsureGetInt("t"));
        if (type < SoliderModels.size()) SoliderModels[type].WoundSolider = army.EnsureGetInt("hn");
    }
}

int32_t ToyAdventureSoliderDataProvider::CountAll() const {
    int32_t all = 0;
    for (const ToyAdventureSoliderModel& model : SoliderModels) all += model.CurSolider;
    return all;
}

bool ToyAdventureSoliderDataProvider::HasWoundArmy() const {
    return std::ranges::any_of(SoliderModels, [](const auto& model) { return model.WoundSolider > 0; });
}

}  // namespace ToyAdventure
