// A class of TerritoryViews.h.
#include "alliance/war/WarViewParts.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/AllianceTables.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/territory/PlaceControllers.h"

namespace {
namespace TerritoryFunctions {

using Alliances::Territory;
using Type = TerritoryFunctionView_Type;

// ---- what a building is good for ----

struct TerritoryEffectModel {
    std::string SpriteName, Title, Description;
    bool IsGray = false;  // it has been placed, but isn't built yet
};
using Effects = std::vector<TerritoryEffectModel>;

// Rows of Territory_Effect. Those from Output to LastPlain show their K2 as it stands.
enum EffectId : int32_t {
    Output = 45000,
    LastPlain = 45003,
    MineStore = 45004,
    GroundRange = 45100,
    MinesToBuild = 45101,
    MineGathering = 45104,
    MineStoreBonus = 45105,
    FortressLevel = 45106,
    WeaponCount = 45107
};

// Title and Description hold text keys, not text. `value` fills the placeholder of the
// description.
void AddEffect(Effects& effects, const Territory_EffectConfigLine& row, const std::string& value) {
    effects.push_back({std::string(row.Icon), Lang::GetString(row.Title), Lang::GetString(row.Description, value)});
}

// The mines that a fortress's level allows; `onlyNew`: only those that it adds.
std::string MineNames(int32_t level, bool onlyNew) {
    // The names come in the order of AllSuperMine, and a mine without a condition is left out. If
    // the mines unlock at levels 1, 3 and 3, level 3 gives all three names, but only the last two
    // with `onlyNew`. At level 2 `onlyNew` gives an empty string.
    std::string names;
    for (EnumWorldResourceType type : AllianceTerritoryDataProvider::AllSuperMine) {
        const auto condition = Territory().ResConditions.find(type);
        if (condition == Territory().ResConditions.end()) continue;
        const int32_t neededLevel = condition->second.UnlockLevel;
        const bool isListed = onlyNew ? neededLevel == level : neededLevel <= level;
        if (isListed)
            names += Format("{0}{1}", names.empty() ? "" : Lang::Comma(), AreaMineSpec::GetSuperMineNameByType(type));
    }
    return names;
}

// None if the row isn't about fortresses, or has nothing to say at this level.
std::optional<std::string> FortressValue(const Territory_EffectConfigLine& row, int32_t level, bool isNext) {
    // The ids are compared as a range, so a row whose id falls between Output and LastPlain is
    // also shown with its K2.
    if (row.Id >= Output && row.Id <= LastPlain) return std::string(row.K2);
    if (row.Id == GroundRange) return std::to_string(Territory().RangeOfLevel(level));
    if (row.Id == FortressLevel) return std::to_string(level);
    // This count is the same at each level of the fortress.
    if (row.Id == WeaponCount) return std::to_string(Alliances::System().ScienceDataProvider.AllSuperWeaponMaxNum);
    // Rows about mines end here without a value, which keeps them out of a fortress's list.
    if (row.Id != MinesToBuild) return {};
    const std::string mines = MineNames(level, isNext);
    // Without this the row would be shown with a description that names no mine, for instance
    // where an upgrade unlocks none.
    if (mines.empty()) return {};
    return mines;
}

// `isNext`: of the level that an upgrade leads to, with only the mines that it adds.
Effects FortressEffects(int32_t level, bool isNext) {
    // The order of the rows in the table is the order on the screen.
    Effects effects;
    for (const Territory_EffectConfigLine& row : Territory_EffectConfig::DataList())
        if (const auto value = FortressValue(row, level, isNext)) AddEffect(effects, row, *value);
    return effects;
}

// K2 lists a share for each level, from 1 on.
float MineBonus(const Territory_EffectConfigLine& row, int32_t level) {
    // Levels count from 1 and the list from 0: with "0.05,0.1", level 2 reads shares[1], which is
    // 0.1. A level of 0, or one past the end of the list, gives no bonus instead of reading
    // outside it.
    const auto shares = Split(row.K2, ',');
    return level >= 1 && level <= std::ssize(shares) ? NumberOrZero<float>(shares[level - 1]) : 0;
}

Effects MineEffects(const TerritoryModel& mine) {
    Effects effects;
    for (int32_t id : {MineGathering, MineStoreBonus}) {
        const auto bonusRow = Territory_EffectConfig::GetDataById(id);
        // A missing row counts as a bonus of 0, so the check below also keeps bonusRow from being
        // dereferenced when it is empty.
        const float bonus = bonusRow ? MineBonus(*bonusRow, mine.Level) : 0;
        // A share of 0.15 is shown as "15%". It is rounded because a float seldom holds such a
        // share exactly.
        if (bonus > 0) AddEffect(effects, *bonusRow, Format("{0}%", Round32(bonus * 100.0)));
    }
    const auto store = Territory().InitResResources.find(mine.TerritoryResType);
    // This entry doesn't go through AddEffect, because its title is the mine's own name and its
    // description another text than the row's.
    const auto row = Territory_EffectConfig::GetDataById(MineStore);
    // "It holds {0} for your members."
    if (row && store != Territory().InitResResources.end())
        effects.push_back(
            {std::string(row->Icon), mine.TerritoryName, Lang::GetString("115469", Format("{0:N0}", store->second))});
    return effects;
}

class AllianceTerritoryFunctionCell : public UIItem {
public:
    void Binding(const TerritoryEffectModel& effect) {
        Alliances::ShowIcon(mPicture, effect.SpriteName);
        ImageExtension::SetGrayForUI(mPicture, effect.IsGray);
        mName->SetText(effect.Title);
        mDescription->SetText(effect.Description);
    }

private:
    void OnBind(Binder& node) override {
        node("m_picNode", mPicture)("Texts/m_nameLabel", mName)("Texts/m_desLabel", mDescription);
    }

