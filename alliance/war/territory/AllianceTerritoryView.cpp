// The alliance's fortresses and mines.
#include "alliance/war/WarViewParts.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "config/general/AllianceTables.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneContext.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace TerritoryList {

using Alliances::Territory;
using Type = TerritoryFunctionView_Type;
using TextKey = const char*;

// A null text shows nothing. A null refusal means that the state doesn't prevent an upgrade, so
// leaving one out of a row allows it.
struct StateWords {
    EnumAreaState State;
    TextKey ofFortress = nullptr, ofMine = nullptr;            // what the list says of it
    TextKey fortressRefuses = nullptr, mineRefuses = nullptr;  // the toast, where it can't be upgraded in this state
};
using enum EnumAreaState;
// Rows are found by their State, not by their position, so their order is free. The same state can
// differ by building: a Damaged fortress refuses an upgrade, while a Damaged mine reads as ready
// to gather and refuses nothing.
constexpr StateWords stateWords[] = {
    {Astate_None},
    // "Under construction"
    {Astate_Building, "115305", "115305", "territory_under_constructing", "territory_under_constructing"},
    // "Waiting for builders"
    {Astate_BeforeBuild, "115306", "115306", "territory_under_incomplete", "territory_under_incomplete"},
    {Astate_Garrison, "115307"},                                   // "Garrisoned"
    {Astate_UnGarrison, "115308", "115381"},                       // "No members on guard", "Ready to gather"
    {Astate_Damaged, "115309", "115381", "territory_destroyed"},   // "Damaged", "Ready to gather"
    {Astate_FixIng, "115310", nullptr, "territory_under_fixing"},  // "Under repair"
    {Astate_Destroy, "115311", "115380"},                          // "Siege", "Gathering"
};

// None for a state that only a newer server knows.
const StateWords* WordsOf(const TerritoryModel& territory) {
    const auto words = std::ranges::find(stateWords, territory.Stat, &StateWords::State);
    return words == std::end(stateWords) ? nullptr : words;
}

bool IsSupplyMine(const TerritoryModel& territory) { return territory.TerritoryType == EnumTileType::SuperMine; }

// Empty for a state without a row, and also where the row has no text for this kind of building,
// such as a mine in Astate_FixIng.
std::string TextOfState(const TerritoryModel& territory) {
    const StateWords* words = WordsOf(territory);
    if (!words) return "";
    const TextKey text = IsSupplyMine(territory) ? words->ofMine : words->ofFortress;
    return text ? Lang::GetString(text) : "";
}

// Both parts are needed. A model made by the client stands for a building that the server didn't
// send, and one from the server may still have no position on the map.
bool IsPlaced(const TerritoryModel& territory) {
    return territory.TerritorySource == EnumTerritorySource::Server && territory.PointId > 0;
}

// An alliance has one supply mine at a time.
bool HasOtherMine(const TerritoryModel& mine) {
    // The mine itself is left out by comparing addresses. If only the wood mine is placed, this is
    // true for iron and stone but false for wood, which can therefore still be opened for its
    // upgrade.
    return std::ranges::any_of(Territory().mTerritoryRes, [&](const auto& entry) {
        return entry.second.Raw() != &mine && IsPlaced(*entry.second);
    });
}

// The order matters: another mine rules out everything else, and a building that isn't placed goes
// to placing before its state is looked at. Only a placed one gets as far as the checks for an
// upgrade.
void ShowFunctionView(const Ref<TerritoryModel>& territory) {
    if (IsSupplyMine(*territory) && HasOtherMine(*territory))
        return ToastOf("115375");  // "Your alliance has a mine..."
    if (!IsPlaced(*territory))
        return AllianceTerritoryFunctionView::Open(territory,
                                                   IsSupplyMine(*territory) ? Type::DeployAllRes : Type::DeployAll);
    const StateWords* words = WordsOf(*territory);
    // Without a row it isn't known whether the state allows an upgrade, so a press does nothing.
    if (!words) return;
    if (const TextKey refusal = IsSupplyMine(*territory) ? words->mineRefuses : words->fortressRefuses)
        return ToastOf(refusal, territory->TerritoryName);
    // The highest level is the number of configured ranges: with five of them, a building of level
    // 4 passes and one of level 5 gets the toast.
    if (territory->Level >= Territory().ConfigTerritoryAreaMaxLevel()) return ToastOf("herolevel_max");
    AllianceTerritoryFunctionView::Open(territory, Type::UpgradeOnlyChange);
}