    Ref<AdvancedImage> mPicture;
    Ref<StyledText> mName, mDescription;
};

// ---- what stands in the way ----

struct Requirement {
    std::string Text;  // empty: there is none
    bool IsMet = true;
};

// Asks for the fortresses that stand now. MyTerritoryAreaMaxLevel wouldn't do, as it keeps the
// highest level since the player joined, even if that fortress is gone.
Requirement NeedsFortress(int32_t level) {
    return {Lang::GetString("territory_upgrade_supplies", level), Territory().GetMaxTerritoryLevel() >= level};
}

// A fortress that has stood before can be placed again with fewer members.
Requirement NeedsMembers(const TerritoryModel& fortress) {
    // A Uid marks a fortress that has stood before. For it, and for one without a condition, the
    // default Requirement comes back, which has no text and counts as met.
    const auto condition = Territory().AreaConditions.find(fortress.TerritoryId);
    if (!fortress.Uid.empty() || condition == Territory().AreaConditions.end()) return {};
    const int32_t members = condition->second.Num;
    // "Your alliance must have {0} {0:member|members}."
    return {Lang::GetString("115395", members), Alliances::Mine().CurMember >= members};
}

// Upgrading a mine and placing a mine depend on a fortress's level, placing a fortress on the
// number of members. Upgrading a fortress has no requirement here, so only the right and the
// supplies can stop it.
Requirement RequirementOf(const TerritoryModel& territory, Type type) {
    const bool isMine = territory.TerritoryType == EnumTileType::SuperMine;
    if (type == Type::UpgradeOnlyChange && isMine)
        return NeedsFortress(Territory().FortressLevelToUpgradeMine(territory.Level));
    if (type == Type::DeployAllRes)
        return NeedsFortress(Territory().ResConditions[territory.TerritoryResType].UnlockLevel);
    if (type == Type::DeployAll) return NeedsMembers(territory);
    return {};
}

// Fortresses and mines have separate rights. The same right covers both placing a building and
// upgrading it.
bool MayBuild(const TerritoryModel& territory) {
    const bool isMine = territory.TerritoryType == EnumTileType::SuperMine;
    return Alliances::May(isMine ? EnumAllianceAuthority::PlaceSupplyDepot : EnumAllianceAuthority::PlaceCommand);
}

// The button's number and the check on its press both take the cost from here, so they can't
// differ.
int32_t CostOf(const TerritoryModel& territory, Type type) {
    return type == Type::UpgradeOnlyChange ? territory.UpSupplies : territory.Supplies;
}

// A mine is placed by its resource type alone. A fortress also hands over its Uid and level, so
// that one that has stood before is placed as itself, with the range of its level.
void StartPlacing(const TerritoryModel& territory) {
    WorldMapSystem& map = *Systems().WorldMap();
    if (territory.TerritoryType == EnumTileType::SuperMine)
        map.PlaceAllianceAreaResController().ShowPlaceHolder(territory.TerritoryResType);
    else
        map.PlaceAllianceAreaController().ShowPlaceHolder(territory.Uid, territory.Level,
                                                          Territory().RangeOfLevel(territory.Level));
}

}  // namespace TerritoryFunctions
}  // namespace

using namespace TerritoryFunctions;

// The building and the type must be set before ShowView runs, as it reads both. For WorldMapAll it
// runs only through the callback of the request; until then just the title has been filled in.
void AllianceTerritoryFunctionView::Open(const Ref<TerritoryModel>& territory, TerritoryFunctionView_Type type) {
    const auto view = OpenAlert<AllianceTerritoryFunctionView>();
    view->mTerritory = territory;
    view->mType = type;
    view->mTitle->SetText(territory->TerritoryName);
    if (type == Type::WorldMapAll)  // the other types open from the list, which has just asked for the data
        Territory().RequestTerritoryData({view, &AllianceTerritoryFunctionView::ShowView});
    else
        view->ShowView();
}