class AllianceTerritoryNodeItem : public UIItem {
public:
    void Binding(const Ref<TerritoryModel>& territory) {
        mTerritory = territory;
        using Cache = WorldMapRenderCacheManager;
        // A mine's model depends on its resource, a fortress's on its level.
        mModel->ShowModel(Alliances::ModelOf(
            IsSupplyMine(*territory) ? Cache::GetAllianceAreaMineBodyRenderAssetInfo(territory->TerritoryResType)
                                     : Cache::GetAllianceAreaBodyRenderAssetInfo(territory->Level)));
        mName->SetText(territory->TerritoryName);
        mLevel->SetText(Lang::GetString(Lang::Level, territory->Level));
        mLock->SetActive(territory->TerritorySource == EnumTerritorySource::Client);
        mBroken->SetActive(territory->Broken);

        const bool isPlaced = IsPlaced(*territory);
        // This is also worked out for a building without a position, but then mPlace is hidden and
        // the text isn't seen.
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(territory->PointId);
        mPlace->SetActive(isPlaced);
        mPlaceText->SetText(Format("({0}, {1})", place.x, place.y));
        mState->SetText(StateText());
    }

private:
    std::string StateText() const {
        if (IsPlaced(*mTerritory)) return TextOfState(*mTerritory);
        // The server knows this building but it has no position, so neither a state nor "Not
        // placed yet" is shown. The texts below are for the client's own placeholders.
        if (mTerritory->TerritorySource == EnumTerritorySource::Server) return "";
        if (!IsSupplyMine(*mTerritory)) return Lang::GetString("115359");   // "Not placed yet"
        return HasOtherMine(*mTerritory) ? Lang::GetString("115393") : "";  // "One mine at a time"
    }

    void OnBind(Binder& node) override {
        // The press reads mTerritory when it happens, so an item that was bound again opens the
        // building it shows now.
        node("", [this] { ShowFunctionView(mTerritory); })("m_layer3D", mModel)("m_lockNode1", mLock);
        node("Texts/m_nameLabel1", mName)("Texts/mLvLabel1", mLevel)("Texts/m_statPlaceLabel1", mState);
        node("m_brokenLbl1", mBroken)("coordTouch", mPlace, &AllianceTerritoryNodeItem::OnCoordTouchClick);
        node("coordTouch/m_coordLabel1", mPlaceText);
    }

    void OnCoordTouchClick() { HomeKingdomJumper(mTerritory->PointId).Goto(); }

    Ref<TerritoryModel> mTerritory;
    Ref<ModelImage> mModel;
    Ref<StyledText> mName, mLevel, mState, mPlaceText;
    Ref<Node> mLock, mBroken, mPlace;
};

// A row with two buildings.
class AllianceTerritoryCell : public UIItem {
public:
    void Binding(const RefList<TerritoryModel>& pair) { ShowItems<AllianceTerritoryNodeItem>(Root(), pair); }
};