void AllianceTerritoryFunctionView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("m_listContainer", mEffects);
    node("Bottom", mBottom)("Bottom/mNumConditionLabel", mCondition)("Bottom/mNoRight", mNoRight);
    node("Bottom/m_confirmBtn", mConfirmButton, &AllianceTerritoryFunctionView::OnConfirmClick);
}

// Fills the list of effects for each type, then the bottom part with the requirement, the cost and
// the button, which WorldMapAll doesn't have.
void AllianceTerritoryFunctionView::ShowView() {
    const bool isNext = mType == Type::UpgradeOnlyChange;
    const bool isUnbuilt =
        mTerritory->Stat == EnumAreaState::Astate_Building || mTerritory->Stat == EnumAreaState::Astate_BeforeBuild;
    // An upgrade of a level 2 fortress shows the effects of level 3, which is what the supplies
    // would buy.
    const int32_t level = isNext ? mTerritory->Level + 1 : mTerritory->Level;
    Effects effects = mTerritory->TerritoryType == EnumTileType::SuperMine ? MineEffects(*mTerritory)
                                                                           : FortressEffects(level, isNext);
    for (TerritoryEffectModel& effect : effects) effect.IsGray = isUnbuilt;
    ShowRows<AllianceTerritoryFunctionCell>(mEffects, effects);

    mBottom->SetActive(mType != Type::WorldMapAll);
    // From the map the view is only for reading, so neither a requirement nor a cost is worked
    // out.
    if (mType == Type::WorldMapAll) return;
    const Requirement requirement = RequirementOf(*mTerritory, mType);
    mCondition->SetActive(!requirement.Text.empty());
    mCondition->SetText(requirement.Text);
    mCondition->SetColorOverride(WarnIf(!requirement.IsMet));
    mNoRight->SetActive(!MayBuild(*mTerritory));
    const int32_t cost = CostOf(*mTerritory, mType);
    mConfirmButton->SetButtonLabelString(Lang::GetString(isNext ? "building_clickbtn_upgrade" : "w10124"));  // "Place"
    mConfirmButton->SetSpriteName("alliance_supply_icon");
    mConfirmButton->SetNumberText(Format("{0:N0}", cost));
    // A lack of supplies colours the number but doesn't turn the button gray; that depends on the
    // right and the requirement alone.
    mConfirmButton->SetNumberTextColorOverride(WarnIf(Alliances::Mine().Suppily < cost));
    ImageExtension::SetGrayForUI(mConfirmButton->StyleButton(),
                                 !MayBuild(*mTerritory) || !requirement.IsMet);  // a press says why
}

// The gray button still takes presses, so the conditions are checked again here. The first that
// fails gives the toast: the right, then the requirement, then the supplies.
void AllianceTerritoryFunctionView::OnConfirmClick() {
    if (!MayBuild(*mTerritory)) return ToastOf(Lang::NoRight);
    const Requirement requirement = RequirementOf(*mTerritory, mType);
    if (!requirement.IsMet) return UIManager::CreateToast(requirement.Text);
    const bool isMine = mTerritory->TerritoryType == EnumTileType::SuperMine;
    const bool isUpgrade = mType == Type::UpgradeOnlyChange;
    // The upgrade of a mine isn't held back here. With 300 supplies and a cost of 500, a fortress
    // gets the toast, while the mine's request is still sent.
    if (Alliances::Mine().Suppily < CostOf(*mTerritory, mType) && !(isMine && isUpgrade))
        return ToastOf("TradingLine_Goods_Not_Enough");
    // An upgrade needs no spot on the map, so the view stays open and Upgrade closes it through
    // its callback.
    if (isUpgrade) return Upgrade();
    // The local Ref keeps the model alive once the view and its mTerritory are gone. After
    // BackToUIMain nothing may use a member of this view.
    const Ref<TerritoryModel> territory = mTerritory;
    UIManager::BackToUIMain();  // which ends this view
    StartPlacing(*territory);
}

// Both requests name the building by its position and its Uid, and get the same callback, which
// closes the view.
void AllianceTerritoryFunctionView::Upgrade() {
    const Callback<> close{this, &AllianceTerritoryFunctionView::CloseAlert};
    if (mTerritory->TerritoryType == EnumTileType::SuperMine)
        Territory().RequestAreaResUpgradeTerritory(mTerritory->PointId, mTerritory->Uid, close);
    else
        Territory().RequestAreaUpgradeTerritory(mTerritory->PointId, mTerritory->Uid, close);
}