class AllianceTerritoryView : public UIActionBarBaseView {
    // The values are stored as plain numbers in AllianceSystem. As there is a single number, at
    // most one part is open at a time.
    enum Part : int32_t { NoPart = -1, Fortresses, SupplyMines };  // what AllianceTerritoryView_SelectIndex tells

    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("1153011"));  // "Territory"
    }
    void OnBind(Binder& node) override { node("m_listContainer", mTerritories); }
    void OnInitializeComponent() override {
        // After an upgrade the list asks for the data again rather than changing its rows itself.
        // The subscription is tied to the view's Disposables, so it mustn't outlive the view.
        Territory().UpgradeSucceedProperty.Subscribe({this, [this] { Request(); }}).AddTo(Disposables());
        Request();
    }
    void Request() { Territory().RequestTerritoryData({this, &AllianceTerritoryView::ShowBuildings}); }

    // Runs on each reply and after each tap on a title, and builds all rows anew from what the
    // provider holds. Fortresses follow the order of the config table, mines that of AllSuperMine;
    // those without a model are skipped.
    void ShowBuildings() {
        RefList<TerritoryModel> fortresses, mines;
        for (const TerritoryConfigLine& row : TerritoryConfig::DataList())
            if (const Ref<TerritoryModel> fortress = Territory().GetTerritoryModelByAreaId(row.Id))
                fortresses.push_back(fortress);
        for (EnumWorldResourceType type : AllianceTerritoryDataProvider::AllSuperMine)
            if (const Ref<TerritoryModel> mine = Territory().GetTerritoryModelByResType(type)) mines.push_back(mine);

        // Only the tip for the fortresses depends on the scene; the one for the mines depends on
        // whether a fortress has been built.
        const bool isOnMap = Scenes().CurrentSceneType() == SceneType::BigMap;
        RowList rows;
        // "Fortress", "Tap a fortress to place it here, or to...", "Tap a fortress to place or upgrade it. Its..."
        AddPart(rows, Fortresses, "115423", isOnMap ? "115304" : "115303", fortresses);
        // "Supply Mines", "Your alliance can have one mine at a time...", "Build a fortress first. Mines only stand..."
        AddPart(rows, SupplyMines, "115373", Territory().TerritoryAreaActive ? "115374" : "115394", mines);
        ShowRows(mTerritories, rows);
    }

    void AddPart(RowList& rows, Part part, const char* title, const char* tip,
                 const RefList<TerritoryModel>& buildings) {
        // A reference to the system's own field, so the choice outlasts this view and the toggle
        // below can still write to it after AddPart has returned.
        int32_t& open = Alliances::System().AllianceTerritoryView_SelectIndex;
        const bool isOpen = open == part;
        // With the fortresses open (0), a tap on the mines stores 1, which closes the fortresses
        // as well. A second tap on the mines stores -1, and both parts are closed.
        const auto toggle = [this, &open, part, isOpen] {
            open = isOpen ? NoPart : part;
            ShowBuildings();
        };
        // The row keeps `title` as a bare pointer, so it must be a literal or something else that
        // outlives the rows.
        rows.Add<AllianceUnfoldingTitle>([this, title, isOpen, toggle](AllianceUnfoldingTitle& row) {
            row.Binding(Lang::GetString(title), isOpen, {this, toggle});
        });
        // A closed part consists of its title alone.
        if (!isOpen) return;
        rows.Add<AllianceUnfoldedTip>(Lang::GetString(tip));
        constexpr size_t buildingsInRow = 2;
        for (size_t i = 0; i < buildings.size(); i += buildingsInRow) {
            // The end is capped for an odd number: five buildings give the rows 0 to 1, 2 to 3 and
            // a last one with only number 4.
            const size_t end = std::min(i + buildingsInRow, buildings.size());
            rows.Add<AllianceTerritoryCell>(RefList<TerritoryModel>(buildings.begin() + i, buildings.begin() + end));
        }
    }

    Ref<TableView> mTerritories;
};

}  // namespace TerritoryList
}  // namespace

// The view's class is local to this file, so other code opens it through this method.
void AllianceSystem::ShowAllianceTerritoryView() { Alliances::OpenView<TerritoryList::AllianceTerritoryView>(); }
